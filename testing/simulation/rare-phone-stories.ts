/* Stories of learners with a phone that went wrong once, and would seldom come up by chance. */

interface Step {
  readonly name: string;
  /** After how many steps with its files the app is killed. */
  readonly moment: number;
}

const story = (moment: number, told: string): Step[] =>
  told.split(', ').map((name) => ({ name, moment }));

/** Another learner signs in before the phone has sent the run of the first one. */
const passedOn =
  'loses the network, opens the course, ends the course, the service answers late, has a network again, ben signs in';
/** The app ends while it removes a download from a full phone, whose lists can't be written first. */
const halfRemoved =
  'opens the course, scores, fills the phone, turns a page, ends the app, removes the download';
/** The phone has asked twice, and sends by the first answer what the second one would hold back. */
const askedTwice =
  'opens the course at work, ten minutes pass, the service answers late, opens the course, downloads, downloads, scores at work, ends the course';
/** The app is killed before it hears that its page has arrived, and he goes on at work. */
const unheard = [
  ...story(
    5,
    'opens the course at work, the service takes all late, opens the course, ten minutes pass, turns a page, ends the app',
  ),
  ...story(
    2,
    'ten minutes pass, opens the course, turns a page at work, the service answers late, ends the app',
  ),
];
/** The same when the network is gone before the answer comes. */
const cutOff =
  'opens the course at work, opens the course, turns a page, the service takes all late, ends the course, the service answers late, scores at work, scores at work, scores at work, scores at work, scores at work, scores at work, loses the network, turns a page at work';
/** He has only opened the course on the phone, which sends that after his page from work. */
const onlyOpened =
  'opens the course at work, the service refuses, turns a page at work, opens the course, ends the app, closes the course at work, ten minutes pass, ten minutes pass';
/** His page from work arrives between the phone's question and its post, which can't know of it. */
const crossed =
  'opens the course at work, the service refuses, turns a page at work, closes the course at work, ten minutes pass, opens the course, opens the course at work';
/** The phone is full when it hears that his page has arrived, and he goes on at work. */
const full =
  'opens the course, turns a page, opens the course at work, the service answers late, ends the course, fills the phone, turns a page at work, ten minutes pass';
/** The list of courses comes at the sign-in, before the completion that the phone still has to send. */
const listedFirst =
  'ben signs in, opens the course, the service takes all late, completes, ends the app';
/** While the phone's run is still on its way, it hears that the course was completed at work. */
const heardLate =
  'opens the course at work, opens the course, ten minutes pass, the service takes all late, completes at work, ends the course, downloads, opens the course, comes back to the app';
export const rare = [
  story(0, passedOn),
  story(16, halfRemoved),
  story(0, askedTwice),
  unheard,
  story(0, cutOff),
  story(0, onlyOpened),
  story(0, crossed),
  story(0, full),
  story(0, listedFirst),
  story(0, heardLate),
];
