/*
 * Checks through the list view's own request that a session counts as ahead by its end and not by
 * its start.
 */
import { newWorld } from '#demo-server/new-world';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import type { TrainingListViewReply } from '#protocol/classroom/trainings';
import { signedCalls, tenantOf } from '#testing/signed-calls';

it('lists a session of several days until its last one is over', () => {
  const world = newWorld();
  const batch = batchesOf(tenantOf(world, 'b2b')).find(({ name }) => name === 'Radio discipline');
  const [session] = batch?.sessions ?? [];
  if (!batch || !session) throw new Error('There is no such training');
  const inDays = (days: number) => new Date(Date.now() + days * 24 * 60 * 60_000);
  const ask = signedCalls(world, 'b2b', 'learner');
  const isAhead = (first: number, last: number) => {
    // Replaces the sessions with a single one at each call, placed relative to now so that the
    // test doesn't depend on the day it runs.
    batch.sessions = [{ ...session, start: inDays(first), end: inDays(last) }];
    const query = 'UserType=USER&AgendaType=CLASSTRAINING&ForwardBackward=1&StartIndex=0&Count=99';
    const { UserTraining } = ask('GET', `${paths.listViewData}?${query}`)
      .body as TrainingListViewReply;
    return UserTraining?.some(({ BatchID }) => BatchID === batch.id);
  };
  // The first session began two days ago but still runs; the second ended two days ago.
  expect([isAhead(-2, 2), isAhead(-4, -2)]).toEqual([true, false]);
});
