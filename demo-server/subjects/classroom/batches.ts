import { perTenant } from '#demo-server/memory';
import { demoBatches } from '#demo-server/subjects/classroom/demo-batches';
import { isOnGivenPath } from '#demo-server/subjects/learning-paths/path-store';
import { type Account, type Call, Refusal, type Tenant } from '#demo-server/world';
import type { AgendaAssessment, AgendaTexts } from '#protocol/classroom/agenda';
import type { TrainingRole } from '#protocol/classroom/trainings';

export type Answer = 'Accepted' | 'Cancelled' | 'NoResponse' | 'Rejected';

export interface DemoSession {
  readonly timingID: number;
  readonly name: string;
  readonly start: Date;
  readonly end: Date;
  readonly venue: string;
  /** The code that hangs on the wall, for learners to scan. */
  readonly code: string;
  /** The session's trainers; all of the batch by default. */
  readonly trainers?: readonly number[];
  /** Where it takes place; missing for online sessions. */
  readonly place?: { readonly latitude: number; readonly longitude: number };
}

/** Somebody who is invited to a batch, or has asked for a seat. */
export interface Participant {
  user: Answer;
  manager: Answer;
  reason: string;
  /** "Present", "Absent" or "EquivalentAttended", by the session's id. */
  readonly attendance: Map<number, string>;
}

export interface DemoDocument {
  readonly name: string;
  /** The path at the tenant's address. */
  readonly path: string;
  readonly isForTrainers?: boolean;
}

/** A training on certain dates. All subjects that have to do with trainings share it. */
export interface DemoBatch {
  readonly id: number;
  /** Whether it was deactivated, so that only administrators see it. */
  isOff?: boolean;
  name: string;
  description: string;
  /** The texts that participants read in its agenda. */
  texts?: AgendaTexts;
  /** Whether learners aren't told who trains them. */
  hidesTrainers?: boolean;
  seats: number;
  feedbackOn: 'FULL' | 'PARTIAL';
  /** Whether the trainer has asked for feedback. */
  isFeedbackStarted: boolean;
  /** The id of its feedback form; 0 for none. */
  formID: number;
  sessions: readonly DemoSession[];
  /** The trainers' answers, by user id. */
  readonly trainers: Map<number, Answer>;
  /** The participants by user id. */
  readonly participants: Map<number, Participant>;
  preAssess: readonly AgendaAssessment[];
  postAssess: readonly AgendaAssessment[];
  documents: readonly DemoDocument[];
}

export const batchesOf = perTenant((tenant) => demoBatches(tenant));

/** The people who report to the manager: four, unless administrators have changed that. */
export function staffOf(tenant: Tenant, account: Account | undefined): readonly Account[] {
  if (!account?.person.isManager) return [];
  const { Email, full_name, UserCode } = account.person;
  const names = [Email, full_name, UserCode].map((name) => name.toLowerCase());
  const codes = ['learner', 'veteran', 'E00001', 'E00002'];
  return everybody(tenant).filter(({ person, reportsTo }) =>
    reportsTo ? names.includes(reportsTo.trim().toLowerCase()) : codes.includes(person.UserCode),
  );
}

export function everybody(tenant: Tenant): readonly Account[] {
  return [...tenant.accounts, ...tenant.staff];
}

/** Whether somebody has a seat, for which he and his manager have to accept. */
export function hasSeat({ manager, user }: Participant): boolean {
  return manager === 'Accepted' && user === 'Accepted';
}

export function seatsTaken({ participants }: DemoBatch): number {
  return [...participants.values()].filter(hasSeat).length;
}

/** Whether somebody has attended enough of the batch to be asked for feedback. */
export function isFeedbackOpen(batch: DemoBatch, userID: number): boolean {
  const attendance = batch.participants.get(userID)?.attendance;
  const attended = batch.sessions.map(({ timingID }) =>
    ['EquivalentAttended', 'Present'].includes(attendance?.get(timingID) ?? ''),
  );
  const isEnough = batch.feedbackOn === 'FULL' ? attended.every(Boolean) : attended.some(Boolean);
  return attended.some(Boolean) && (batch.isFeedbackStarted || isEnough);
}

/** Invites people to the trainings of the learning paths that they were given. */
function inviteFromPaths(tenant: Tenant, people: readonly Account[]): void {
  for (const { id, participants } of batchesOf(tenant)) {
    for (const { person } of people) {
      if (participants.has(person.id) || !isOnGivenPath(tenant, person.UserCode, 'TMS', id))
        continue;
      const attendance = new Map<number, string>();
      participants.set(person.id, {
        user: 'NoResponse',
        manager: 'Accepted',
        reason: '',
        attendance,
      });
    }
  }
}

/** The batches that the caller may see in a role, whatever the request says of that. */
export function batchesFor(
  { account, tenant }: Pick<Call, 'account' | 'tenant'>,
  role: TrainingRole,
): readonly DemoBatch[] {
  const hasModule = account?.modules?.includes('classroomtraining') ?? true;
  if (!account || !hasModule) return [];
  const people = role === 'MANAGER' ? staffOf(tenant, account) : [account];
  if (role !== 'TRAINER') inviteFromPaths(tenant, people);
  const own = people.map(({ person }) => person.id);
  return batchesOf(tenant).filter(
    ({ isOff, participants, trainers }) =>
      !isOff && own.some((id) => (role === 'TRAINER' ? trainers : participants).has(id)),
  );
}

/** The batch in a request. Refuses callers who don't have this role in it. */
export function batchFor(call: Call, role: TrainingRole, id: unknown): DemoBatch {
  const batch = batchesFor(call, role).find((one) => one.id === Number(id));
  if (!batch) throw new Refusal();
  return batch;
}

export function roleIn(word: unknown): TrainingRole {
  const role = String(word).toUpperCase();
  return role === 'MANAGER' || role === 'TRAINER' ? role : 'USER';
}
