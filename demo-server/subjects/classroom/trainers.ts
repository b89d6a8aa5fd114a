/*
 * Holds the user codes of those who may train, lists these users with their bookings, and imports
 * more of them from a sheet. An import adds a rights profile to the account and the code to the
 * tenant's set; the list then picks accounts by that set. Bookings are worked out on each request
 * from the batches, with generated past sessions added at an external tenant.
 */
import { perTenant } from '#demo-server/memory';
import { oldWorkbook } from '#demo-server/old-workbook';
import { batchesOf, everybody } from '#demo-server/subjects/classroom/batches';
import { bookingOf } from '#demo-server/subjects/classroom/venues';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { authoritiesOf, onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import type {
  BookedSession,
  TrainerBookingRow,
  TrainerImportRequest,
} from '#protocol/classroom/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { dayText } from '#protocol/dates';

const pages = [page('trainerimport', 'Classroom training', 'Import trainers')];

/** The codes of users who may train. The largest tenant has hundreds of them. */
export const trainersOf = perTenant((tenant) => {
  // An external tenant gets up to 500 codes, 498 of staff and the two named ones; others get up to
  // 6. The set drops repeated codes.
  const codes = tenant.staff.slice(0, tenant.kind === 'external' ? 498 : 4);
  return new Set(['manager', 'veteran', ...codes.map(({ person }) => person.UserCode)]);
});

/** Past sessions of a trainer at the largest tenant. */
function pastSessions(tenant: Tenant, trainer: number): BookedSession[] {
  if (tenant.kind !== 'external') return [];
  // One session a week from the start of 2024, shifted by up to four days. Trainer 7 starts on 3
  // January, then 10 January; days past the end of a month roll over into the next.
  return Array.from({ length: 40 }, (_, i) => {
    const day = dayText(new Date(2024, 0, 1 + i * 7 + (trainer % 5)));
    // Each trainer has a range of 40 ids: trainer 7 has 10280 to 10319, and trainer 8 starts at
    // 10320.
    return {
      batchID: 10_000 + trainer * 40 + i,
      sessionName: 'Session 1',
      sessionStartDate: day,
      sessionStartTime: '09:00:00',
      sessionEndDate: day,
      sessionEndTime: '12:00:00',
    };
  });
}

function bookings(tenant: Tenant, { person, state }: Account): TrainerBookingRow[] {
  // The columns that all rows of a trainer share. Ids divisible by 7, such as 14, make him
  // external.
  const row = {
    trainer_ID: person.id,
    user_Code: person.UserCode,
    userName: person.full_name,
    company: person.id % 7 ? tenant.name : 'Seafarers Welfare',
    isActive: state === 'active',
    autoAcceptStatus: false,
    trainerType: person.id % 7 ? 'Internal' : 'External',
  };
  // A session with its own list of trainers counts only for those on it; one without a list counts
  // for every trainer of the batch.
  const given = batchesOf(tenant)
    .filter(({ trainers }) => trainers.has(person.id))
    .flatMap((batch) =>
      batch.sessions
        .filter(({ trainers }) => trainers?.includes(person.id) ?? true)
        .map((session) => ({
          ...row,
          timing_ID: session.timingID,
          trainingBatch_ID: batch.id,
          batch_ID: `B-${batch.id}`,
          ...bookingOf(batch, session),
        })),
    );
  const all = [...given, ...pastSessions(tenant, person.id).map((one) => ({ ...row, ...one }))];
  // A trainer without bookings still gets one row, otherwise he would vanish from the list.
  return all.length ? all : [row];
}

/**
 * Makes users trainers: all of a sheet or none. Each row has a user code, and the rights profile
 * that he gets in addition.
 */
function take({ body, tenant }: Call): string {
  const pairs = (body as TrainerImportRequest).TrainerAndAuthority.split(',').map((pair) => {
    const [code, name] = pair.split('|');
    const account = everybody(tenant).find(({ person }) => person.UserCode === code);
    const authority = authoritiesOf(tenant).find(({ authorityName }) => authorityName === name);
    return { account, authority };
  });
  // Both checks run over the whole sheet before the first change, which is what makes the import
  // all or nothing. An unknown user is reported ahead of an unknown profile.
  if (pairs.some(({ account }) => !account)) return 'INVALIDUSERDATA';
  if (pairs.some(({ authority }) => !authority)) return 'AUTHORITYNOTFOUND';
  for (const { account, authority } of pairs) {
    // Never skips after the checks above; it only tells the compiler that both values exist.
    if (!account || !authority) continue;
    // The set keeps a repeated import from adding the same profile twice.
    account.authorityIDs = [...new Set([...account.authorityIDs, authority.authorityID])];
    trainersOf(tenant).add(account.person.UserCode);
  }
  return 'TRAINERSIMPORTED';
}

/**
 * The sample sheet's two columns are the two parts, code and profile name, that the import reads
 * from each pair.
 */
export const trainers: Subject = {
  pages,
  administrators: {
    [`POST ${paths.trainerListDetails}`]: ({ tenant }) =>
      everybody(tenant)
        .filter(({ person }) => trainersOf(tenant).has(person.UserCode))
        .flatMap((account) => bookings(tenant, account)),
    [`POST ${paths.TrainerUsingExcel}`]: onPages('edit', pages, take),
  },
  beside: {
    'GET /Download/SampleExcel_TrainerImport.xls': () => ({
      type: 'application/vnd.ms-excel',
      bytes: oldWorkbook('Trainers', [
        ['User_Code', 'Authority_Name'],
        ['E00009', 'Editors'],
      ]),
    }),
  },
};
