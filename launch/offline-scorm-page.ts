import { OfflineAdapter } from '#protocol/course-run/offline-adapter';

declare global {
  interface Window {
    /** Called by whoever has opened the page, once the learner's tables are in local storage. */
    setData?: OfflineAdapter['setData'];
  }
}

const adapter = new OfflineAdapter(localStorage);
window.API = adapter.api;
window.setData = (course, user, domain) => adapter.setData(course, user, domain);
