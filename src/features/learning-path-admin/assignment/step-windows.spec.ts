/*
 * Checks the periods of an assessment path's steps: the faults found within a step and against the
 * step before it, the spreading over days, and the bars that show the periods in percent.
 */
import { noWindow, spreadDays, type StepWindow, windowBars, windowFaults } from './step-windows';

/**
 * Splits "day time" at the space. A text such as " 10:00" gives an empty day with a time, which is
 * how the cases leave out a date.
 */
const step = (start: string, end: string): StepWindow => {
  const [startDate = '', startTime = ''] = start.split(' ');
  const [endDate = '', endTime = ''] = end.split(' ');
  return { startDate, startTime, endDate, endTime };
};
const first = step('2024-03-01 09:30', '2024-03-02 09:30');

// A step has to begin later than the one before it ends: after an end at 09:30, 09:31 passes and
// 09:30 doesn't.
it.each([
  [[first, step('2024-03-02 09:31', '2024-03-02 09:32')], []],
  [[step('2024-03-01 09:30', '2024-03-01 09:30')], ['ASSIGNMENTENDTIMECANTLESSTHANSTARTTIME 1']],
  [[step('2024-03-02 09:30', '2024-03-01 10:30')], ['ASSIGNMENTENDDATECANTLESSTHANSTARTDATE 1']],
  [
    [first, step('2024-03-02 09:30', '2024-03-03 09:30')],
    ['ASSIGNMENTSTARTTIMECANTLESSTHANPREVIOUSENDTIME 2'],
  ],
  [
    [first, step('2024-03-01 23:30', '2024-03-03 09:30')],
    ['ASSIGNMENTSTARTDATECANTLESSTHANPREVIOUSENDDATE 2'],
  ],
  [[first, step('2024-03-04 10:00', ' 10:00')], ['SELECTENDDATEFORSTEP 2']],
  [
    [noWindow],
    [
      'SELECTSTARTDATEFORSTEP 1',
      'SELECTSTARTTIMEFORSTEP 1',
      'SELECTENDDATEFORSTEP 1',
      'SELECTENDTIMEFORSTEP 1',
    ],
  ],
])('finds what is wrong with %j', (steps, faults) => {
  expect(windowFaults(steps).map(({ key, step }) => `${key} ${step}`)).toEqual(faults);
});

it('spreads the steps over calendar days, and shows the gaps between them', () => {
  // Begins shortly before the end of February in a leap year, so the days have to run over the
  // 29th into March.
  const steps = spreadDays([first, first, first], '2024-02-27');
  expect(steps.map(({ startDate, endDate }) => [startDate, endDate])).toEqual([
    ['2024-02-27', '2024-02-28'],
    ['2024-02-29', '2024-03-01'],
    ['2024-03-02', '2024-03-03'],
  ]);
  // The whole time is five days, so a step of one day is 20 percent wide and the second begins at
  // 2 of 5 days, or 40. The incomplete period has no bar and doesn't shift the others.
  expect(windowBars([...steps, noWindow])).toEqual([
    { start: 0, width: 20 },
    { start: 40, width: 20 },
    { start: 80, width: 20 },
    undefined,
  ]);
});
