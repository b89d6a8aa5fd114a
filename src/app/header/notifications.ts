import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { map } from 'rxjs';
import { injectDayText } from '#core/day-text';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { EncryptedStorage } from '#core/encrypted-storage';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { lastValue } from '#core/last-value';
import { load } from '#core/load';
import { ModalService } from '#core/modal.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { NavigationService } from '#core/navigation.service';
import { WalkthroughService } from '#core/walkthrough.service';
import { whenDone } from '#core/when-done';
import { NotificationService } from '#data/notification.service';
import { clockText } from '#protocol/dates';
import type { NotificationRow } from '#protocol/home/paths';
import { enAppSession } from '#protocol/session-keys';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PageLink } from '#ui/page-link';
import { FrameState } from '../frames/frame-state';
import { PageTurns } from '../frames/page-turns';
import { QuickSidebarComponent } from './quick-sidebar.component';

const shownRows = 5;
/** Where failures belong in the log. */
const [module, component] = ['NotificationsModule', 'NotificationsComponent'] as const;

/** The bell, how much is new, and the latest news. */
@Component({
  selector: 'app-notifications',
  templateUrl: './notifications.html',
  imports: [
    LoadFailed,
    NgTemplateOutlet,
    NzIconModule,
    PageLink,
    QuickSidebarComponent,
    TranslatePipe,
  ],
})
export class Notifications {
  private readonly alertService = inject(AlertService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly encryptedStorage = inject(EncryptedStorage);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly modal = inject(ModalService);
  private readonly model = inject(MultiTenancy).currentDomainModel;
  private readonly navigation = inject(NavigationService);
  private readonly notifications = inject(NotificationService);
  private readonly pageTurns = inject(PageTurns);
  private readonly dayText = injectDayText();
  private readonly walkthrough = inject(WalkthroughService);
  protected readonly frame = inject(FrameState);

  private readonly domainID = inject(CommonService).domainID;
  private readonly seen = signal(this.seenBefore());
  protected readonly isPhone = this.device.isPhone;
  protected readonly isOpen = computed(() => this.frame.popOver() === 'notifications');
  /** Whether the page had a scroll bar when they opened. Its room stays, or the page would jump. */
  protected readonly isBesideBar = signal(false);

  /** The portal's news are counted by a request of their own. */
  protected readonly hasBadge = computed(() => this.frame.profile().edition === 'b2c');
  /** Counted anew with each page, at the portal only when its frame opens. */
  protected readonly count = load(
    'unlogged',
    () => {
      if (this.hasBadge()) {
        return this.notifications
          .getBadge(this.domainID)
          .pipe(map(([row]) => row?.NOTIFICATION_COUNT ?? 0));
      }
      this.pageTurns.address();
      return this.notifications
        .getNotificationList(this.domainID, 'User', shownRows)
        .pipe(map(([row]) => row?.NotificationCount ?? 0));
    },
    0,
  );
  private readonly lastCount = signal(0);
  protected readonly unseen = computed(() => Math.max(0, this.lastCount() - this.seen()));

  protected readonly rows = load(
    [module, component, 'getNotification()'],
    () =>
      this.isOpen()
        ? this.notifications.getNotificationList(this.domainID, 'User', shownRows)
        : undefined,
    [],
  );
  /** The last ones stay while they are asked for anew, and when that fails. */
  protected readonly shown = lastValue<readonly NotificationRow[]>(this.rows);

  constructor() {
    effect(() => {
      this.pageTurns.address(); // another tab may have shown them meanwhile
      if (!this.count.isReady()) return; // the last one stays
      const count = this.count.value();
      untracked(() => this.take(count));
    });
    effect(() => {
      if (!this.isOpen()) return;
      if (this.rows.status() === 'failed') untracked(() => this.seen.set(this.seenBefore()));
      if (!this.rows.isReady()) return;
      const [row] = this.rows.value();
      const count = this.hasBadge() ? this.lastCount() : (row?.NotificationCount ?? 0);
      untracked(() => {
        if (!this.hasBadge()) this.count.set(count); // in place of an older one on its way
        this.take(count);
        this.setSeen(this.lastCount());
      });
    });
  }

  protected notificationDrop(): void {
    this.isBesideBar.set(innerWidth > document.documentElement.clientWidth);
    this.frame.toggle('notifications');
    if (!this.isOpen()) return;
    if (this.device.isPhone && !this.device.isOnline()) {
      void this.modal.error('Please check Internet.');
      return;
    }
    this.seen.set(this.lastCount()); // kept once they show
    this.noteFirstClick();
  }

  /** The list ends when the pointer leaves it for the page. */
  protected leave({ movementX, movementY, relatedTarget }: MouseEvent): void {
    const isMoved = movementX !== 0 || movementY !== 0; // else a removed row has left it
    const isInHeader = relatedTarget instanceof Element && relatedTarget.closest('.m-header');
    if (isMoved && !isInHeader) this.frame.popOver.set(null);
  }

  /** The page that the news are about, on the learner's side; "" for none. */
  protected addressOf({ Path }: NotificationRow): string {
    return Path ? this.navigation.addressOf([`${this.model}/${Path}`]) : '';
  }

  /** Opens what a notification is about, without waiting until the server has marked it as read. */
  protected async open(row: NotificationRow): Promise<void> {
    void this.change(row, 'notificationIsRead');
    if (!row.Path) return;
    this.frame.popOver.set(null);
    await this.navigation.follow(this.addressOf(row));
  }

  protected async remove(row: NotificationRow, { target }: Event): Promise<void> {
    const item = (target as Element).closest('li');
    const neighbour = item?.nextElementSibling ?? item?.previousElementSibling;
    const next = neighbour ?? item?.closest('app-quick-sidebar');
    await this.change(row, 'notificationRemove');
    next?.querySelector<HTMLElement>('.icon-button')?.focus(); // the present one goes with its row
    if (this.hasBadge()) this.count.reload(); // elsewhere the list tells it
  }

  protected dayOf(time: string): string {
    const day = new Date(time);
    if (Number.isNaN(day.getTime())) return time;
    return this.dayText(day, { day: 'numeric', month: 'long' });
  }

  private async change(
    { NotificationID, NotificationOnID }: NotificationRow,
    operation: 'notificationIsRead' | 'notificationRemove',
  ): Promise<void> {
    const body = { DomainID: this.domainID, NotificationID, NotificationOnID };
    if (operation === 'notificationRemove') this.alertService.clearOf(this);
    try {
      await whenDone(this.notifications[operation](body));
      this.rows.reload();
    } catch (error) {
      if (operation === 'notificationRemove') this.alertService.failOf(this, error);
      this.errors.logError(error, module, component, operation);
    }
  }

  /**
   * Takes over the server's count. If it has shrunk, fewer count as seen, or new ones would hide.
   */
  private take(told: number | string): void {
    const count = Number(told); // as texts "9" isn't less than "10"
    this.lastCount.set(count);
    const seen = this.seenBefore();
    if (count < seen) this.setSeen(count);
    else this.seen.set(seen);
  }

  /** How many notifications the signed-in user has seen already, in any tab. */
  private seenBefore(): number {
    return Number(this.appSessionObject.text(enAppSession.oldcount));
  }

  private setSeen(count: number): void {
    this.seen.set(count);
    this.encryptedStorage.set(enAppSession.oldcount, count);
  }

  /** The server learns once when a user first looked. */
  private noteFirstClick(): void {
    if (localStorage.getItem('notificationFirstClick') === '1') return;
    const now = clockText(new Date());
    const userID = this.appSessionObject.text(enAppSession.id);
    localStorage.setItem('notificationFirstClick', '1');
    localStorage.setItem('notificationDateTime', now);
    this.walkthrough
      .postNotificationStoreDateTime(userID, this.domainID, now)
      .subscribe({ error: () => undefined });
  }
}
