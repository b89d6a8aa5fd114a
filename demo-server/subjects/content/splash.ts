/*
 * Serves notices to learners, records their answers and lets administrators maintain the notices.
 * A learner's list holds those that are due, judged by status, expiry and the time of the last
 * answer. Reading and recording build the answer's key with the same function, so an answer takes
 * the notice off the list. Administrators change the tenant's array in place, but replace single
 * notices by new objects.
 */
import { perTenant } from '#demo-server/memory';
import { devicesOf } from '#demo-server/subjects/sign-in/devices';
import { answerKey, answersOf } from '#demo-server/subjects/content/splash-answers';
import { demoSplashes, type StoredSplash } from '#demo-server/subjects/content/demo-splashes';
import { splashReports } from '#demo-server/subjects/content/splash-reports';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { splashModule } from '#protocol/content/paths';
import type { SplashAction, SplashActionReply, SplashRecord } from '#protocol/content/splash';
import { dayText } from '#protocol/dates';
import type { SplashRow } from '#protocol/home/home-boxes';
import { widgetsModuleKeys } from '#protocol/home/paths';

const pages = [
  page('modifydeletesplash', 'Home page', 'Splash pages'),
  page('addmodifysplash', 'Home page', 'New splash page', { files: 'Splash' }),
];

const reportPages = [
  page('reports/splash', 'Reports', 'Answers to splash pages'),
  page('reports/splash/summary', 'Reports', 'Splash pages by learner'),
  page('reports/splash/organisation', 'Reports', 'Splash pages of the organisation'),
];

/**
 * Later calls must see earlier changes, so handlers push into or splice this array and never swap
 * it for another.
 */
export const splashesOf = perTenant(({ kind }) => demoSplashes(kind));

/**
 * The key of the caller's answer. A notice for every sign-in gets a new one after each sign-out.
 */
function answerTo({ account, tenant }: Call, { frequency, splashID }: StoredSplash): string {
  if (!account) throw new Refusal();
  // The number of sign-outs so far serves as the number of the current sign-in.
  const left = devicesOf(tenant).filter(
    (one) => Number(one.User_Id) === account.person.id && one.Flag === 'LOGOUT',
  );
  // With frequency 0 the count goes into the key: user 12 and notice 5 give "12 5 2" after two
  // sign-outs, and "12 5 3" after the next. Other notices keep one key, whose last part is empty.
  return answerKey(account, splashID, Number(frequency) ? '' : left.length);
}

function isDue(call: Call, splash: StoredSplash): boolean {
  const today = dayText(new Date()).replaceAll('-', '/');
  // Dates written as year/month/day sort correctly as text. The comparison is strict, so a notice
  // still appears on its expiry day.
  if (Number(splash.status) !== 1 || splash.splashExpiry < today) return false;
  const answered = answersOf(call.tenant).get(answerTo(call, splash));
  // Frequency 0 becomes Infinity, so an answer holds for good under its key, and the notice
  // returns when a sign-out changes that key. With 7, it returns after 7 × 86,400,000 ms, a full
  // week from the answer.
  const days = Number(splash.frequency) || Infinity;
  return answered === undefined || Date.now() - answered >= days * 86_400_000;
}

function shownRow(splash: StoredSplash): SplashRow {
  // The text wins over the description. If both are empty, the field is left out of the row.
  const Description = splash.splashText || splash.description;
  return {
    SplashID: splash.splashID,
    UploadType: splash.uploadType,
    SplashType: splash.splashType,
    Title: splash.splashName,
    ...(Description && { Description }),
    ...(splash.uploadAttachment && { FilePath: splash.uploadAttachment }),
  };
}

function save({ body, tenant }: Call): { Response: string }[] {
  // Takes off the two fields that `StoredSplash` excludes, so they never reach the list.
  const { assignmentType, domain_ID, ...record } = body as SplashRecord;
  const splashes = splashesOf(tenant);
  const { splashID: id } = record;
  // Leaves out the notice being saved, so it can keep its own name. Case doesn't make a name
  // different.
  const isTaken = splashes.some(
    ({ splashID, splashName }) =>
      splashID !== id && splashName.toLowerCase() === record.splashName.toLowerCase(),
  );
  if (isTaken) return [{ Response: 'Splash Name Already Exists.' }];
  const status = Number(record.status);
  const at = splashes.findIndex(({ splashID }) => splashID === id);
  if (at >= 0) {
    // Fields that the request lacks, such as `description`, survive from the stored notice. The
    // result is a new object because the old one may be a constant of demo-splashes.ts.
    splashes[at] = { ...splashes[at], ...record, splashID: id, status };
    return [{ Response: 'Splash Modified Successfully.' }];
  }
  // One above the highest ID, so 8 after the seven demo notices, and 1 if the list is empty.
  const splashID = Math.max(0, ...splashes.map((one) => one.splashID)) + 1;
  splashes.push({ ...record, splashID, status });
  return [{ Response: 'Splash Added Successfully.' }];
}

function change({ body, tenant }: Call): SplashActionReply[] {
  const { action, splashIDs } = body as SplashAction;
  const ids = splashIDs.split(',').map(Number);
  const splashes = splashesOf(tenant);
  const chosen = splashes.filter(({ splashID }) => ids.includes(splashID));
  if (action === 'DELETE') {
    const others = splashes.filter((one) => !chosen.includes(one));
    splashes.splice(0, splashes.length, ...others);
    // Replies once per deleted notice, so unknown IDs alone give an empty list.
    return chosen.map(() => ({ response: 'Splash Deleted Successfully.' }));
  }
  const status = action === 'ACTIVATE' ? 1 : 0;
  // Puts a copy at the same position. `indexOf` finds it because `chosen` holds the very objects
  // of the list.
  for (const one of chosen) splashes[splashes.indexOf(one)] = { ...one, status };
  return [{ response: `Selected Splash ${status ? 'Activated' : 'Deactivated'} Successfully.` }];
}

export const splash: Subject = {
  pages: [...pages, ...reportPages],
  users: {
    [`GET ${widgetsModuleKeys.splash}`]: (call): SplashRow[] =>
      splashesOf(call.tenant)
        .filter((one) => isDue(call, one))
        .map(shownRow),
    [`POST ${widgetsModuleKeys.splashCount}`]: (call) => {
      // A missing parameter becomes 0, which no notice gets as its ID, so the reply is NOTFOUND.
      const id = Number(call.query.get('SplashID'));
      const found = splashesOf(call.tenant).find(({ splashID }) => splashID === id);
      // A new answer under the same key overwrites the old time, which restarts the wait of a
      // notice with a frequency in days.
      if (found) answersOf(call.tenant).set(answerTo(call, found), Date.now());
      return found ? 'SUCCESS' : 'NOTFOUND';
    },
  },
  administrators: {
    ...splashReports(splashesOf),
    [`GET ${splashModule.splashList}`]: onPages('view', pages, ({ tenant }) => splashesOf(tenant)),
    [`GET ${splashModule.selectedSplashList}`]: onPages('view', pages, ({ query, tenant }) =>
      splashesOf(tenant).filter(({ splashID }) => splashID === Number(query.get('SplashID'))),
    ),
    [`POST ${splashModule.addModify}`]: onPages('edit', pages, save),
    [`POST ${splashModule.modifyStatusandDelete}`]: (call) => {
      // The body decides the right, as deletion and status changes share this path.
      const isDeleting = (call.body as SplashAction).action === 'DELETE';
      return onPages(isDeleting ? 'delete' : 'edit', pages, change)(call);
    },
  },
};
