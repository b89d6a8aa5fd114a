/*
 * Leads a learner through a quiz whose state lives in the run that the host passes in. Signals
 * derive from that run which questions show, what is announced of the clock and how the result is
 * worded. One effect requests the pictures when a quiz arrives, and another moves focus and scroll
 * position after a page or phase has changed and been rendered.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { tenantFile } from '#core/file-address';
import { openExternal } from '#core/open-external';
import { injectSay } from '#core/say';
import { historyWith, limitOf } from '#data/assessments/quiz';
import type { QuizRun } from '#data/assessments/quiz-run';
import type { QuestionRecord } from '#protocol/assessments/quiz';
import { decoded } from '#protocol/decoded';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { DocumentDialog } from '../document-dialog/document-dialog';
import { type DocumentLook, playedLook } from '../document-dialog/document-look';
import { OutsideLinks } from '../outside-links';
import { SafeHtmlPipe } from '../rich-text/safe-html.pipe';
import { attachmentAddress, attachmentLook } from './attachment';
import { QuestionView } from './question-view';

/** Seconds before the end that a screen reader hears of. */
const warnings = [300, 60];

function verdictPicture(hasPassed: boolean): string {
  return `./assets/app/media/img/${hasPassed ? 'pass' : 'fail'}.svg`;
}

/** The addresses of pictures within HTML. */
function picturesIn(html: string): string[] {
  // Text without "<" can't hold an image tag, so the parser is spared.
  if (!html.includes('<')) return [];
  const { images } = new DOMParser().parseFromString(html, 'text/html');
  // `getAttribute` gives the address as written, not resolved; an image without `src` yields an
  // empty list, which `flatMap` drops.
  return [...images].flatMap((image) => image.getAttribute('src') ?? []);
}

/** The pages of a quiz, its clock and its result. */
@Component({
  selector: 'app-quiz',
  templateUrl: './quiz.html',
  styleUrl: './quiz.css',
  imports: [DocumentDialog, OutsideLinks, QuestionView, SafeHtmlPipe, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
})
export class Quiz {
  private readonly device = inject(Device);
  private readonly say = injectSay();
  private readonly session = inject(AppSessionObject);

  readonly run = input.required<QuizRun>();
  /** Tells that the learner has read his result. */
  readonly putAway = output();

  protected readonly config = computed(() => this.run().quiz()?.config ?? {});
  protected readonly isOn = isOn;
  /**
   * Falls back to false whenever the run gets another quiz, so a review never carries over to the
   * next one.
   */
  protected readonly isReviewing = linkedSignal({
    source: () => this.run().quiz(),
    computation: () => false,
  });
  /** The places of the questions on show. */
  protected readonly shown = computed(() => {
    // The last page may be shorter: with 10 questions, 4 to a page and `at` 8, min(4, 2) leaves
    // the places 8 and 9.
    const { at, count, size } = this.run();
    return Array.from({ length: Math.min(size(), count() - at()) }, (_, i) => at() + i);
  });
  protected readonly places = computed(() =>
    Array.from({ length: this.run().count() }, (_, i) => i),
  );
  protected readonly isLast = computed(() => {
    const { at, count, size } = this.run();
    return at() + size() >= count();
  });
  protected readonly hasPassed = computed(() => this.run().score()?.status === 'Completed');
  /** The text that shows in place of a report. It is stored escaped, and may arrive like that. */
  protected readonly reportText = computed(() => {
    const { displayShowReport = '', isShowReport } = this.config();
    return isOn(isShowReport) ? '' : decoded(displayShowReport, decodeURI);
  });
  protected readonly resultImg = computed(() => verdictPicture(this.hasPassed()));
  protected readonly history = computed(() => {
    const [quiz, score] = [this.run().quiz(), this.run().score()];
    return quiz && score ? historyWith(quiz, score) : [];
  });
  /** What has become of the result. */
  protected readonly delivery = computed(() => {
    // The order decides: left out wins over sent, and sent over sending. Whatever is none of these
    // still waits.
    const { isLeftOut, isSending, isSent } = this.run();
    if (isLeftOut()) return 'COUNTS_AS_PASSED';
    if (isSent()) return 'RESULT_SENT';
    return isSending() ? 'RESULT_LEAVES' : 'RESULT_WAITS';
  });
  protected readonly attachment = signal<
    { readonly address: string; readonly look: DocumentLook } | undefined
  >(undefined);
  /** What a screen reader hears of the clock. */
  protected readonly warning = computed(() => {
    // `findLast` takes the smallest mark already reached. With a limit of 600 and 200 seconds left
    // that is 300, so "5 minutes"; at 50 left it is 60, so "1 minute". In between the text stays
    // equal, so the signal reports no change each second. A mark must lie below the limit: a quiz
    // of 300 seconds only warns at 60, and one without a limit never does.
    const [quiz, left] = [this.run().quiz(), this.run().left()];
    const limit = (quiz && limitOf(quiz)) ?? 0;
    const next = warnings.findLast((one) => one < limit && left !== undefined && left <= one);
    return next ? this.say('MINUTES_LEFT', { minutes: next / 60 }) : '';
  });

  private readonly top = viewChild<ElementRef<HTMLElement>>('top');
  /** The first question on show. */
  private readonly first = viewChild<ElementRef<HTMLElement>>('asked');

  constructor() {
    // A lost network would leave questions that can't be read.
    effect(() => {
      // The phase is read untracked, so that only another quiz, not each change of phase, runs
      // this again.
      const quiz = this.run().quiz();
      if (quiz && untracked(() => this.run().phase()) !== 'result')
        this.fetchPictures(quiz.questions);
    });
    // Shows a new page of the quiz from its first question, which also gets the focus.
    let before: unknown;
    // Runs after rendering, when the new page's elements exist. The first run only notes the
    // state, so opening the quiz doesn't move the focus. The comparison also matters because
    // `begin` reads signals that can trigger this effect again without a new page.
    afterRenderEffect(() => {
      const state = `${this.run().phase()} ${this.run().at()}`;
      if (before !== undefined && state !== before) this.begin();
      before = state;
    });
  }

  private begin(): void {
    // Where no question is on show, the top of the quiz takes the focus instead.
    const start = (this.first() ?? this.top())?.nativeElement;
    start?.focus({ preventScroll: true }); // which would show the end of a long question
    if (this.run().phase() === 'result') scrollTo({ top: 0 });
    else start?.scrollIntoView();
  }

  /**
   * An address with a known look is kept in `attachment` to show here; any other web address opens
   * externally. What isn't http or https does neither, and clears an attachment set before.
   */
  protected openAttachment({ attachment = '' }: QuestionRecord): void {
    const address = attachmentAddress(attachment, {
      domainUrl: this.session.text(enAppSession.domainUrl),
      protocol: this.session.text(enAppSession.domainProtoCol),
    });
    const look = attachmentLook(address);
    // `URL.parse` gives null for what is no complete address; the empty protocol then fails the
    // test.
    const isWeb = /^https?:$/.test(URL.parse(address)?.protocol ?? '');
    this.attachment.set(look && isWeb ? { address, look } : undefined);
    if (!look && isWeb) openExternal(this.device, address);
  }

  /**
   * The list whose pictures were requested last, compared by identity: the same array isn't
   * fetched twice.
   */
  private fetched: unknown;
  private fetchPictures(questions: readonly QuestionRecord[]): void {
    if (this.fetched === questions) return;
    this.fetched = questions;
    const domainUrl = this.session.text(enAppSession.domainUrl);
    // Brings questions into the shape of their options, so that one pass collects the pictures of
    // both.
    const parts = questions.flatMap(({ name, options, questionimage: image }) => [
      { name, image },
      ...(options ?? []),
    ]);
    // Files that are played are left out; pictures inside the HTML of a name are added.
    const addresses = parts.flatMap(({ image, name }) => [
      ...(image && !playedLook(image) ? [tenantFile(domainUrl, image)] : []),
      ...picturesIn(name ?? ''),
    ]);
    // Which verdict will be needed is open until the result, so both are fetched.
    const verdicts = [verdictPicture(true), verdictPicture(false)];
    // Setting `src` starts the request without putting the image into the page. The set drops
    // repeated addresses, and nothing waits for the loading or hears of a failure.
    for (const address of new Set([...addresses, ...verdicts])) new Image().src = address;
  }
}
