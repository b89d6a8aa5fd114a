import '#protocol/page-scripts';
import type { DeviceAnalytics } from './device';

const send = (...values: unknown[]) => window.ganalytics?.('send', ...values);

/** Reports an uncaught error. Always the same function, so that it is never added twice. */
const tellError = ({ message }: ErrorEvent) => send('exception', { exDescription: message });

/** Uses the browsers' script: the account for it is a setting of the tenant, not of the app. */
export const phoneAnalytics: DeviceAnalytics = {
  debugMode: () => Promise.resolve(),
  async startTrackerWithId(id) {
    await window.loadGAScript?.(2);
    window.ganalytics?.('create', id, 'auto');
    window.ganalytics?.('set', 'checkProtocolTask', null); // the app's pages have no web address
  },
  async trackView(name) {
    await Promise.resolve(send('pageview', name));
  },
  async setUserId(id) {
    await Promise.resolve(window.ganalytics?.('set', 'userId', id));
  },
  async enableUncaughtExceptionReporting(on) {
    if (on) addEventListener('error', tellError);
    await Promise.resolve();
  },
  async trackEvent(category, action, label) {
    await Promise.resolve(send('event', category, action, label));
  },
  async trackTiming(category, milliseconds, variable, label) {
    await Promise.resolve(send('timing', category, variable, milliseconds, label));
  },
};
