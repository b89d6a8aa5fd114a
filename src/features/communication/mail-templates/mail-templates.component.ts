/*
 * Shows the standard or the custom mail templates in one list, searches the standard ones and
 * deletes templates of either kind. `shown` drives the loading: a new object in it makes `list`
 * load. A search asks the server first, leaves its result in `found` and then sets `shown`, so
 * that the load takes this result and doesn't ask twice. `filter` keeps the search for later
 * loads. Rows of both kinds become `TemplateEntry`, so the columns and the list page needn't tell
 * them apart.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { map, type Observable, of, switchMap } from 'rxjs';
import { ask } from '#core/asked-for';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { TemplateFilter } from '#protocol/communication/templates';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { Choice } from '#ui/choice-field/choice-field';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { Tabs } from '#ui/tabs/tabs';
import { MailTemplateService } from '../mail-template.service';
import { offeredMasters } from '../texts/offered-masters';
import { blankTemplate, templateReplies } from '../texts/template-record';
import { TemplateDesk } from './template-desk';
import { type FilterList, TemplateFilterForm } from './template-filter';
import { type TemplateEntry, templateEntry, type TemplateKind } from './template-kind';
import { customRecord } from './template-values';

/** The list of mail templates: those that events send, and others without recipients. */
@Component({
  selector: 'app-templates',
  templateUrl: './mail-templates.component.html',
  imports: [ListPage, Tabs, TemplateDesk, TemplateFilterForm],
})
export class MailTemplatesComponent {
  private readonly say = injectSay();
  private readonly service = inject(MailTemplateService);

  protected readonly page = openPage('communicationmodule', { component: 'templates' });
  private readonly domainID = this.page.visitor.domainID;

  protected readonly environments = [
    { key: 'STANDARDTEMPLATE', text: 'STANDARD_TEMPLATES' },
    { key: 'CUSTOMTEMPLATE', text: 'CUSTOM_TEMPLATES' },
  ] as const satisfies readonly { key: TemplateKind; text: string }[];
  /**
   * Undefined unless a template's desk is in view, which is how `reload` knows that the user comes
   * back from one.
   */
  private readonly desk = viewChild(TemplateDesk);
  /**
   * Reading a required child that isn't in view throws. `reload` reads it just when a search is in
   * force.
   */
  private readonly fields = viewChild.required(TemplateFilterForm);
  /** The filters of the last search for standard templates. */
  private filter?: TemplateFilter | undefined;
  /** The templates that a search has just found, until they are in the list. */
  private found?: TemplateEntry[] | undefined;
  /** The kind of templates in the list; a new object loads them. */
  private readonly shown = signal<{ readonly kind: TemplateKind }>({ kind: 'STANDARDTEMPLATE' });
  /**
   * A search sets a new object with the same kind. This value then stays equal, so `actions` isn't
   * built again.
   */
  protected readonly environment = computed(() => this.shown().kind);

  protected readonly columns: readonly GridColumn<TemplateEntry>[] = [
    { field: 'identifier', title: 'IDENTIFIER', opens: true },
    { field: 'events', title: 'COMMUNICATION_EVENTS' },
    {
      field: 'isGlobal',
      title: 'OF_ALL_TENANTS',
      text: ({ isGlobal }) => (isGlobal ? this.say('YES') : '–'),
    },
  ];
  /**
   * The requests are built while the fields are being set, so `page`, `service` and `domainID`
   * have to stand above. For the keys, the text also serves as the id, so a choice carries the
   * key's text and not its `templateKeyCode`.
   */
  protected readonly filterLists: readonly FilterList[] = [
    this.filterList(
      'modes',
      'MODE',
      this.masters(this.service.GetModes(this.domainID), 'modeCode'),
    ),
    this.filterList(
      'modules',
      'COMMUNICATION_MODULES',
      this.masters(this.service.GetModuleData(), 'moduleCode'),
    ),
    this.filterList(
      'keys',
      'TEMPLATE_KEYS',
      this.masters(this.service.GetTemplateKeys(this.domainID), 'templateKeyCode').pipe(
        map((keys) => keys.map(({ text }) => ({ id: text, text }))),
      ),
    ),
    this.filterList(
      'versions',
      'VERSIONS',
      this.service
        .getAllVersions(this.domainID)
        .pipe(map((rows) => rows.map(({ Versions: id }) => ({ id, text: id })))),
    ),
  ];

  private readonly list = this.page.load(
    'GetGridData',
    () => {
      // `shown` is a signal, whereas `found` and `filter` are plain fields: changing those two
      // alone loads nothing.
      const { kind } = this.shown();
      const { found } = this;
      // The result serves a single load. Were it kept, each later reload would show the old rows
      // again. A search without hits still counts as found, since an empty array is truthy.
      this.found = undefined;
      if (found) return of(found);
      const all = this.GetGridData(kind);
      const { filter } = this;
      // The filter is kept while custom templates show, but not applied to them. Switching back to
      // the standard ones searches with it again.
      const isSearched = filter && kind === 'STANDARDTEMPLATE';
      // The search starts once the full list has come, and its rows replace that list. If `ask`
      // gives nothing, the list is empty.
      return isSearched
        ? all.pipe(switchMap(async () => (await ask(this.find(filter))) ?? []))
        : all;
    },
    [],
  );
  /**
   * The rows. When the user comes back from a template after a search, they are again those that the
   * filters' fields ask for; after a deletion, those that he has searched for.
   */
  protected readonly rows = {
    ...this.list,
    reload: () => {
      // `&&=` takes the fields' present values just when a search is in force. Without one,
      // `filter` stays undefined, even if something has been typed into the fields.
      if (this.desk()) this.filter &&= this.fields().criteria();
      this.list.reload();
    },
    // Leaves `filter` alone, so the last search is repeated as it was.
    renew: () => this.list.reload(),
  };

  /**
   * Name, request and replies all depend on the kind, so they are built anew when it changes.
   */
  protected readonly actions = computed((): ListActions<TemplateEntry> => {
    const isStandard = this.environment() === 'STANDARDTEMPLATE';
    return {
      name: isStandard
        ? ['Templates', 'Delete Templates', 'delete']
        : ['CustomTemplates', 'Delete Custom Templates', 'delete'],
      offered: [
        {
          flag: 'DELETE',
          icon: 'delete',
          right: 'delete',
          question: this.say('DELETECONTENTCONFIRMATION', { contentType: this.say('TEMPLATE') }),
        },
      ],
      send: ([entry]) => {
        // The blank template comes first, so that the entry's values and the flag replace its
        // defaults.
        const record = {
          ...blankTemplate(this.page.visitor),
          identifier: entry?.identifier ?? '',
          templateCode: entry?.code ?? '',
          isGlobal: Boolean(entry?.isGlobal),
          flag: 'DELETE',
        } as const;
        // A standard template is deleted by the request that also saves it, with the flag telling
        // them apart. A custom one has its own request, and its record is converted first.
        return isStandard
          ? this.service.CreateUpdate(record)
          : this.service.DeleteCustomTemplate(customRecord(record));
      },
      replies: templateReplies(this.say, isStandard ? 'TEMPLATE' : 'CUSTOMTEMPLATE'),
    };
  });

  protected switchTemplateEnvironment(kind: TemplateKind): void {
    // Choosing the kind that already shows must not set a new object, as that would load the list
    // again.
    if (kind !== this.environment()) this.shown.set({ kind });
  }

  /** Searches for standard templates. After a failure the present list stays. */
  protected async applyFilter(filter: TemplateFilter | undefined): Promise<void> {
    await this.page.run(filter ? 'ApplyFilter' : 'GetGridData', async () => {
      const kind = 'STANDARDTEMPLATE';
      const request = filter ? this.find(filter) : this.GetGridData(kind);
      // The request is awaited before any state changes, so a failure leaves `filter` and `shown`
      // as they were. `shown` has to be set last, because the load it starts reads the other two.
      // Without a filter, the full list is fetched and the last search forgotten.
      this.found = (await ask(request)) ?? [];
      this.filter = filter;
      this.shown.set({ kind });
    });
  }

  private find(filter: TemplateFilter): Observable<TemplateEntry[]> {
    const rows = this.service.getTempletsDataUsingFilter(filter);
    return rows.pipe(map((all) => all.map(templateEntry)));
  }

  private GetGridData(kind: TemplateKind): Observable<TemplateEntry[]> {
    const rows =
      kind === 'STANDARDTEMPLATE'
        ? this.service.GetGridData(this.domainID)
        : this.service.GetCustomTemplateList(this.domainID);
    return rows.pipe(map((all) => all.map(templateEntry)));
  }

  private masters(rows: ReturnType<MailTemplateService['GetModes']>, code: string) {
    return rows.pipe(map((all) => offeredMasters(all, code)));
  }

  private filterList(
    name: FilterList['name'],
    label: string,
    request: Observable<readonly Choice[]>,
  ): FilterList {
    // The name goes into the load's label, for example `get modes`. Each load gets the same
    // Observable, which was built beforehand.
    return { name, label, choices: this.page.load(`get ${name}`, () => request, []) };
  }
}
