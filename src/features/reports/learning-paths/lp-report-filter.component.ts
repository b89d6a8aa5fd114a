/*
 * Lets the user choose the filters for a report and passes them on through encrypted storage. The
 * word in the address selects a plan, which decides what the list offers, which criteria are built
 * and where the page leads next. A change of plan empties the choices and removes stored criteria.
 * `viewReport` stores the new criteria before it navigates, because the report pages read them
 * while they are being created.
 */
import { Component, computed, effect, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { AdminLearningPathService } from '#data/learning-path-admin/admin-learning-path.service';
import type { UserSearchParams } from '#protocol/audiences/user-search';
import { pathSearch } from '#protocol/learning-path-admin/learning-paths';
import type { LPUserTypeWiseCriteria } from '#protocol/reports/path-reports';
import { AudienceUserFilterComponent } from '#ui/audience-user-filter/audience-user-filter.component';
import { FormRow } from '#ui/form-row/form-row';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { TagField } from '#ui/tag-field/tag-field';
import { type TickChange, TickList } from '#ui/tick-list/tick-list';
import { LearningPathReportService } from './learning-path-report.service';
import { lacksText, pathCriteria, pathFilterPlan } from './path-criteria';

/** The page before a report on learning paths, where paths and users are chosen. */
@Component({
  selector: 'app-lpreportfilter-list',
  templateUrl: './lp-report-filter.component.html',
  imports: [
    AudienceUserFilterComponent,
    FormRow,
    PageLink,
    TagField,
    TickList,
    TranslatePipe,
    Waiting,
  ],
})
export class LPReportFilterComponent extends BaseComponent {
  private readonly pathService = inject(AdminLearningPathService);
  private readonly reportService = inject(LearningPathReportService);
  /**
   * The route's `paramMap` emits on subscription, so `requireSync` holds and the signal has a
   * value from the start. It also follows the address if the router keeps this component while the
   * type changes.
   */
  private readonly address = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });

  protected readonly page = openPage('lpreportfilter', { component: 'LPReportFilterComponent' });
  protected readonly plan = computed(() => pathFilterPlan(this.address().get('type')));
  protected readonly nextAddress = computed(() =>
    this._base._navigation.addressOf([this.plan().next]),
  );
  /**
   * Stays false when the plan changes from "org" to "summary", so readers of this signal aren't
   * notified of a switch between two reports that offer the same list.
   */
  private readonly isOfTypes = computed(() => this.plan().kind === 'userTypes');

  /** The learning paths to choose from, or the types of users. */
  protected readonly choices = this.page.load(
    'getLearningPathList',
    () => {
      const { domainID, id } = this.page.visitor;
      if (!this.isOfTypes())
        return this.pathService
          .getLearningPathList(pathSearch(domainID))
          .pipe(
            map((rows) => (rows ?? []).map(({ ID, Name }) => ({ id: String(ID), text: Name }))),
          );
      // The types of users are the values of the master group named "User Type" or "UserType", in
      // any case. Ids become strings here as above, because the ticked set holds strings.
      return this.reportService.getMasterData(domainID, id).pipe(
        map((masters) =>
          masters
            .filter(({ KeyName }) => /^user ?type$/i.test(KeyName))
            .flatMap(({ FilterCol }) => FilterCol)
            .map(({ MasterDataID, MasterDataName }) => ({
              id: String(MasterDataID),
              text: MasterDataName,
            })),
        ),
      );
    },
    [],
  );
  // Each report begins without a choice.
  protected readonly ticked = linkedSignal<unknown, ReadonlySet<string>>({
    source: this.plan,
    computation: () => new Set(),
  });
  protected readonly names = linkedSignal<unknown, ReadonlySet<string>>({
    source: this.plan,
    computation: () => new Set(),
  });
  protected readonly users = linkedSignal<unknown, UserSearchParams | undefined>({
    source: this.plan,
    // Not the same as `everybody`: without users, `pathCriteria` sends "NA" in the search fields
    // of the organisation's report, but empty strings if `everybody` is passed.
    computation: () => undefined,
  });

  constructor() {
    super();
    effect(() => {
      // Read only to make the effect depend on the plan, so that it runs again when another report
      // is chosen.
      this.plan();
      this._base._encryptedStorage.remove('LPREPORTPARAMS');
      this._base._encryptedStorage.remove('LPUSERWISEASSIGNREPORT');
    });
  }

  /** Sorts the ticked rows as in the list after a click on "All". */
  protected keepOrder({ isAll, value }: TickChange): void {
    if (isAll) this.ticked.set(new Set(this.inListOrder(value)));
  }

  private inListOrder(ticked: ReadonlySet<string>): string[] {
    // Walks the list, not the set: with 901, 902 and 903 on offer, the ticks {903, 901} give
    // ['901', '903']. Ids that aren't on offer drop out.
    return this.choices.value().flatMap(({ id }) => (ticked.has(id) ? id : []));
  }

  protected viewReport(): void {
    const { _alertService, _encryptedStorage, _navigation } = this._base;
    const { kind, next } = this.plan();
    if (kind === 'userTypes') {
      // The names are joined with "#|#", as a name may itself contain a comma. The ids are joined
      // with commas in list order, whatever the order of the ticks.
      const criteria: LPUserTypeWiseCriteria = {
        tagSearch: [...this.names()].join('#|#'),
        selectedUserType: this.inListOrder(this.ticked()).join(),
      };
      _encryptedStorage.set('LPUSERWISEASSIGNREPORT', JSON.stringify(criteria));
    } else if (kind !== 'individual') {
      // The individual report skips both branches: nothing is stored for it, and the page just
      // navigates.
      const { domainID } = this.page.visitor;
      const criteria = pathCriteria(kind, domainID, [...this.ticked()].join(), this.users());
      // Must come after `pathCriteria`, which clears the choice of user names when there is no
      // text. What is stopped here is a search by user code without a code, before anything is
      // stored.
      if (kind === 'summary' && lacksText(criteria)) {
        _alertService.error('Plese enter User Name / User Code');
        return;
      }
      _encryptedStorage.set('LPREPORTPARAMS', JSON.stringify(criteria));
    }
    void _navigation.navigate([next]);
  }
}
