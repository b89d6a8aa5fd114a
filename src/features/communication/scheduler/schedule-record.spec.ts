/*
 * Checks which blocks of texts are needed for several mixes of mail at the assignment, reminders
 * and a reminder's own text.
 */
import { neededBlocks, type ScheduleValues } from './schedule-record';

it.each([
  [{ assignComm: 2, remEscComm: 1 }, ''],
  [{ assignComm: 1, remEscComm: 1 }, 'main'],
  [{ assignComm: 1, remEscComm: 3, isSameTemplate: true }, 'main'],
  [{ assignComm: 2, remEscComm: 3, isSameTemplate: true }, 'main'],
  [{ assignComm: 2, remEscComm: 3 }, 'reminder'],
  [{ assignComm: 2, remEscComm: 3, points: [{ hasOwnText: true }] }, 'reminder own'],
  [{ assignComm: 2, remEscComm: 1, points: [{ hasOwnText: true }] }, ''],
])('demands for %j: "%s"', (values, texts) => {
  // A row's members override the defaults, so a row that doesn't name them has separate reminder
  // texts and no points.
  const blocks = neededBlocks({ isSameTemplate: false, points: [], ...values } as ScheduleValues);
  const needed = Object.entries(blocks).flatMap(([name, isNeeded]) => (isNeeded ? [name] : []));
  expect(needed.join(' ')).toBe(texts);
});
