/*
 * Plays a small course: pages to read, then questions. It speaks SCORM 1.2 with whatever window
 * offers `API`, picks up where the learner left, and works without it too.
 */
(() => {
  /** Finds the SCORM interface, in a window around this one or in those around its opener. */
  function findApi(start) {
    // The topmost window is its own parent, which ends the climb; the search then goes on from its
    // opener. The limit of ten stops it in deeper nests.
    for (let frame = start, climbs = 0; frame && climbs < 10; climbs++) {
      if (frame.API) return frame.API;
      if (frame.parent === frame) return frame.opener ? findApi(frame.opener) : null;
      frame = frame.parent;
    }
    return null;
  }

  // In a window of its own the course starts at its opener, in a frame at its parent. With
  // neither, the result is null and the course plays unrecorded.
  const api = findApi(window.parent === window ? window.opener : window.parent);
  const read = (element) => api?.LMSGetValue(element) ?? '';
  const write = (element, value) => api?.LMSSetValue(element, String(value));
  const began = Date.now();
  let course;
  let at = 0;
  // For each question the index of the chosen option, in the order of the course's data, where 0
  // is the right one. Unanswered questions have no entry.
  let answers = [];
  let isOver = false;

  window.playCourse = (given) => {
    course = given;
    document.title = course.title;
    // The interface must be initialized before any value is read from it.
    api?.LMSInitialize('');
    const place = Number(read('cmi.core.lesson_location'));
    try {
      answers = JSON.parse(read('cmi.suspend_data') || '[]');
    } catch {
      answers = [];
    }
    // No stored place gives 0, and one beyond the steps, say of a longer course, is ignored; both
    // start at the first page.
    if (place > 0 && place < steps().length) at = place;
    // Only a fresh course becomes incomplete, so coming back to one that was passed doesn't take
    // that away.
    if (read('cmi.core.lesson_status') === 'not attempted')
      write('cmi.core.lesson_status', 'incomplete');
    show();
  };

  // `at` counts through this one list: with 4 pages and 3 questions, 4 is the first question and 7
  // the result.
  const steps = () => [...course.pages, ...course.questions, { isResult: true }];

  function show() {
    const step = steps()[at];
    // The place is written at each step, so a learner who leaves can resume here.
    write('cmi.core.lesson_location', at);
    const main = document.querySelector('main');
    main.replaceChildren(
      ...(step.isResult ? result() : step.choices ? question(step) : page(step)),
      foot(step),
    );
    // The old content is gone, and the focus with it. The heading takes it, which its tabIndex of
    // -1 allows, so that keyboards and screen readers go on from the new step.
    main.querySelector('h1').focus();
    document
      .querySelector('.strokes')
      .replaceChildren(
        ...steps().map((_, i) =>
          Object.assign(document.createElement('i'), { className: i <= at ? 'done' : '' }),
        ),
      );
  }

  function element(name, text, more = {}) {
    return Object.assign(document.createElement(name), { textContent: text, ...more });
  }

  function page({ picture, text, title }) {
    const parts = [
      element('h1', title, { tabIndex: -1 }),
      ...text.map((line) => element('p', line)),
    ];
    if (picture) parts.unshift(element('img', '', { src: picture, alt: '' }));
    return parts;
  }

  function question({ choices, title, why }) {
    const number = at - course.pages.length;
    const box = element('fieldset', '');
    box.append(element('legend', 'Choose one answer'));
    choices.forEach((choice, i) => {
      const label = element('label', '');
      const input = element('input', '', {
        type: 'radio',
        name: 'answer',
        checked: answers[number] === i,
      });
      // The answer is stored at once, not when the learner moves on. `told` is declared further
      // down, which works because this runs only after the question has been built.
      input.addEventListener('change', () => {
        answers[number] = i;
        write('cmi.suspend_data', JSON.stringify(answers));
        box.dataset.right = String(i === 0 ? 'yes' : 'no');
        told.textContent = i === 0 ? `Right. ${why}` : `Not quite. ${why}`;
        document.querySelector('.next').disabled = false;
      });
      label.append(input, choice);
      box.append(label);
    });
    // The right answer stands first in the list, so the options change places on the page.
    const labels = [...box.querySelectorAll('label')];
    // Appending moves the labels that are already there. In the second question, options 0, 1, 2
    // appear as 1, 2, 0, while each keeps its index for the check above.
    box.append(...labels.slice(number % labels.length), ...labels.slice(0, number % labels.length));
    const told = element('p', '', { role: 'status' });
    return [element('h1', title, { tabIndex: -1 }), box, told];
  }

  function result() {
    // This counts over the questions, so one without an answer is wrong. Two right of three give
    // 67, which passes at the default of 60.
    const right = course.questions.filter((_, i) => answers[i] === 0).length;
    const score = Math.round((100 * right) / course.questions.length);
    const hasPassed = score >= (course.passingScore ?? 60);
    write('cmi.core.score.min', 0);
    write('cmi.core.score.max', 100);
    write('cmi.core.score.raw', score);
    write('cmi.core.lesson_status', hasPassed ? 'passed' : 'failed');
    return [
      element('h1', hasPassed ? 'Well done' : 'Almost there', { tabIndex: -1 }),
      element(
        'p',
        `Right answers: ${right} of ${course.questions.length}. Your score is ${score}.`,
      ),
      element(
        'p',
        hasPassed ? course.goodbye : 'Read the pages once more, then try the questions again.',
      ),
    ];
  }

  function foot(step) {
    const bar = element('div', '', { className: 'bar' });
    // A target of null finishes the course; any other number becomes the current step and is
    // shown.
    const button = (text, to, more = {}) => {
      const made = element('button', text, { type: 'button', ...more });
      made.addEventListener('click', () => (to === null ? finish() : ((at = to), show())));
      bar.append(made);
    };
    const number = at - course.pages.length;
    if (at > 0 && !step.isResult) button('Back', at - 1);
    if (step.isResult) {
      // Starting again keeps the answers, so earlier choices are still marked until the learner
      // changes them.
      if (answers.some((answer) => answer !== 0)) button('Start again', 0);
      button('Finish', null, { className: 'next' });
    } else {
      // An unanswered question blocks the way on until its change listener enables this button.
      const waits = Boolean(step.choices) && answers[number] === undefined;
      button('Next', at + 1, { className: 'next', disabled: waits });
    }
    return bar;
  }

  function finish() {
    // The results are sent before the page changes or the window closes.
    leave();
    document
      .querySelector('main')
      .replaceChildren(element('h1', 'You can close this course now', { tabIndex: -1 }));
    // In a frame the surrounding page decides what happens next; only a window of its own is
    // closed.
    if (window.parent === window) window.close();
  }

  /** Sends the time when the course unloads, as most packages do. */
  function leave() {
    // The button and both events below can lead here for one visit, but the session may be
    // reported and finished only once.
    if (isOver) return;
    isOver = true;
    const seconds = Math.round((Date.now() - began) / 1000);
    const two = (n) => String(Math.floor(n)).padStart(2, '0');
    // The hours have four digits: 3725 seconds become "0001:02:05".
    write(
      'cmi.core.session_time',
      `00${two(seconds / 3600)}:${two((seconds / 60) % 60)}:${two(seconds % 60)}`,
    );
    // Before the result, "suspend" tells the learning system that the learner means to come back
    // to this attempt.
    write('cmi.core.exit', at < steps().length - 1 ? 'suspend' : '');
    api?.LMSCommit('');
    // This ends the session, so it has to follow the last write and the commit.
    api?.LMSFinish('');
  }
  addEventListener('pagehide', leave);
  addEventListener('beforeunload', leave);
})();
