/*
 * Checks the whole class text of a path's steps against a table of short cases. Each case spells
 * its steps as letters and its expected colors as words, which the test expands to full class
 * names.
 */
import type { LearningPathDetailsRow } from '#protocol/learning-paths/paths';
import { stepClasses } from './step-classes';

/**
 * Only "t" makes a training, which the narrowed cases leave out. The details are the non-empty
 * text "[]", so no step drops out for lacking them.
 */
const rows = (kinds: string): LearningPathDetailsRow[] =>
  Array.from(kinds, (kind, i) => ({
    LP_STEP: kind === 't' ? 'TMS' : 'ELEARNING',
    LP_STEP_NO: String(i + 1),
    LP_COURSEID: i,
    LP_CATEGORYID: 1,
    StepDetails: '[]',
  }));

it.each([
  ['eee', 0, false, false, ['purple first', 'grey', 'grey']],
  ['eee', 33, false, false, ['blue first', 'purple', 'grey']],
  ['eee', 100, true, false, ['blue', 'blue', 'blue']],
  ['eee', 0, true, false, ['grey', 'grey', 'grey']],
  ['ete', 100, false, true, ['blue first', 'blue']],
  ['ete', 100, false, false, ['blue first', 'blue', 'blue']],
] as const)(
  'draws %s at %s%% (expired: %s, narrowed: %s)',
  (kinds, percent, hasExpired, isNarrowed, expected) => {
    const classes = [...stepClasses(rows(kinds), { percent, hasExpired, isNarrowed }).values()];
    expect(classes).toEqual(
      expected.map((words, i) => {
        const [color = '', first] = words.split(' ');
        const side = i % 2 ? 'left' : 'right';
        const end = first ? ' m-timeline-1__item--first' : '';
        return `m-timeline-1__item m-timeline-1__item--${side} ${color}_box${end}`;
      }),
    );
  },
);
