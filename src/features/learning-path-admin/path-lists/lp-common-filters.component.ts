/*
 * Shows the filters that are set up for learning paths and finds the paths that match. The form's
 * values go into holdLIData, from which request and name derive, and getLPList then sends that
 * request. So the form has to submit its values before it asks for the paths, or the earlier ones
 * would count. The result goes to the parent with a function that repeats the search, and a name
 * among the filters can start a new master path.
 */
import { Component, computed, inject, input, output, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { CommonService } from '#core/common.service';
import { EncryptedStorage } from '#core/encrypted-storage';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { NavigationService } from '#core/navigation.service';
import type { PageVisit } from '#core/open-page';
import { AdminLearningPathService } from '#data/learning-path-admin/admin-learning-path.service';
import type { Answers, FormValue } from '#data/reports/filter-answers';
import { filtersOfPaths } from '#data/reports/path-filters';
import { noteUnused, textOf } from '#data/reports/report-fields';
import { ReportService } from '#data/reports/report.service';
import type { AdminPathRow } from '#protocol/learning-path-admin/learning-paths';
import { FormBuilderComponent } from '#ui/form-builder/form-builder.component';
import { Waiting } from '#ui/load-failed/waiting';
import { pathFilterRequest, unusedFilters } from './path-filter-request';

/** The paths that filters have found, and what finds them anew. */
export interface FilteredPaths {
  readonly paths: readonly AdminPathRow[];
  readonly search: () => Promise<readonly AdminPathRow[]>;
}

/** The filters for learning paths. */
@Component({
  selector: 'app-lpcommonfilters',
  template: `
    <details>
      <summary>
        {{ 'PATH_FILTERS' | translate }}
        @if (form()?.used(); as count) {
          <small>{{ 'REPORT_FILTERS' | translate: { count } }}</small>
        }
      </summary>
      @if (!filters.isReady()) {
        <app-waiting titled [of]="filters" />
      } @else if (fields().length) {
        <app-formbuilder
          btnName="SEARCH"
          [fields]="fields()"
          [isLocked]="page().busy()"
          [(answers)]="answers"
          (onSubmit)="getLIFormdata($event)"
          (onViewReport)="getLPList()"
        >
          @if (name() && enableAddNew() && page().can('edit')) {
            <button type="button" class="link" (click)="redirectToAddModifyMasterLP(0)">
              {{ 'ADD_PATH_NAMED' | translate: { name: name() } }}
            </button>
          }
        </app-formbuilder>
      } @else {
        <p>{{ 'NO_FILTERS_SET_UP' | translate }}</p>
      }
    </details>
  `,
  styles: `
    @layer page {
      details {
        margin-bottom: var(--s3);
        padding-block: var(--s2);
        border-block: 1px solid var(--line);
      }
    }
  `,
  imports: [FormBuilderComponent, TranslatePipe, Waiting],
})
export class LpCommonFiltersComponent {
  private readonly commonService = inject(CommonService);
  private readonly navigation = inject(NavigationService);
  private readonly pathService = inject(AdminLearningPathService);
  private readonly reportService = inject(ReportService);
  private readonly storage = inject(EncryptedStorage);

  readonly page = input.required<PageVisit>();
  readonly enableAddNew = input(true);
  readonly submitData = output<FilteredPaths>();

  protected readonly filters = load(
    ['LearningPath', 'LpCommonFilters', 'loadFieldsData'],
    async () =>
      filtersOfPaths(
        await this.reportService.asyncLPApi(
          this.page().visitor.domainID,
          'LEARNINGPATH',
          'LEARNINGPATHINDIVIDUALREPORT',
        ),
      ),
    undefined,
  );
  protected readonly form = viewChild(FormBuilderComponent);
  /**
   * Kept, so that the fields are still filled in after a visit to a path, while holdLIData starts
   * empty with each new component.
   */
  protected readonly answers = kept<Answers>('filters', new Map());
  /**
   * There are no fields until the setup has arrived. The template checks isReady first, so that it
   * doesn't say too early that no filters are set up.
   */
  protected readonly fields = computed(() =>
    noteUnused(this.filters.value()?.learning ?? [], new Set(unusedFilters), 'FILTER_UNUSED'),
  );
  private readonly holdLIData = signal<FormValue>({});
  private readonly request = computed(() =>
    pathFilterRequest(this.page().visitor.domainID, this.holdLIData()),
  );
  /**
   * While this is empty, the button for a new path of that name doesn't show.
   */
  protected readonly name = computed(() => textOf(this.request().LPName));

  protected getLIFormdata(value: FormValue): void {
    this.holdLIData.set(value);
  }

  protected async getLPList(): Promise<void> {
    // Taken once, outside search, since a later reload has to repeat the filters that gave these
    // rows, even if others have been submitted by then.
    const request = this.request();
    const search = async () => (await ask(this.pathService.LPFiltersLIst(request))) ?? [];
    const paths = await this.page().run(['LearningPath', 'LpCommonFilters', 'getLPList'], search);
    // An empty array is truthy, so a search without matches is passed on and empties the list. If
    // run gives nothing, the list keeps its rows.
    if (paths) this.submitData.emit({ paths, search });
  }

  /**
   * The name is set before the page changes, so that it's there when the editor opens. The
   * template passes 0, for a new path.
   */
  protected redirectToAddModifyMasterLP(id: number): void {
    this.commonService.setLPName(this.name());
    const words = ['/masterlearningpath/addmodify', this.storage.addressId(id)];
    void this.navigation.navigate(words);
  }
}
