/*
 * Loads the coaches and shows one of four states, tested in this order: a failure with a link to
 * sign in, waiting, the chosen coach, or the list. The name of the chosen coach is the switch
 * between the last two: clicking a row sets it, and the button for another coach empties it, which
 * brings the list back without loading it again.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { CoachRow } from '#protocol/coaching/coaches';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { UserListService } from './user-list.service';

/** The list of coaches. The choice of one opens the chats, and isn't sent anywhere. */
@Component({
  selector: 'app-user-coach',
  template: `
    <h1>{{ 'COACHES' | translate }}</h1>
    @if (userlist.error()) {
      <app-load-failed [of]="userlist" />
      <p>{{ 'COACHES_NEED_SIGN_IN' | translate }}</p>
      <a class="ant-btn" appLink="/quenby/login">{{ 'SIGN_IN' | translate }}</a>
    } @else if (!userlist.isReady()) {
      <app-waiting />
    } @else if (coachName()) {
      <section id="coachDetails">
        <h2>{{ coachName() }}</h2>
        <p>{{ 'COACH_CHOSEN' | translate }}</p>
        <div class="ways">
          <a class="ant-btn ant-btn-primary" appLink="/quenby/chat">{{ 'TO_CHAT' | translate }}</a>
          <button class="ant-btn" type="button" (click)="coachName.set('')">
            {{ 'OTHER_COACH' | translate }}
          </button>
        </div>
      </section>
    } @else {
      <ul class="rows all_coach_container">
        @for (coach of userlist.value(); track $index) {
          <li>
            <button class="link" type="button" (click)="showCoachDetails(coach)">
              <strong dir="auto">{{ coach.userFieldName }}</strong>
            </button>
          </li>
        } @empty {
          <app-empty-state title="NO_COACHES" />
        }
      </ul>
    }
    <p>
      <a appLink="/quenby/questions">{{ 'COACH_QUESTIONS' | translate }}</a>
    </p>
  `,
  imports: [EmptyState, LoadFailed, PageLink, TranslatePipe, Waiting],
})
export class UserCoachComponent extends BaseComponent {
  private readonly userListService = inject(UserListService);

  protected readonly page = openPage('UserCoachComponent', { menuRights: false });
  /**
   * The service gives unknown rows, and the cast checks nothing at run time: a row without
   * userFieldName would show a button without a name.
   */
  protected readonly userlist = this.page.load(
    'loadUserList',
    () =>
      this.userListService
        .getUserList(this.page.visitor.domainID, 'COACH')
        .pipe(map((rows) => rows as readonly CoachRow[])),
    [],
  );
  /**
   * Empty means that no coach is chosen. It starts empty on each visit, since the stored name
   * isn't read here.
   */
  protected readonly coachName = signal('');

  protected showCoachDetails({ userFieldName }: CoachRow): void {
    this.coachName.set(userFieldName);
    // Outlasts the page, unlike the signal. Going back to the list empties just the signal, so the
    // stored name stays until another coach is clicked and overwrites it.
    localStorage.setItem('coachName', userFieldName);
  }
}
