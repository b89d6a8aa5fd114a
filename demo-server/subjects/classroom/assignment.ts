/*
 * Lets administrators fill classroom trainings in bulk and upload who attended them. A form's JSON
 * becomes invitations in the batches that batchesOf gives for the tenant, and each pair of batch
 * and user gets its own result. For attendance, a sheet is made first and kept in memory under a
 * random path, and the download beside the other requests takes it from there. The uploaded rows
 * are checked as a whole before the first of them is stored through note.
 */
import { perTenant } from '#demo-server/memory';
import { oldWorkbook } from '#demo-server/old-workbook';
import { note } from '#demo-server/subjects/classroom/attendance';
import {
  batchesOf,
  type DemoBatch,
  everybody,
  hasSeat,
  seatsTaken,
} from '#demo-server/subjects/classroom/batches';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { workbook, workbookType } from '#demo-server/workbook';
import { type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import {
  type AttendanceRow,
  type BatchAssignmentResult,
  type BatchAssignmentRow,
  classroomTrainingModuleKeys as paths,
} from '#protocol/classroom/paths';
import { dayText } from '#protocol/dates';

const pages = [
  page('searchtraining', 'Classroom training', 'Assign trainings'),
  page('searchtrainingattend', 'Classroom training', 'Upload attendance'),
];

/** Reads a form's field, which holds JSON. */
export function sentIn({ body }: Call, field: string): unknown {
  // A missing field gives null and an uploaded file gives a File, so both end in a 400. The parsed
  // value is unchecked, and callers cast it to the shape they expect.
  const text = body instanceof FormData ? body.get(field) : null;
  if (typeof text !== 'string') throw new Refusal(400);
  return JSON.parse(text) as unknown;
}

/** Invites somebody to a batch. One who is put there as accepted has a seat at once. */
function invite(batch: DemoBatch, userID: number, isAccepted: boolean): string {
  const known = batch.participants.get(userID);
  const user = isAccepted ? 'Accepted' : 'NoResponse';
  // Somebody who already has a seat stays as he is, even if he is now invited without acceptance,
  // so that a repeated assignment can't take his seat away.
  const isIn = known?.manager === 'Accepted' && (known.user === user || hasSeat(known));
  if (isIn) return 'ALREADYASSIGN';
  // Only people with a seat count here, so open invitations may outnumber the seats. With 12 seats
  // and 11 taken, one accepted user still gets in, and the next new one gets SEATEXCEEDED,
  // accepted or not.
  if (seatsTaken(batch) >= batch.seats) return 'SEATEXCEEDED';
  // Keeps the sessions already noted for a known participant, because the entry is replaced below.
  const attendance = known?.attendance ?? new Map<number, string>();
  batch.participants.set(userID, { user, manager: 'Accepted', reason: '', attendance });
  return known ? 'STATUSUPDATED' : 'TRAININGASSIGNMENT';
}

/** Assigns batches to users. The reply has a row for each pair. */
function assign(call: Call): BatchAssignmentResult[] {
  const { training } = sentIn(call, 'TrainingsAndUers') as { training: BatchAssignmentRow[] };
  // Keyed by text because the ids arrive as a comma-separated list: "7,8" for one user gives two
  // rows in the reply. Pairs are handled in order, so a seat given to an early row is gone for the
  // later ones.
  const batches = new Map(batchesOf(call.tenant).map((batch) => [String(batch.id), batch]));
  const people = new Map(everybody(call.tenant).map(({ person }) => [person.UserCode, person.id]));
  return training.flatMap(({ TrainingBatchID: ids, UserCode, UserStatus }) =>
    ids.split(',').map((TrainingBatchID) => {
      const batch = batches.get(TrainingBatchID);
      const userID = people.get(UserCode);
      const isKnown = batch && userID !== undefined;
      const Response = isKnown ? invite(batch, userID, UserStatus === 'ACCEPT') : 'DATAISNOTEXISTS';
      return { UserCode, TrainingBatchID, Response };
    }),
  );
}

/** Workbooks that wait for their download, by path. */
const sheetsOf = perTenant(() => new Map<string, Uint8Array>());

/** Makes a sheet of the batch's participants, with a column for each session. */
function makeSheet({ origin, query, tenant }: Call): string {
  const batch = batchesOf(tenant).find(({ id }) => String(id) === query.get('TrainingBatchID'));
  if (!batch) throw new Refusal(404);
  const { sessions } = batch;
  // Two rows of headings come first, then one for each participant with a seat. The session cells
  // stay empty for the trainer to fill in.
  const rows = [
    ['Batch_ID', 'UserCode', 'UserName', ...sessions.map((_, i) => `Session${i + 1}`)],
    ['', '', '', ...sessions.map(({ name, start }) => `${name}, ${dayText(start)}`)],
    ...guestsOf(tenant, batch).map(({ person }) => [
      `B-${batch.id}`,
      person.UserCode,
      person.full_name,
      ...sessions.map(() => ''),
    ]),
  ];
  const legend = [['Write P for present and A for absent on the second sheet.']];
  const path = `/Attendance/${crypto.randomUUID()}.xlsx`;
  // The key is the path without the host, since the download looks it up by the pathname of its
  // address.
  sheetsOf(tenant).set(path, workbook('Read first', legend, ['Attendance', rows]));
  return new URL(origin).host + path;
}

function guestsOf(tenant: Tenant, { participants }: DemoBatch) {
  return everybody(tenant).filter(({ person }) => {
    const part = participants.get(person.id);
    return part && hasSeat(part);
  });
}

/** Stores the attendance of all rows in a sheet, or of none. */
function storeAttendance(call: Call): string {
  const { UserTrainingAttendance: rows } = sentIn(call, 'UserTrainingAttendance') as {
    readonly UserTrainingAttendance: readonly AttendanceRow[];
  };
  // Finds the batch and the user for each row without storing anything yet. The batch id has to
  // come bare, such as 7, although the sheet shows B-7.
  const found = rows.map((row) => {
    const batch = batchesOf(call.tenant).find(({ id }) => String(id) === row.TrainingBatchID);
    const guests = batch ? guestsOf(call.tenant, batch) : [];
    const userID = guests.find(({ person }) => person.UserCode === row.UserCode)?.person.id;
    return { batch, userID, marks: row.UserAttendance.split(',') };
  });
  // An unknown batch has no guests and so no userID, which fails the check too. A batch with two
  // sessions needs two marks, such as "P,A".
  const isWhole = found.every(
    ({ batch, marks, userID }) => userID !== undefined && marks.length === batch?.sessions.length,
  );
  if (!isWhole)
    return 'Attendance not uploaded: somebody was not expected, or a session is missing.';
  // The check above has ruled out a missing user or batch, so the fallbacks only satisfy the
  // types. Marks belong to sessions by position, and whatever isn't P or p counts as absent.
  for (const { batch, marks, userID = 0 } of found) {
    for (const [i, session] of (batch?.sessions ?? []).entries())
      if (batch) note(batch, userID, session.timingID, marks[i]?.toUpperCase() === 'P');
  }
  return 'Attendance uploaded successfully.';
}

export const batchAssignment: Subject = {
  pages,
  administrators: {
    [`POST ${paths.assignBatchToUser}`]: onPages('edit', pages, assign),
    [`GET ${paths.getExcelTemplate}`]: onPages('view', pages, makeSheet),
    [`POST ${paths.attendanceUpload}`]: onPages('edit', pages, storeAttendance),
  },
  beside: {
    'GET /Download/SampleExcel_ForTrainingAssignment.xls': () => ({
      type: 'application/vnd.ms-excel',
      bytes: oldWorkbook('Users', [
        ['User_Code', 'Auto Accept'],
        ['E00009', 'YES'],
        ['E00010', 'NO'],
      ]),
    }),
    'GET /Attendance/': ({ tenant, url }) => {
      const bytes = sheetsOf(tenant).get(url.pathname);
      return bytes && { type: workbookType, bytes };
    },
  },
};
