/*
 * Follows the device's `isOnline` signal and turns each change into a message for the user and an
 * event for the pages. `watch` starts this once and does nothing off the phone; `tell` compares
 * with the last known state, so the effect's first run stays silent unless the state has changed.
 */
import { effect, inject, Injector, Service, untracked } from '@angular/core';
import { EventBus } from '../event-bus';
import { ModalService } from '../modal.service';
import { Device } from './device';

const [online, offline] = ['You are online...', 'You are offline..'] as const;

/** Tells users of the phone app, and all pages, when the network goes and comes back. */
@Service()
export class DeviceNetwork {
  private readonly device = inject(Device);
  private readonly events = inject(EventBus);
  private readonly injector = inject(Injector);
  private readonly modal = inject(ModalService);
  private watched = false;
  private wasOnline = true;

  watch(): void {
    if (this.watched || !this.device.isPhone) return;
    this.watched = true;
    this.wasOnline = this.device.isOnline(); // only a change is news
    // The injector is passed along because `watch` may be called outside an injection context.
    effect(
      () => {
        const isOnline = this.device.isOnline();
        // Signals read while telling must not make the effect run again.
        untracked(() => this.tell(isOnline));
      },
      { injector: this.injector },
    );
  }

  private tell(isOnline: boolean): void {
    if (isOnline === this.wasOnline) return;
    this.wasOnline = isOnline;
    this.modal.withdraw(isOnline ? offline : online);
    if (isOnline) void this.modal.success(online);
    else void this.modal.error(offline);
    this.events.publish(isOnline ? 'network:online' : 'network:offline');
  }
}
