/*
 * Holds the state of the ratings page: the current tab, the manager's team with its search, the
 * opened member and the drafts of all rated persons. Opening a member goes through open(), which
 * notes the place in the list, sets `opened` and moves the focus; leave() undoes this in reverse.
 * The drafts live here rather than in a form, so they outlast each form that is opened and closed.
 */
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, of } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { searched } from '#core/searched';
import type { TeamMemberRow } from '#protocol/competencies/ratings';
import { enAppSession } from '#protocol/session-keys';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Waiting } from '#ui/load-failed/waiting';
import { SearchBox } from '#ui/search-box/search-box';
import { Tabs } from '#ui/tabs/tabs';
import { leadsOut, rememberPlace } from '#ui/way-out';
import { type Drafts, RatingForm } from './rating-form';
import { RatingHistory } from './rating-history';
import { UserCompetencyService } from './user-competency.service';

/** A team member with the text by which the manager finds him. */
interface Member extends TeamMemberRow {
  readonly managerListUserDetails: string;
}

/**
 * Sets the order of the details too, whatever the order in Masters: a Team "North" listed before a
 * Designation "Nurse" still gives "Nurse · North".
 */
const shownMasters = ['Designation', 'Department', 'Team'];

function withDetails(row: TeamMemberRow): Member {
  // A master that is absent or has no data yields an empty array, which flatMap drops, so no stray
  // separator appears.
  const details = shownMasters.flatMap((name) => {
    const master = row.Masters?.find(({ MasterName }) => MasterName === name);
    return master?.MasterData || [];
  });
  return { ...row, managerListUserDetails: details.join(' · ') };
}

/** The page on which users rate their competencies, and managers those of their team. */
@Component({
  selector: 'app-lnacp',
  templateUrl: './lna-cp.component.html',
  styleUrl: './lna-cp.component.css',
  imports: [EmptyState, RatingForm, RatingHistory, SearchBox, Tabs, TranslatePipe, Waiting],
})
export class LnaCpComponent extends BaseComponent {
  private readonly injector = inject(Injector);
  private readonly service = inject(UserCompetencyService);
  private readonly name = viewChild<ElementRef<HTMLElement>>('name');

  protected readonly page = openPage('lnacp');
  protected readonly currentView = signal('user_lna');
  protected readonly managerTeamListDataFilter = this.page.load(
    'getManagerTeamList',
    () => {
      const code = this._base._appSessionObject.text(enAppSession.UCMMCode);
      // Without a code the service isn't asked, and the team is simply empty.
      if (!code) return of([]);
      return this.service
        .getManagerTeamList({
          Ref_Domain_ID: this.page.visitor.domainID,
          user_Competency_Master_Mapping_Code: code,
        })
        .pipe(map((rows: TeamMemberRow[] | null) => (rows ?? []).map(withDetails)));
    },
    [],
  );
  protected readonly checkFilter = signal('');
  /**
   * The full list stays in managerTeamListDataFilter, so searching doesn't change the count on the
   * tab.
   */
  protected readonly managerTeamListData = computed(() => {
    const isFound = searched(this.checkFilter());
    return this.managerTeamListDataFilter.value().filter(({ UserName }) => isFound(UserName));
  });
  /** The tabs. Only managers have a team, which may load late, or fail to. */
  protected readonly tabs = computed(() => {
    const { isReady, value } = this.managerTeamListDataFilter;
    const count = value().length;
    // An empty team removes the tabs once it is known to be empty, or at once for someone who
    // isn't a manager. A manager whose list is still loading or has failed keeps them, but without
    // a count, as 0 would be wrong.
    if (!count && (isReady() || !this.page.visitor.isManager)) return [];
    return [
      { key: 'user_lna', text: 'RATING_YOURSELF' },
      { key: 'manager_lna', text: 'RATING_TEAM', ...(isReady() && { count }) },
    ];
  });

  /** The team member whose rating shows instead of the list. */
  protected readonly opened = signal<
    { readonly member: Member; readonly isViewMode: boolean } | undefined
  >(undefined);
  /** Chosen levels that aren't submitted yet, by the code of the rated person. */
  protected readonly drafts: Drafts = new Map();
  protected readonly remembered = signal<Member | undefined>(undefined);

  constructor() {
    super();
    const title = injectSay()('RATINGS');
    this._base._breadCrumbService.add(title, '/lnacp', title, 'lnacp', '', true, true);
    leadsOut(this.opened, () => this.leave());
    // The map isn't a signal, so its size is read whenever the question arises. RatingForm deletes
    // a person's entry after submitting, which ends the asking.
    askBeforeLoss(() => this.drafts.size > 0);
  }

  protected showUserHistoryReport(member: Member): void {
    this.open(member, true);
  }

  protected AssessUserHistoryReport(member: Member): void {
    this.open(member, false);
  }

  protected leave(): void {
    this.opened.set(undefined);
    // Going back to the remembered place has to wait until the list is rendered again. The
    // injector is passed because this runs outside an injection context.
    afterNextRender(this.comeBack, { injector: this.injector });
  }

  private open(member: Member, isViewMode: boolean): void {
    // Taken before `opened` changes, while the list is still what the user sees.
    this.comeBack = rememberPlace();
    this.opened.set({ member, isViewMode });
    window.scrollTo({ top: 0 });
    // The element is looked up inside the callback, since it may not exist until the member's view
    // is rendered.
    const focus = () => this.name()?.nativeElement.focus();
    afterNextRender(focus, { injector: this.injector });
  }

  /**
   * Does nothing until open() replaces it, so leave() can be called before any member was opened.
   */
  private comeBack = (): void => undefined;
}
