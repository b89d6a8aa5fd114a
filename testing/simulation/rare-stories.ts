import { type Place, places } from './device';

/* Stories of learners that went wrong once, and would seldom come up by chance. */

export interface Story {
  /** Where the course runs in half of the stories, in which more must hold; null for anywhere. */
  readonly only: Place | null;
  readonly steps: readonly { readonly name: string; readonly at: number; readonly place: Place }[];
}

export const step = (name: string, place: Place = places[0], at: 0 | 1 = 0) => ({
  name,
  place,
  at,
});
/**
 * A window that opened later knows the storage that is emptied then, and goes on by a clock that
 * was set back.
 */
const emptied: Story = {
  only: null,
  steps: [
    step('the service refuses'),
    step('scores', places[2]),
    step('the service answers late'),
    step('sets the clock back'),
    step('opens the course'),
    step('opens the course', places[0], 1),
    step('empties all site data', places[2]),
    step('the service does so with courses that open, too'),
    step('opens the course', places[1], 1),
    step('scores'),
  ],
};

/** Only the closed window knew of the learner's last page. */
const unheard: Story = {
  only: places[0],
  steps: [
    step('the service refuses'),
    step('turns a page'),
    step('closes the app'),
    step('empties all site data'),
    step('closes without a word'),
  ],
};

/** The new place is sent while the service still answers a second window with the old one. */
const overtaken: Story = {
  only: null,
  steps: [
    step('turns a page', places[0], 1),
    step('opens the course'),
    step('completes', places[0], 1),
    step('turns a page'),
    step('the service answers late'),
    step('opens the course', places[2]),
    step('sets the clock ahead'),
    step('the service takes all late'),
    step('opens the course', places[2]),
    step('the service does so with courses that open, too'),
  ],
};

/**
 * The learner has turned no page on the device that asks for his place while its own request hangs.
 */
const stayed: Story = {
  only: null,
  steps: [
    step('the service loses its replies'),
    step('scores'),
    step('turns a page', places[0], 1),
    step('opens the course', places[1], 1),
    step('the service hangs'),
    step('opens the course', places[2]),
    step('looks at another page of the app'),
    step('kills the browser'),
  ],
};

/**
 * A window that couldn't reach the service sends its last request while another one asks for the
 * learner's place.
 */
const hung: Story = {
  only: null,
  steps: [
    step('the service hangs'),
    step('turns a page', places[0], 1),
    step('turns a page'),
    step('ten minutes pass'),
    step('the service takes all late'),
    step('opens the course', places[2]),
    step('closes without a word'),
  ],
};

/** The learner goes on in a window that stood open while he completed the course elsewhere. */
const slept: Story = {
  only: null,
  steps: [
    step('turns a page'),
    step('ten minutes pass'),
    step('completes', places[0], 1),
    step('ten minutes pass'),
    step('ten minutes pass'),
    step('turns a page'),
    step('closes'),
  ],
};

/** An open window still has something to send when somebody else has signed in to the app. */
const handedOver: Story = {
  only: null,
  steps: [
    step('the service refuses'),
    step('turns a page', places[0], 1),
    step('turns a page'),
    step('ten minutes pass'),
    step('ben signs in', places[0], 1),
    step('opens the course', places[2]),
    step('the service answers late'),
    step('ten minutes pass'),
  ],
};

/** He completes it on his phone while the window at work has yet to save his last page. */
const overlooked: Story = {
  only: null,
  steps: [step('turns a page'), step('completes', places[0], 1), step('ten minutes pass')],
};

/**
 * The window at work saves within a minute of his last page there, so it doesn't ask where he has
 * completed the course meanwhile; but its record arrives after that minute.
 */
const delayed: Story = {
  only: null,
  steps: [
    step('the service loses its replies'),
    step('scores', places[0], 1),
    step('completes'),
    step('turns a page', places[0], 1),
    step('the service takes all late'),
    step('opens the course', places[1]),
    step('ten minutes pass'),
  ],
};

/** The service hangs until the window at work closes, so that it never hears of the completion. */
const hungBeside: Story = {
  only: null,
  steps: [
    step('opens the course', places[0], 1),
    step('turns a page', places[0], 1),
    step('the service does so with courses that open, too'),
    step('opens the course'),
    step('completes'),
    step('the service hangs'),
    step('ten minutes pass'),
    step('ten minutes pass'),
  ],
};

/** His score waits on this device, whose question about the other one's completion stays open. */
const unanswered: Story = {
  only: null,
  steps: [
    step('opens the course'),
    step('the service does so with courses that open, too'),
    step('opens the course', places[0], 1),
    step('completes', places[0], 1),
    step('the service hangs'),
    step('scores'),
    step('closes'),
    step('ten minutes pass'),
    step('opens the course'),
    step('closes'),
  ],
};

/**
 * The window sends while the app's page does, too. Without room in storage, each overwrites what the
 * other has noted of it.
 */
const begunAnew: Story = {
  only: null,
  steps: [
    step('runs out of local storage'),
    step('the service loses its replies'),
    step('turns a page', places[2]),
    step('turns a page'),
    step('begins anew'),
    step('the service hangs'),
    step('closes'),
  ],
};

/**
 * The reloaded window goes on from the same rescued entry as the one that it replaces, and has to
 * look newer.
 */
const reloaded: Story = {
  only: null,
  steps: [
    step('has room for a few letters'),
    step('the service refuses'),
    step('turns a page'),
    step('closes the app'),
    step('looks at another page of the app'),
    step('reloads'),
    step('scores'),
    step('begins anew', places[2]),
  ],
};

/** The service is away just as the device that was killed asks where the learner is by now. */
const away: Story = {
  only: null,
  steps: [
    step('turns a page', places[0], 1),
    step('kills the browser', places[0], 1),
    step('the service does so with courses that open, too'),
    step('ten minutes pass'),
    step('turns a page'),
    step('the service hangs'),
    step('opens the course', places[2], 1),
  ],
};

/** The device hears of the completion just after its window has closed and sent its last word. */
const tooLate: Story = {
  only: null,
  steps: [
    step('the service does so with courses that open, too'),
    step('turns a page'),
    step('completes', places[0], 1),
    step('the service hangs'),
    step('ten minutes pass'),
    step('ten minutes pass'),
    step('the service takes all late'),
    step('opens the course', places[2]),
    step('opens the course', places[2]),
    step('opens the course', places[2]),
    step('looks at another page of the app', places[0], 1),
    step('looks at another page of the app', places[0], 1),
  ],
};

/**
 * Two windows of one device, whose storage is full, close at the same moment. Only one of them has
 * heard of the completion.
 */
const together: Story = {
  only: null,
  steps: [
    step('opens the course'),
    step('completes', places[0], 1),
    step('runs out of local storage'),
    step('the service answers late'),
    step('closes the app'),
    step('opens the course', places[1]),
    step('the service refuses'),
    step('scores'),
    step('the service answers late'),
    step('turns a page'),
    step('closes without a word', places[0], 1),
  ],
};

/** His score hangs for exactly a minute here, while he turns a page on the other device. */
const heldUp: Story = {
  only: null,
  steps: [
    step('the service hangs'),
    step('scores'),
    step('turns a page', places[0], 1),
    step('the service answers late'),
    step('opens the course', places[1]),
    step('closes', places[0], 1),
    step('two minutes pass'),
  ],
};

/** He learns on both devices within a minute, and the older record arrives late. */
const lateWithinMinute: Story = {
  only: null,
  steps: [
    step('turns a page', places[0], 1),
    step('scores'),
    step('the service hangs'),
    step('tries again and scores less', "in the app's page", 1),
    step('the service takes all late'),
    step('opens the course', places[1]),
    step('opens the course', places[1], 1),
    step('turns a page'),
    step('two minutes pass'),
  ],
};

/** He completes at work and turns a page here a moment later; the completion arrives last. */
const completedBeside: Story = {
  only: null,
  steps: [
    step('opens the course'),
    step('closes the app'),
    step('scores'),
    step('the service loses its replies'),
    step('tries again and scores less'),
    step('opens the course', places[1], 1),
    step('the service takes all late'),
    step('looks at another page of the app'),
    step('completes', places[1], 1),
    step('turns a page'),
  ],
};

/** Storage is full, so each window has only its own copy, and the service's replies get lost. */
const unshared: Story = {
  only: null,
  steps: [
    step('runs out of local storage'),
    step('opens the course', places[2]),
    step('the service loses its replies'),
    step('opens the course', places[1]),
    step('turns a page', places[1]),
    step('opens the course', places[0]),
    step('turns a page', places[0]),
    step('turns a page', places[2]),
    step('two minutes pass'),
  ],
};

/**
 * He comes back to a window that stood open while he completed the course elsewhere, and goes on
 * before the slow service has told so.
 */
const impatient: Story = {
  only: null,
  steps: [
    step('scores', places[0], 1),
    step('completes'),
    step('two minutes pass'),
    step('the service takes all late'),
    step('ten minutes pass'),
    step('tries again and scores less', places[0], 1),
    step('opens the course', places[1], 1),
    step('looks at another page of the app'),
    step('opens the course', places[1]),
    step('scores', places[0], 1),
    step('looks at another page of the app'),
  ],
};

/**
 * His window closes and sends his page just as the app, opened anew, asks where he is: the slow
 * service still tells his older page from work.
 */
const answeredAfterwards: Story = {
  only: null,
  steps: [
    step('opens the course'),
    step('closes the app'),
    step('turns a page', places[0], 1),
    step('closes', places[0], 1),
    step('the service does so with courses that open, too'),
    step('the service hangs'),
    step('turns a page'),
    step('scores'),
    step('two minutes pass'),
    step('two minutes pass'),
    step('the service answers late'),
    step('looks at another page of the app'),
    step('closes'),
  ],
};

export const rare = [
  answeredAfterwards,
  impatient,
  unshared,
  completedBeside,
  lateWithinMinute,
  heldUp,
  together,
  tooLate,
  away,
  reloaded,
  begunAnew,
  unanswered,
  hungBeside,
  emptied,
  unheard,
  overtaken,
  stayed,
  hung,
  slept,
  handedOver,
  overlooked,
  delayed,
];
