/*
 * Keeps the requests of learners for trainings that aren't offered, in a list for each tenant. The
 * list starts with a few examples, and `keepRequest` appends to it. Both ways go through
 * `requestOf`, so all entries have the same fields.
 */
import { perTenant } from '#demo-server/memory';
import type { Account, Tenant } from '#demo-server/world';

/** A learner's request for a training that isn't offered. */
interface WantedTraining {
  readonly Ref_User_ID: number;
  readonly RequestMessage: string;
  readonly DescriptionMessage: string;
  readonly RequestFilePath: string;
  readonly RequestDate: string;
}

type Said = readonly [message: string, description: string, file: string];

/** Such requests. One learner has made three, one of them with a faulty path. */
export const wantedTrainings = perTenant(({ accounts }): WantedTraining[] => {
  const learner = accounts.find(({ person }) => person.UserCode === 'learner');
  const said: readonly Said[] = [
    ['Crane signals at night', 'We work more nights than days.', ''],
    ['First aid', 'My certificate ends in autumn.', '@other.example/first-aid.pdf'],
    ['Reefer containers', 'Nobody at our gate knows them.', 'media/crane-signals.pdf'],
  ];
  // Without the example learner the list starts empty.
  return learner ? said.map((one) => requestOf(learner, one, new Date('2026-05-11T09:30:00'))) : [];
});

/**
 * The first 19 characters of the ISO text leave out the milliseconds and the closing Z. What
 * remains is still UTC, though the text no longer says so.
 */
function requestOf({ person }: Account, [message, description, file]: Said, day: Date) {
  return {
    Ref_User_ID: person.id,
    RequestMessage: message,
    DescriptionMessage: description,
    RequestFilePath: file,
    RequestDate: day.toISOString().slice(0, 19),
  };
}

export function keepRequest(tenant: Tenant, account: Account, said: Said): void {
  wantedTrainings(tenant).push(requestOf(account, said, new Date()));
}
