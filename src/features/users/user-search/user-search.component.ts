/*
 * Turns filters into a list of found users, and locks or unlocks those that are ticked. The
 * filters collect in `userFilterdata`, and searchUsers copies them to `asked`, which the load
 * reads, so editing a filter leaves the list alone until the next search. A reply supplies the
 * rows and also the names of masters, from which the columns are built. Locking goes from the list
 * through a question for the reason to the server, and the ticks go only when the server confirms.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { firstAnswer } from '#core/first-answer';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import { masterNames, type UserRow, userRows } from '#data/users/found-rows';
import type { ReportSearchObject } from '#protocol/reports/paths';
import type { LockRequest } from '#protocol/users/paths';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { UserReportComponent } from '#ui/user-report/user-report.component';
import { foundColumns, tellCount } from '#ui/user-finder/found-users';
import { UserImportService } from '../user-import.service';

const questions = { LOCK: 'LOCK_USERS', UNLOCK: 'UNLOCK_USERS' };

/** The page that finds users, and locks or unlocks their accounts. */
@Component({
  selector: 'app-usersearch',
  templateUrl: './user-search.component.html',
  imports: [ListPage, TranslatePipe, UserReportComponent],
})
export class UserSearchComponent extends BaseComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly groupService = inject(LearningInterventionGroupService);
  private readonly userImportService = inject(UserImportService);
  private readonly say = injectSay();

  protected readonly page = openPage('usersearch');
  protected readonly userFilterdata = signal<ReportSearchObject | undefined>(undefined);
  /**
   * The filters of the last search, as opposed to those being edited. It is undefined until the
   * first search.
   */
  private readonly asked = signal<ReportSearchObject | undefined>(undefined);
  private readonly onFirst = firstAnswer();
  /**
   * Written as a side effect of the load, since the columns depend on which masters the reply
   * contains.
   */
  private readonly masters = signal<readonly string[]>([]);
  private readonly filter = viewChild.required(UserReportComponent);
  private readonly list = viewChild.required<ListPage<UserRow>>(ListPage);
  protected readonly isFilterOpen = signal(true);

  protected readonly users = load(
    ['learninginterventions', 'LIuserAssignment', 'getuserList'],
    () => {
      const search = this.asked();
      // Without a search this returns undefined and makes no request. The tap has to come before
      // the map, because masterNames needs the whole reply and the map passes on only the rows.
      return (
        search &&
        this.groupService.usersManagement(search).pipe(
          tap((found) => this.masters.set(masterNames(found))),
          map(userRows),
          this.onFirst(search, {
            next: ({ length }) => tellCount(this._base._alertService, this.say, length),
            error: () => this._base._alertService.error('SOMETHING_WENT_WRONG'),
          }),
        )
      );
    },
    [],
  );
  /**
   * `opens` comes after the spread, so false wins over whatever foundColumns says.
   */
  protected readonly columns = computed(() =>
    foundColumns(this.masters(), this.say).map((column) => ({ ...column, opens: false })),
  );
  protected readonly actions: ListActions<UserRow> = {
    offered: [
      { flag: 'LOCK', act: (users) => this.ask('LOCK', users) },
      { flag: 'UNLOCK', act: (users) => this.ask('UNLOCK', users) },
    ],
    whenNone: 'SELECT USERCODE',
  };

  /** Searches, unless a filter is invalid: without that the search would find everybody. */
  protected searchUsers(): void {
    if (!this.filter().check()) return;
    // While no filters have been handed over this is undefined, and `asked` then becomes undefined
    // too.
    const search = this.userFilterdata();
    this._base._alertService.clear();
    this.isFilterOpen.set(false);
    // A new object searches again, even with the same filters.
    this.asked.set(search && { ...search });
  }

  /** Asks for a reason, then locks or unlocks these users. The question stays after a failure. */
  private ask(Action: LockRequest['Action'], users: readonly UserRow[]): Promise<boolean> {
    // The action picks the text of the question, labels its button and goes into the request, so
    // its spelling matters in all three places.
    return this.dialogs.confirm(questions[Action], {
      params: { names: this.list().names(users) },
      button: Action,
      reason: 'LOCK_REASON',
      act: (Reason) =>
        this.page.run('lockunlockuser', () => this.lockunlockuser(Action, users, Reason)),
    });
  }

  private async lockunlockuser(
    Action: LockRequest['Action'],
    users: readonly UserRow[],
    Reason: string,
  ): Promise<true> {
    const { domainID: DomainID } = this.page.visitor;
    // One request covers everybody: the ids 4 and 9 go out as "4,9".
    const UserIDs = users.map(({ Ref_User_ID }) => Ref_User_ID).join();
    // Rejects when the request fails, so the lines below are skipped and the ticks remain for
    // another try.
    const reply = await firstValueFrom(
      this.userImportService.lockunlockUser({ DomainID, UserIDs, Action, Reason }),
    );
    const who = users.length === 1 ? 'User' : 'Users';
    const isDone = this.page.tell(reply, {
      USERLOCK: { type: 'success', text: `${who} Locked Successfully`, keep: true },
      USERUNLOCK: { type: 'success', text: `${who} Unlocked Successfully`, keep: true },
    });
    // A reply that does not count as done leaves the ticks in place, even though the request
    // itself went through.
    if (isDone) this.list().untick();
    // Reached after any reply, whether it confirms the change or not; only a failed request ends
    // differently.
    return true;
  }
}
