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
  /** What the code on the wall says. */
  readonly code: string;
  /** Who trains it; everybody who trains the batch, unless somebody has planned it. */
  readonly trainers?: readonly number[];
  /** Online sessions have none. */
  readonly place?: { readonly latitude: number; readonly longitude: number };
}

/** Somebody who is invited or wants to come. */
export interface Participant {
  user: Answer;
  manager: Answer;
  reason: string;
  /** By session: "Present", "Absent" or "EquivalentAttended". */
  readonly attendance: Map<number, string>;
}

export interface DemoDocument {
  readonly name: string;
  /** Below the tenant's address. */
  readonly path: string;
  readonly isForTrainers?: boolean;
}

/** A training as it is given once: everything that has to do with trainings reads and changes it here. */
export interface DemoBatch {
  readonly id: number;
  /** Deactivated: nobody but administrators sees it. */
  isOff?: boolean;
  name: string;
  description: string;
  /** What participants read beside it. */
  texts?: AgendaTexts;
  /** Whether learners are told who trains them; they are, unless somebody has planned it otherwise. */
  hidesTrainers?: boolean;
  seats: number;
  feedbackOn: 'FULL' | 'PARTIAL';
  /** The trainer has asked for feedback. */
  isFeedbackStarted: boolean;
  /** The feedback form; 0 for none. */
  formID: number;
  sessions: readonly DemoSession[];
  /** The trainers' answers, by user id. */
  readonly trainers: Map<number, Answer>;
  /** By user id. */
  readonly participants: Map<number, Participant>;
  preAssess: readonly AgendaAssessment[];
  postAssess: readonly AgendaAssessment[];
  documents: readonly DemoDocument[];
}

export const batchesOf = perTenant((tenant) => demoBatches(tenant));

/** Who reports to the manager; unless an administrator says otherwise, four do. */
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

/** Whoever has both answers has a seat. */
export function hasSeat({ manager, user }: Participant): boolean {
  return manager === 'Accepted' && user === 'Accepted';
}

export function seatsTaken({ participants }: DemoBatch): number {
  return [...participants.values()].filter(hasSeat).length;
}

/** Whether somebody has attended as much as the batch wants before it asks for feedback. */
export function isFeedbackOpen(batch: DemoBatch, userID: number): boolean {
  const attendance = batch.participants.get(userID)?.attendance;
  const attended = batch.sessions.map(({ timingID }) =>
    ['EquivalentAttended', 'Present'].includes(attendance?.get(timingID) ?? ''),
  );
  const isEnough = batch.feedbackOn === 'FULL' ? attended.every(Boolean) : attended.some(Boolean);
  return attended.some(Boolean) && (batch.isFeedbackStarted || isEnough);
}

/** Whoever got a path is invited to its trainings; he still answers himself. */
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

/** Batches that the caller may see in a role; what the request says of the role proves nothing. */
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

/** The batch that a request names; refused to whoever has no such part in it. */
export function batchFor(call: Call, role: TrainingRole, id: unknown): DemoBatch {
  const batch = batchesFor(call, role).find((one) => one.id === Number(id));
  if (!batch) throw new Refusal();
  return batch;
}

export function roleIn(word: unknown): TrainingRole {
  const role = String(word).toUpperCase();
  return role === 'MANAGER' || role === 'TRAINER' ? role : 'USER';
}
