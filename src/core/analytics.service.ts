/*
 * Reports page views, events and timings either to the phone's own tracker or to functions that
 * page scripts put on `window`. Public calls first choose by `isPhone`, then need the tracking id
 * from the tenant's settings; without one, only the tag manager gets anything. In a browser,
 * `initializeGoogleAnalytics` has to come first, since it creates the tracker that later hits go
 * to. On a phone each call starts the tracker itself. Errors end as a console warning.
 */
import { inject, Service } from '@angular/core';
import { environment } from '#protocol/environment';
import '#protocol/page-scripts';
import { enAppSession } from '#protocol/session-keys';
import { AppSessionObject } from './app-session-object';
import { Device, type DeviceAnalytics } from './device/device';
import { PageExit } from './page-address';

/** Feeds the tenant's web analytics. It never fails, and nobody waits for it. */
@Service()
export class AnalyticsService {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly exit = inject(PageExit);

  /** Starts the tracker and, on the hosts that have one, the tag manager. */
  initializeGoogleAnalytics(): void {
    // The tag manager depends on the host alone, so it loads even when the tenant has no tracking
    // id.
    if (this.hasTagManager()) {
      window.loadGTMScript?.(environment.tagManagerContainer).catch(note);
    }
    const id = this.trackingID('', '-', 'NA');
    if (!id) return;
    if (this.device.isPhone) {
      this.onPhone(id, (tracker) => tracker.trackView('appName'));
      return;
    }
    const start = async () => {
      // "create" has to wait for the script, and "userId" for "create", or the later hits would
      // not carry the user.
      await window.loadGAScript?.(2);
      window.ganalytics?.('create', id, 'auto');
      const userCode = this.appSessionObject.text(enAppSession.UserCode);
      if (userCode) window.ganalytics?.('set', 'userId', userCode);
    };
    start().catch(note);
  }

  setGoogleAnalyticsEventLog(
    module: string,
    section: string,
    action: string,
    message: string,
  ): void {
    if (this.device.isPhone) {
      const id = this.trackingID('');
      if (!module || !id) return;
      this.onPhone(id, async (tracker) => {
        await tracker.trackEvent(module, action, section);
        await tracker.trackTiming(module, 5000, 'LaunchTime Interval1', 'LaunchTime Interval2');
      });
      return;
    }
    // This comes before the check of the id, so the data layer gets the event without one too.
    if (this.hasTagManager()) {
      window.dataLayer?.push({ event: action, category: module, action, label: message });
    }
    if (!this.trackingID('', '-')) return;
    this.hit('event', module, message, section);
    this.hit('timing', module, 'LaunchTime Interval1', 5000, 'LaunchTime Interval2');
  }

  setGoogleAnalyticsScreenPageView(title: string, location: string, page: string): void {
    if (this.device.isPhone) {
      const id = this.trackingID('');
      if (title && id) this.onPhone(id, (tracker) => tracker.trackView(location));
    } else if (this.trackingID('', '-')) {
      this.hit('pageview', { title, location, page });
    }
  }

  /** The tenant's tracking id, unless it is one of the texts that mean none. */
  private trackingID(...none: readonly string[]): string {
    // Callers say which texts mean none: a stored "-" gives "" for `trackingID('', '-')`, but
    // comes back as it is from `trackingID('')`.
    const { txtGoogleTrackingID } = this.appSessionObject.readSettings('txtGoogleTrackingID');
    return none.includes(txtGoogleTrackingID) ? '' : txtGoogleTrackingID;
  }

  private hasTagManager(): boolean {
    return !this.device.isPhone && this.exit.isHost(environment.tagManagerHosts);
  }

  private hit(...values: unknown[]): void {
    // The tracker is called directly, not through a promise, so an error has to be caught here or
    // it would reach the page.
    try {
      window.ganalytics?.('send', ...values);
    } catch (error) {
      note(error);
    }
  }

  /** The phone's tracker is started for each thing that it records. */
  private onPhone(id: string, record: (tracker: DeviceAnalytics) => Promise<void>): void {
    const { analytics } = this.device;
    // The steps wait for each other, so the user is set before anything is recorded. Callers don't
    // wait, so the steps of two quick calls may mix.
    const run = async () => {
      await analytics.debugMode();
      await analytics.startTrackerWithId(id);
      const userCode = this.appSessionObject.text(enAppSession.UserCode);
      if (userCode) {
        await analytics.setUserId(userCode);
        await analytics.enableUncaughtExceptionReporting(true);
      }
      await record(analytics);
    };
    run().catch(note);
  }
}

function note(error: unknown): void {
  console.warn('No analytics:', error);
}
