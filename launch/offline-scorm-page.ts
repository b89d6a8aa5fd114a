import { OfflineAdapter } from '#protocol/course-run/offline-adapter';

declare global {
  interface Window {
    /** The app calls it when it has put the learner's tables into local storage. */
    setData?: OfflineAdapter['setData'];
  }
}

const adapter = new OfflineAdapter(localStorage);
window.API = adapter.api;
window.setData = (course, user, domain) => adapter.setData(course, user, domain);
