import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { concatMap, firstValueFrom, map, retry, timer } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { EncryptedStorage } from '#core/encrypted-storage';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import { hopelessIn } from '#core/refusal';
import { whenDone } from '#core/when-done';
import type { ChatToken, MessageRow } from '#protocol/coaching/chat';
import { environment } from '#protocol/environment';
import { replyText } from '#protocol/reply-text';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { LiveSession } from '../live/live-session';
import { VideoChatSignalService } from '../live/video-chat-signal.service';
import { injectAbsence } from './absence';
import { readChatKey } from './chat-key';
import { CoachingChatService } from './coaching-chat.service';
import { beginsDay, type ChatMessage, injectTimes, numbered, withStored } from './messages';
import { QuenbySettingComponent, roleOf } from './quenby-setting.component';
import { type Scrolled, ScrollDetectDirective } from './scroll-detect.directive';

/** How many stored messages are loaded at a time. */
const msgCount = 100;

/** Milliseconds that the sender's page may need to store a message at the server. */
const storingTime = 1000;

const wordsOf = (error: unknown) => [(error as Error).name, (error as Error).message];

/** The page of a conversation, with stored and new messages. */
@Component({
  selector: 'app-chat-screen',
  templateUrl: './chat-screen.component.html',
  styleUrl: './chat-screen.component.css',
  imports: [
    LoadFailed,
    PageLink,
    QuenbySettingComponent,
    ScrollDetectDirective,
    TranslatePipe,
    Waiting,
  ],
  providers: [LiveSession, VideoChatSignalService],
  host: { '(window:resize)': 'keepNewest()' },
})
export class ChatScreenComponent extends BaseComponent {
  private readonly chatService = inject(CoachingChatService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly live = inject(LiveSession);
  private readonly history = viewChild<ElementRef<HTMLElement>>('history');
  private readonly field = viewChild<ElementRef<HTMLTextAreaElement>>('field');

  protected readonly page = openPage('ChatScreenComponent', { menuRights: false });
  private readonly domainID = this.page.visitor.domainID;
  private readonly storedKey = String(inject(EncryptedStorage).read('chatKey') ?? '');
  private readonly key = readChatKey(this.storedKey);
  protected readonly userType = roleOf(this.page.visitor.userType);
  /**
   * The name of the other person. It may differ from that of the coach whom a client has chosen.
   */
  protected readonly toUserName =
    this.key.name || (this.userType === 'user' && localStorage.getItem('coachName')) || '';
  /**
   * The address of the page before. For clients it isn't the list, since that would lead back here.
   */
  protected readonly back = this.userType === 'user' ? '/quenby/coach' : '/quenby/chat';

  protected readonly absence = injectAbsence();
  protected readonly _msgData = signal<readonly ChatMessage[]>([]);
  protected readonly state = signal<'failed' | 'loading' | 'ready'>('loading');
  /** The text key of what keeps messages from being sent or received; "" for nothing. */
  protected readonly trouble = signal('');
  /** Whether older messages are loading, or have failed to. */
  protected readonly older = signal<'' | 'loading' | 'failed'>('');
  protected readonly beginsDay = beginsDay;
  protected readonly say = injectTimes();
  /** The heading for today, which shows below older messages until somebody writes. */
  protected readonly todayDate = this.say.day(new Date());
  /** The last message of the other person, for screen readers. */
  protected readonly heard = signal('');
  private chatToken?: ChatToken;
  /**
   * The number of the first message in the next request for older ones. A reply with fewer than
   * requested is the last.
   */
  private startMsgCount = 1;
  private isLoadable = true;
  private isAsking = false;
  private isSending = false;
  private isAtNewest = true;
  private count = 0;
  /** When the user's own connection began, which the service tells with each of his messages. */
  private signalTimeStamp = 0;

  constructor() {
    super();
    const { router } = this._base._navigation;
    const goBack = () => void router.navigateByUrl(this.back);
    this.destroyRef.onDestroy(inject(Device).onBack(9999, goBack));
    askBeforeLoss(() => Boolean(this.field()?.nativeElement.value.trim()));
    // Without a chosen conversation, a message says so here, since the list would lead a client
    // back at once.
    if (this.storedKey) void this.start();
    else void router.navigateByUrl('/quenby/chat', { replaceUrl: true });
  }

  protected async start(): Promise<void> {
    this.state.set('loading');
    this.trouble.set('');
    try {
      await this.getChatToken();
      await this.getNewest();
      this.state.set('ready');
      this.toBottom();
    } catch (error) {
      this.page.report(error, 'getChatToken');
      this.state.set('failed');
    }
  }

  /** Connects again. The messages and a typed text stay. */
  protected async startAgain(): Promise<void> {
    this.trouble.set('');
    try {
      await this.getChatToken();
    } catch (error) {
      this.page.report(error, 'getChatToken');
      this.trouble.set(hopelessIn(error) ?? 'CHAT_LOST');
      return;
    }
    try {
      await this.getNewest();
      this.toBottom();
    } catch (error) {
      this.page.report(error, 'getMessages'); // they load again once the connection is open
    }
  }

  /**
   * Loads a new token and the last messages, since tokens expire, and others may have written
   * meanwhile.
   */
  private async getChatToken(): Promise<void> {
    const { userID, otherID, sessionID, threadID } = this.key;
    const request = this.chatService.GenToken(userID, this.domainID, otherID, sessionID, threadID);
    const token = await firstValueFrom(request);
    if (!token) throw new Error('No token for this conversation');
    this.chatToken = token;
    void this.initSession(token);
  }

  private async initSession({ sessionId, token }: ChatToken): Promise<void> {
    if (!environment.VideoSessionConfig.API_KEY || !token || !sessionId) {
      this.trouble.set('CHAT_LOST');
      await this._base._modalService.error('Error While Initiating the Session....!');
      return;
    }
    try {
      await this.live.open(sessionId, token, {
        heard: (text, from, isOwn) => {
          const message = { id: `live-${++this.count}`, isMine: isOwn, text, time: new Date() };
          this._msgData.update((all) => [...all, message]);
          this.toBottom();
          if (!isOwn) {
            this.heard.set(text);
            return;
          }
          this.signalTimeStamp = from.creationTime;
          void this.postMsgData(message);
        },
        lost: (reason) => {
          console.warn('You were disconnected from the session.', reason);
          this.trouble.set('CHAT_LOST');
        },
      });
      console.debug('Connection Succeed with the session.');
      this.catchUp();
    } catch (error) {
      console.warn('There was an error connecting to the session: ', ...wordsOf(error));
      this.page.report(error, 'initSession');
      this.trouble.set('CHAT_LOST');
    }
  }

  /** Loads messages that were written after the last load, and before the connection was open. */
  private catchUp(): void {
    timer(storingTime)
      .pipe(
        concatMap(() => this.getNewest()),
        retry(3),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        error: (error) => {
          this.page.report(error, 'getMessages');
          // New messages arrive all the same.
          this.trouble.update((known) => known || 'LOAD_FAILED');
        },
      });
  }

  /** Sends a message. The field keeps its text until it was sent. */
  protected async sendMsg(field: HTMLTextAreaElement): Promise<void> {
    const text = field.value;
    if (!text.trim() || this.isSending) return;
    // The connection outlives the session, so whoever comes next could write in this user's name.
    const session = this._base._appSessionObject;
    if (!session.isOwn()) {
      this.trouble.set(session.absence());
      return;
    }
    this.isSending = true;
    try {
      await this.live.send(text);
      if (field.value === text) field.value = '';
      this.trouble.update((known) => (known === 'LOAD_FAILED' ? known : ''));
    } catch (error) {
      console.warn('Error sending signal:', ...wordsOf(error));
      this.page.report(error, 'sendMsg');
      this.trouble.set('CHAT_MAYBE_LOST');
    } finally {
      this.isSending = false;
    }
  }

  /** Sends the message by Enter, but not while that only completes a word, as in some languages. */
  protected enter(event: Event, field: HTMLTextAreaElement): void {
    if ((event as KeyboardEvent).isComposing) return;
    event.preventDefault();
    void this.sendMsg(field);
  }

  protected async postMsgData(message: ChatMessage): Promise<void> {
    const { userID, otherID, threadID } = this.key;
    const mark = (isLost: boolean) =>
      this._msgData.update((all) =>
        all.map((one) =>
          one.id === message.id ? { ...one, isLost: isLost && !one.storedID } : one,
        ),
      );
    mark(false);
    try {
      const request = this.chatService.LogMessage({
        Ref_User_ID: userID,
        To_Ref_User_ID: otherID,
        Ref_Domain_ID: this.domainID,
        SessionID: this.chatToken?.sessionId ?? '',
        ThreadID: threadID,
        Message: message.text,
        SignalTimeStamp: this.signalTimeStamp,
      });
      // Some replies only repeat the message.
      const isEcho = (reply: unknown) => replyText(reply) === message.text;
      await whenDone(request.pipe(map((reply) => (isEcho(reply) ? null : reply))));
    } catch (error) {
      this.page.report(error, 'postMsgData');
      mark(true);
    }
  }

  protected async updateScrollPos({ endReached, len, pos }: Scrolled): Promise<void> {
    this.isAtNewest = len - pos < 2;
    if (endReached) await this.showOlder();
  }

  protected async showOlder(): Promise<void> {
    if (!this.isLoadable || this.isAsking) return;
    const list = this.history()?.nativeElement;
    let before = 0;
    this.older.set('loading');
    this.isAsking = true;
    try {
      const rows = await this.getMessages(this.startMsgCount);
      before = list?.scrollHeight ?? 0;
      this.show(rows);
      this.older.set('');
    } catch (error) {
      this.older.set('failed');
      this.page.report(error, 'getMessages');
      return;
    } finally {
      this.isAsking = false;
    }
    if (this.destroyRef.destroyed) return;
    // Browsers keep the visible messages in their place, except at the very top.
    afterNextRender(
      () => {
        if (list) list.scrollTop += list.scrollHeight - before;
      },
      { injector: this.injector },
    );
  }

  /** Loads the newest messages, back to those that show. */
  private async getNewest(): Promise<void> {
    const isFirst = this.state() !== 'ready';
    const shown = new Set(this._msgData().flatMap(({ storedID }) => storedID ?? []));
    const isShown = (row: MessageRow) => shown.has(String(row.MessageID));
    const rows = new Map<string, MessageRow>();
    let window: readonly MessageRow[];
    let count: number;
    do {
      count = rows.size;
      window = await this.getMessages(count + 1);
      for (const row of window) rows.set(String(row.MessageID), row);
      // A reply without any new message is the last.
    } while (!isFirst && window.length >= msgCount && rows.size > count && !window.some(isShown));
    const lastHeard = () => this._msgData().findLast(({ isMine }) => !isMine)?.text;
    const before = lastHeard();
    this.show([...rows.values()], isFirst);
    const last = lastHeard();
    if (!isFirst && last && last !== before) this.heard.set(last);
    this.keepNewest();
  }

  private async getMessages(start: number): Promise<readonly MessageRow[]> {
    const { threadID, userID } = this.key;
    const end = start + msgCount - 1;
    const request = this.chatService.UserChatMessages(threadID, userID, this.domainID, start, end);
    const rows = numbered((await ask(request)) ?? []);
    if (end >= this.startMsgCount) {
      this.startMsgCount = end + 1;
      this.isLoadable = rows.length >= msgCount;
    }
    return rows;
  }

  private show(rows: readonly MessageRow[], isFirst = false): void {
    this._msgData.update((all) => withStored(all, rows, this.key.userID, isFirst));
  }

  /** Keeps the newest message in view when a phone's keyboard opens. */
  protected keepNewest(): void {
    if (this.isAtNewest) this.toBottom();
  }

  private toBottom(): void {
    if (this.destroyRef.destroyed) return; // the user may have left the page
    const scroll = () => {
      const list = this.history()?.nativeElement;
      if (list) list.scrollTop = list.scrollHeight;
    };
    afterNextRender(scroll, { injector: this.injector });
  }
}
