/*
 * Loads the user's conversations and then goes one of two ways. For a client the load itself opens
 * the first conversation, so the template has just the empty state to show; a coach gets the list
 * and opens a row by clicking. Both ways end in the same method, which stores the key of the
 * conversation and then navigates to the chat screen. While the settings are open or an absence is
 * reported, the list is hidden but stays in the page.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { EncryptedStorage } from '#core/encrypted-storage';
import { lastValue } from '#core/last-value';
import { openPage } from '#core/open-page';
import { renewShown, whenBack } from '#core/when-back';
import type { ConversationRow } from '#protocol/coaching/chat';
import { yearFirst } from '#protocol/dates';
import { enAppSession } from '#protocol/session-keys';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { LiveSession } from '../live/live-session';
import { VideoChatSignalService } from '../live/video-chat-signal.service';
import { injectAbsence } from './absence';
import { chatKeyOf } from './chat-key';
import { CoachingChatService } from './coaching-chat.service';
import { injectTimes } from './messages';
import { QuenbySettingComponent, roleOf } from './quenby-setting.component';

/** The list of a coach's conversations. Clients have just one, which opens at once. */
@Component({
  selector: 'app-user-chat',
  template: `
    <h1>{{ 'CHATS' | translate }}</h1>
    <div class="ways">
      @if (userType === 'coach') {
        <a class="ant-btn" appLink="/quenby/coach">{{ 'COACHES' | translate }}</a>
      }
      <button
        class="ant-btn"
        type="button"
        [attr.aria-expanded]="settings.isOpen()"
        (click)="settings.showUserSetting()"
      >
        {{ 'SETTINGS' | translate }}
      </button>
    </div>
    <quenby-setting #settings />
    @if (absence(); as error) {
      <app-load-failed [error]="error" />
    }
    <div class="coach_chatpage" [hidden]="settings.isOpen() || absence()">
      @if (!resListData.isReady() && !known()?.length) {
        <app-waiting lines="1" [of]="resListData" />
      } @else if (userType === 'user') {
        @if (!resListData.value().length) {
          <app-empty-state title="NO_CONVERSATION" text="NO_CONVERSATION_TEXT" />
          <p class="ways">
            <a class="ant-btn ant-btn-primary" appLink="/quenby/coach">{{
              'COACHES' | translate
            }}</a>
          </p>
        }
      } @else {
        <ul class="rows">
          @for (row of known() ?? []; track row.ConversationIdentity) {
            <li>
              <button class="link" type="button" (click)="goToChatScreen(row)">
                <span>
                  <strong dir="auto">{{ row.Nick_Name }}</strong>
                  <span dir="auto">{{ row.LastMessage }}</span>
                </span>
                <span class="when">{{ say.moment(timeOf(row)) }}</span>
              </button>
            </li>
          } @empty {
            <app-empty-state title="NO_CLIENTS_YET" text="NO_CLIENTS_YET_TEXT" />
          }
        </ul>
      }
    </div>
  `,
  imports: [EmptyState, LoadFailed, PageLink, QuenbySettingComponent, TranslatePipe, Waiting],
  providers: [LiveSession, VideoChatSignalService],
})
export class UserChatComponent extends BaseComponent {
  private readonly chatService = inject(CoachingChatService);
  private readonly storage = inject(EncryptedStorage);

  protected readonly page = openPage('UserChatComponent', { menuRights: false });
  /**
   * A value here shows the failure message and hides the list.
   */
  protected readonly absence = injectAbsence();
  protected readonly say = injectTimes();
  /**
   * Must stay below page, since field initialisers run in their order and this one reads the
   * visitor from it.
   */
  protected readonly userType = roleOf(this.page.visitor.userType);
  /**
   * Starts with an empty list, and a null answer becomes one too, so the code after it and the
   * template can rely on an array.
   */
  protected readonly resListData = this.page.load(
    'getUserChatList',
    () => {
      // Read inside the loader, so a reload takes the account ID that the session holds at that
      // time.
      const userID = this._base._appSessionObject.text(enAppSession.UserAccountID);
      return this.chatService.UserConversationList(userID, this.page.visitor.domainID).pipe(
        map((rows) => rows ?? []),
        tap(([first]) => {
          // Without rows, first is undefined and nothing opens; the client then sees the empty
          // state with a link to the coaches. With three rows a client still goes straight to the
          // first.
          if (first && this.userType === 'user') this.goToChatScreen(first, true);
        }),
      );
    },
    [],
  );

  /** The last conversations that have arrived. They stay if a reload fails. */
  protected readonly known = lastValue(this.resListData);

  /**
   * Clients are left out because a reload would run the tap above again and navigate them to the
   * chat screen once more.
   */
  constructor() {
    super();
    // Loads the list again when a coach comes back, since clients may have written.
    whenBack(() => this.userType !== 'user' && renewShown(this.resListData));
  }

  /**
   * A time that can't be read may come back as undefined, which say.moment() writes as an empty
   * text. For a message of today at 14:05 it writes "14:05", for an older one the date.
   */
  protected timeOf({ LastMessageTime }: ConversationRow): Date | undefined {
    return yearFirst(LastMessageTime);
  }

  /**
   * Opens a conversation. For clients it replaces the list in the browser's history, since "Back"
   * would open the chat again.
   */
  protected goToChatScreen(row: ConversationRow, replaceUrl = false): void {
    // Stored before the navigation starts, so that the key is already there when the next page is
    // created.
    this.storage.set('chatKey', chatKeyOf(row));
    // A coach's click leaves replaceUrl false, which keeps the list in the history, so "Back"
    // returns to it. The promise of the navigation is ignored on purpose by void.
    void this._base._navigation.router.navigateByUrl('/quenby/chatscreen', { replaceUrl });
  }
}
