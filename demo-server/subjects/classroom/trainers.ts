import { perTenant } from '#demo-server/memory';
import { batchesOf, everybody } from '#demo-server/subjects/classroom/batches';
import { bookingOf } from '#demo-server/subjects/classroom/venues';
import type { Account, Subject, Tenant } from '#demo-server/world';
import type { BookedSession, TrainerBookingRow } from '#protocol/classroom/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { dayText } from '#protocol/dates';

/** Who may train, by user code. The largest tenant has hundreds, booked for years. */
export const trainersOf = perTenant((tenant) => {
  const codes = tenant.staff.slice(0, tenant.kind === 'external' ? 498 : 4);
  return new Set(['manager', 'veteran', ...codes.map(({ person }) => person.UserCode)]);
});

/** Forty sessions that were given long ago. */
function pastSessions(tenant: Tenant, trainer: number): BookedSession[] {
  if (tenant.kind !== 'external') return [];
  return Array.from({ length: 40 }, (_, i) => {
    const day = dayText(new Date(2024, 0, 1 + i * 7 + (trainer % 5)));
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
  const row = {
    trainer_ID: person.id,
    user_Code: person.UserCode,
    userName: person.full_name,
    company: person.id % 7 ? tenant.name : 'Seafarers Welfare',
    isActive: state === 'active',
    autoAcceptStatus: false,
    trainerType: person.id % 7 ? 'Internal' : 'External',
  };
  const given = batchesOf(tenant)
    .filter(({ trainers }) => trainers.has(person.id))
    .flatMap((batch) =>
      batch.sessions.map((session) => ({
        ...row,
        timing_ID: session.timingID,
        trainingBatch_ID: batch.id,
        batch_ID: `B-${batch.id}`,
        ...bookingOf(batch, session),
      })),
    );
  const all = [...given, ...pastSessions(tenant, person.id).map((one) => ({ ...row, ...one }))];
  return all.length ? all : [row];
}

export const trainers: Subject = {
  administrators: {
    [`POST ${paths.trainerListDetails}`]: ({ tenant }) =>
      everybody(tenant)
        .filter(({ person }) => trainersOf(tenant).has(person.UserCode))
        .flatMap((account) => bookings(tenant, account)),
  },
};
