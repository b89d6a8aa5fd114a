/*
 * Joins three lists into the rows of one table and lets the user add or remove a tenant's year.
 * The mappings hold only codes, so the names are looked up in the lists of tenants and years that
 * are loaded with them. The same two lists fill the drop-downs of the form. Removing a row goes
 * back from the row to its codes, since the service knows nothing of the names.
 */
import { Component, computed, inject } from '@angular/core';
import { forkJoin } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { queryText } from '#protocol/query-text';
import type { CalendarPart, DomainYear } from '#protocol/tenant-settings/calendar';
import type { DomainRow } from '#protocol/tenant-settings/paths';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { DomainYearMappingService } from './calendar.services';
import { DomainYearForm } from './domain-year-form';

/**
 * A mapping with the names for its two codes, and a key made for the table.
 */
interface NamedYear extends DomainYear {
  readonly key: string;
  readonly DomainName: string;
  readonly Year: string;
}

interface Lists {
  readonly mappings: readonly DomainYear[];
  readonly domains: readonly DomainRow[];
  readonly years: readonly CalendarPart[];
}

/** The list of years for which the tenants have calendars. */
@Component({
  selector: 'app-domainyearmapping',
  template: `
    <app-list-page
      title="DOMAIN_YEARS"
      emptyTitle="NO_YEARS"
      add="NEW_YEAR"
      rowKey="key"
      [hasTicks]="false"
      [page]="page"
      [rows]="rows"
      [columns]="columns"
      [actions]="actions"
    >
      <ng-template #form>
        <app-domain-year-form [domains]="loaded.value().domains" [years]="loaded.value().years" />
      </ng-template>
    </app-list-page>
  `,
  imports: [DomainYearForm, ListPage],
})
export class DomainYearMappingComponent extends BaseComponent {
  private readonly service = inject(DomainYearMappingService);

  protected readonly page = openPage('domainyearmapping');
  /**
   * forkJoin gives one value once all three requests are complete, and fails if one of them fails.
   * So rows are never built from mappings without their names. The empty lists stand in until
   * then.
   */
  protected readonly loaded = this.page.load<Lists>(
    'getDomainYearMapping',
    () =>
      forkJoin({
        mappings: this.service.getDomainYearMapping(),
        domains: this.service.getDomains(),
        years: this.service.getYears(),
      }),
    { mappings: [], domains: [], years: [] },
  );
  /**
   * Takes over the members of the load and replaces only its value, so the table follows the state
   * of the same load.
   */
  protected readonly rows = {
    ...this.loaded,
    value: computed(() => {
      const { domains, mappings, years } = this.loaded.value();
      // The keys are text on both sides, so a code that is a number in one list and text in the
      // other still matches.
      const domainNames = new Map(
        domains.map(({ DomainName, Ref_Domain_ID }) => [String(Ref_Domain_ID), DomainName]),
      );
      const yearNames = new Map(years.map(({ Code, Name }) => [String(Code), Name]));
      return mappings.map((row): NamedYear => {
        // An absent code becomes empty text rather than the word "undefined".
        const [domain = '', year = ''] = [row.Ref_Domain_ID, row.YearCode].map((code) =>
          String(code ?? ''),
        );
        // A code that isn't in its list is shown itself, so the row stays visible and can be
        // removed.
        const names = {
          DomainName: domainNames.get(domain) ?? domain,
          Year: yearNames.get(year) ?? year,
        };
        // Made from the codes, not the names, so two tenants with equal names keep separate rows.
        // Tenant 3 with the year Y1 has the key "3, Y1".
        return { ...row, ...names, key: `${domain}, ${year}` };
      });
    }),
  };
  protected readonly columns: readonly GridColumn<NamedYear>[] = [
    { field: 'DomainName', title: 'DOMAIN' },
    { field: 'Year', title: 'YEAR' },
  ];
  protected readonly actions: ListActions<NamedYear> = {
    name: 'deleteDomainYearMapping',
    // Empty names drop out, which avoids a stray comma in the question.
    nameOf: ({ DomainName, Year }) => [DomainName, Year].filter(Boolean).join(', '),
    offered: [{ flag: 'DELETE', icon: 'delete', right: 'delete', question: 'DELETE_YEAR' }],
    send: ([row]) => {
      const { Ref_Domain_ID = 0, YearCode = '' } = row ?? {};
      const query = { Ref_Domain_ID, YearCode, Action: 'DELETE' };
      // The empty path leaves just the query, such as
      // "?Ref_Domain_ID=3&YearCode=Y1&Action=DELETE", which the service appends to its own path.
      return this.service.deleteDomainYearMapping(queryText('', query));
    },
    replies: { SUCCESS: { type: 'success', text: 'YEAR_DELETED' } },
  };
}
