import { places } from './device';
import { step, type Story } from './rare-stories';

/* Stories of learners who turn to another device and back, and would seldom come up by chance. */

/**
 * He turns a page at work, then one here, and opens the course at work again, all within a minute.
 * Later he scores here, where he still is on his last page.
 */
const backWithinMinute: Story = {
  only: null,
  steps: [
    step('turns a page', places[0], 1),
    step('turns a page'),
    step('the service loses its replies'),
    step('opens the course', places[2]),
    step('opens the course', places[2], 1),
    step('ben signs in', places[0], 1),
    step('ten minutes pass'),
    step('scores'),
  ],
};

/** The window at work closes, with a page that it has yet to save, once he has gone on here. */
const closedLate: Story = {
  only: null,
  steps: [
    step('turns a page', places[0], 1),
    step('two minutes pass'),
    step('turns a page'),
    step('closes'),
  ],
};

/** He comes back after a long time and turns a page, which the service refuses at first. */
const refusedAfterBreak: Story = {
  only: null,
  steps: [
    step('turns a page'),
    step('ten minutes pass'),
    step('ten minutes pass'),
    step('turns a page', places[0], 1),
    step('closes', places[0], 1),
    step('two minutes pass'),
    step('the service refuses'),
    step('turns a page'),
    step('ten minutes pass'),
  ],
};

/** The course has stood open here since before he completed it at work. He comes back and goes on. */
const completedAway: Story = {
  only: null,
  steps: [
    step('turns a page'),
    step('two minutes pass'),
    step('completes', places[0], 1),
    step('ten minutes pass'),
    step('two minutes pass'),
    step('locks the device'),
    step('turns a page'),
  ],
};

/** He has learned on at work, and closes the course here, which completes itself only then. */
const completedByClosing: Story = {
  only: null,
  steps: [
    step('turns a page'),
    step('turns a page', places[0], 1),
    step('two minutes pass'),
    step('comes back and closes, and the course completes itself'),
  ],
};

/**
 * The course has stood open here since before he learned at work. He opens it in a second window
 * while the service refuses the page that he has turned since.
 */
const refusedTwice: Story = {
  only: null,
  steps: [
    step('turns a page', places[0], 1),
    step('opens the course'),
    step('opens the course', places[1], 1),
    step('two minutes pass'),
    step('turns a page'),
    step('the service refuses'),
    step('opens the course', places[1]),
    step('two minutes pass'),
    step('two minutes pass'),
  ],
};

/**
 * He comes back from work and goes on in a second window here. The first one, which asks where he is,
 * closes before that page is saved.
 */
const onInSecondWindow: Story = {
  only: null,
  steps: [
    step('turns a page'),
    step('opens the course', places[1]),
    step('turns a page', places[0], 1),
    step('two minutes pass'),
    step('turns a page', places[1]),
    step('comes back and closes, and the course notes when'),
  ],
};

/** The service never hears of a score before he tries again here and scores less. */
const neverHeard: Story = {
  only: null,
  steps: [
    step('the service refuses'),
    step('opens the course', places[0], 1),
    step('completes', places[0], 1),
    step('opens the course'),
    step('the service answers late'),
    step('ten minutes pass'),
    step('turns a page with a score, after which the course ends and begins again'),
    step('the service hangs'),
    step('two minutes pass'),
    step('tries again and scores less'),
  ],
};

/**
 * The service tells a second window of the completion at work, just before that finds an older
 * record here, which had no room beside the first one.
 */
const foundLater: Story = {
  only: null,
  steps: [
    step('has room for a few letters'),
    step('the service loses its replies'),
    step('opens the course'),
    step('scores'),
    step('opens the course', places[0], 1),
    step('completes', places[0], 1),
    step('opens the course', places[1]),
    step('the service takes all late'),
    step('closes the app'),
    step('looks at another page of the app'),
  ],
};

/**
 * He turns a page here, then one at work. His other window here closes and hears of that, but has
 * heard nothing for so long that its own page seemed newer.
 */
const heardLongAgo: Story = {
  only: null,
  steps: [
    step('the service loses its replies'),
    step('opens the course', places[1]),
    step('completes', places[1]),
    step('ten minutes pass'),
    step('opens the course', places[2]),
    step('turns a page', places[2]),
    step('opens the course', places[0], 1),
    step('turns a page with a score, after which the course ends and begins again', places[0], 1),
    step('ben signs in'),
    step('comes back and closes, and the course notes when', places[1]),
  ],
};

/**
 * His last step here seems to lie in the future when he closes the course, after he went on at work;
 * or the clock has just passed it.
 */
const setBack = [0, 7].map((times): Story => ({
  only: null,
  steps: [
    step('the service loses its replies'),
    step('completes'),
    step('sets the clock back'),
    step('two minutes pass'),
    step('turns a page with a score, after which the course ends and begins again', places[0], 1),
    ...Array.from({ length: times }, () => step('ten minutes pass')),
    step('comes back and closes, and the course notes when'),
  ],
}));

export const elsewhere = [
  ...setBack,
  heardLongAgo,
  neverHeard,
  foundLater,
  backWithinMinute,
  closedLate,
  refusedAfterBreak,
  refusedTwice,
  completedAway,
  completedByClosing,
  onInSecondWindow,
];
