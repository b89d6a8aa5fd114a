import { computed, DestroyRef, inject, linkedSignal, type Signal } from '@angular/core';
import { defer, switchMap, tap } from 'rxjs';
import { ask } from '#core/asked-for';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { load, type Loaded } from '#core/load';
import type { Visitor } from '#core/visitor';
import { nameOf } from '#protocol/course-run/waiting-progress';
import type { LearningPathListRow, PathNews } from '#protocol/learning-paths/paths';
import { numberOf } from '#protocol/number-of';
import { ProgressOutbox } from '../courses/outbox/progress-outbox';
import { SentProgress } from '../courses/sent-progress';
import { injectAwaitsFeedback } from './awaits-feedback';
import { coveredIn, loadCounted } from './counted-rows';
import { isDoneByAnother } from './done-by-another';
import { LearningPathService, type PathNewsBody } from './learning-path.service';
import { type PathStep, readSteps, shareOf } from './path-steps';
import type { SavedPaths } from './saved-paths';
import { newsOf, type StepEnd, StepNews } from './step-news';

/** A learning path that the shown course, assessment or training is a step of. */
export interface CoursePath {
  readonly id: string;
  readonly name: string;
  /** What kind of path it is, which decides on its page. */
  readonly type?: string;
  /** "" for a path that doesn't end. */
  readonly expiryDate: string;
  readonly percent: number;
  readonly steps: readonly PathStep[];
  /** The step that shows. */
  readonly here?: PathStep;
  /** Whether that step is done and lacks no feedback. */
  readonly isHereDone: boolean;
  /** Whether all its steps are done. */
  readonly isDone: boolean;
  /** What comes next to do after it, once `isHereDone`; none if another path counts for this one. */
  readonly next?: PathStep;
}

export interface WantedPaths {
  /** The id of the course, assessment or training that shows. */
  readonly own: number;
  /** The ids of the paths that show beside it. */
  readonly ids: readonly string[];
  /** The ids of all paths that hold it, where hidden ones count it, too. */
  readonly all?: readonly string[];
  /** The id of the path that led here, or "". */
  readonly from: string;
}

interface LoadedPaths {
  readonly paths: readonly CoursePath[];
  /** Whether some of the paths couldn't be loaded. */
  readonly isPartial: boolean;
}

const operation = 'getLearningPathDetails';
/** Milliseconds that a launch waits until it is known whether it has to join the path. */
const patience = 10_000;

/** What differs between the paths of courses, assessments and trainings. */
export interface PathKind {
  readonly isOwn: (step: PathStep, own: number) => boolean;
  /**
   * What the server calls the step when it hears that it is done; undefined where somebody else
   * tells it.
   */
  readonly word?: PathNews['moduleName'];
  readonly body?: PathNewsBody;
  /** Which list holds the learner's paths, where it isn't the usual one. */
  readonly listKey?: 'b2clearningpath';
  /** What keeps the paths and the steps for times without a network, where a phone does so. */
  readonly saved?: SavedPaths;
  /** Where failures belong in the log. */
  readonly place: readonly [module: string, component: string];
  /**
   * Whether these are the portal's: no other path counts for one, and trainings follow only one another.
   */
  readonly isPortal: boolean;
  /**
   * Joins the path that led here: called for a learner who has begun before it was known that he has to.
   */
  readonly join?: () => Promise<unknown>;
  /** Where failures to tell a path are logged, if elsewhere. */
  readonly teller?: readonly [module: string, component: string];
}

/** The paths of something to learn, each loaded by itself. */
export class CoursePaths {
  private readonly errors = inject(GlobalErrorHandler);
  private readonly outbox = inject(ProgressOutbox);
  private readonly page = inject(DestroyRef);
  private readonly paths = inject(LearningPathService);
  private readonly sentProgress = inject(SentProgress);
  private readonly stepNews = inject(StepNews);

  readonly awaitsFeedback = injectAwaitsFeedback();
  private readonly loaded: Loaded<LoadedPaths | undefined>;
  /** What decides which paths load: `all` often arrives later, and loads none anew. */
  private readonly asked = computed(
    () => {
      const { from, ids, own } = this.wanted();
      return { from, ids, own };
    },
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );
  /**
   * The ids of all paths of the learner. They are known before the steps, which the service may have
   * to count first.
   */
  private readonly known = linkedSignal<WantedPaths, readonly string[] | undefined>({
    source: this.asked,
    computation: () => undefined,
  });
  /** Whether the list of them lets a launch wait too long. */
  private readonly isLate = linkedSignal({ source: this.asked, computation: () => false });
  /** Whether a launch didn't wait for it, or couldn't. */
  private readonly isEarly = linkedSignal({ source: this.asked, computation: () => false });
  /** How often the paths were asked for by `renew`. */
  private renewals = 0;
  /** What was begun here and hasn't ended, also while its window has yet to open. */
  private readonly begun = new Set<number>();

  /** False until it is known whether a launch has to join the path first. */
  readonly isReady = computed(
    () =>
      !this.asked().from ||
      Boolean(this.known()) ||
      this.isLate() ||
      this.loaded.status() !== 'loading',
  );
  readonly hasFailed = computed(
    () => this.loaded.error() !== undefined || Boolean(this.loaded.value()?.isPartial),
  );
  /** Whether the path that led here isn't the learner's yet: he joins it with his first launch. */
  readonly enrollForLearningPath = computed(() => {
    const { from } = this.wanted();
    return from !== '' && this.known()?.includes(from) === false;
  });
  readonly list = computed(() => this.loaded.value()?.paths ?? []);

  constructor(
    private readonly wanted: Signal<WantedPaths>,
    private readonly visitor: Visitor,
    private readonly kind: PathKind,
  ) {
    this.loaded = load<LoadedPaths | undefined>(
      [...kind.place, operation],
      () => {
        const next = this.asked();
        if (!next.ids.length) return undefined;
        let late: ReturnType<typeof setTimeout>;
        return defer(() => this.loadList()).pipe(
          tap({
            subscribe: () => (late = setTimeout(() => this.isLate.set(true), patience)),
            finalize: () => clearTimeout(late),
            next: (rows) => this.hear(rows),
            error: () => this.known.set(undefined),
          }),
          switchMap((rows) => this.load(rows, next)),
        );
      },
      undefined,
    );
  }

  private hear(rows: readonly LearningPathListRow[]): void {
    this.known.set(rows.map(({ REF_LP_ID }) => String(REF_LP_ID)));
    const joinsNow = this.isEarly() && this.enrollForLearningPath();
    this.isEarly.set(false);
    if (joinsNow) this.kind.join?.().catch(console.error); // or his next launch joins it
  }

  reload(): void {
    this.loaded.reload();
  }

  /** Loads them anew for somebody who is back. Without an answer the present ones stay. */
  async renew(): Promise<void> {
    const { isLoading, value } = this.loaded;
    const shown = value();
    const turn = ++this.renewals;
    try {
      const found = await this.load(await this.loadList(), this.asked());
      const isReloaded = isLoading() || value() !== shown;
      const isNewest = turn === this.renewals && !isReloaded;
      if (isNewest && !found.isPartial) this.loaded.set(found);
    } catch (error) {
      console.error(error);
    }
  }

  private async loadList(): Promise<readonly LearningPathListRow[]> {
    const list = this.paths.getLearningPathList(this.visitor.domainID, this.kind.listKey);
    const save = this.kind.saved?.list.saver();
    const rows = (await ask(list)) ?? [];
    void save?.(rows).catch(console.error); // they show all the same
    return rows;
  }

  private async load(
    rows: readonly LearningPathListRow[],
    { own, ids }: WantedPaths,
  ): Promise<LoadedPaths> {
    const wanted = rows.filter(({ REF_LP_ID }) => ids.includes(String(REF_LP_ID)));
    const paths = await Promise.all(
      wanted.map((row) =>
        this.loadPath(row, own).catch((error: unknown) => {
          this.errors.logError(error, ...this.kind.place, operation);
          return undefined; // the others show all the same
        }),
      ),
    );
    return {
      paths: paths.filter((path) => path !== undefined),
      isPartial: paths.includes(undefined),
    };
  }

  private async loadPath(row: LearningPathListRow, own: number): Promise<CoursePath> {
    const { domainID } = this.visitor;
    const save = this.kind.saved?.details.saver();
    const wanted = { domainID, pathID: row.REF_LP_ID, body: this.kind.body };
    const { hasFailed, isCountedAnew, rows } = await loadCounted(this.paths, wanted);
    void save?.(rows).catch(console.error);
    const isCounted = isCountedAnew || hasFailed;
    const steps = readSteps(
      rows,
      isCounted ? coveredIn(rows) : undefined,
      isCountedAnew && this.awaitsFeedback,
    );
    const percent = isCounted ? rows[0]?.Percentage : row.percentage;
    const at = steps.findIndex((step) => this.kind.isOwn(step, own));
    const here = steps[at];
    const end = this.endOf(row.REF_LP_ID, own);
    if (end && here?.isDone) void this.tellDone(end);
    // If the path's reply lacks the step, nobody knows whether it is done; the outbox lets the path
    // count later.
    else if (end && here && !this.begun.has(own)) void this.outbox.forgetPaths(end, this.visitor);
    const isHereDone = Boolean(here?.isDone && !here.lacksFeedback);
    const showsTrainings = !this.kind.isPortal || here?.kind === 'TMS';
    const isShown = ({ kind }: PathStep) => kind !== 'TMS' || showsTrainings;
    const later = steps.slice(at + 1).filter(isShown);
    const next =
      later.find((step) => !step.isDone) ?? later.find(({ lacksFeedback }) => lacksFeedback);
    const isByAnother = !this.kind.isPortal && isDoneByAnother(row);
    return {
      id: String(row.REF_LP_ID),
      name: row.LearningPath_Name ?? '',
      type: row.LearningPathType,
      expiryDate: expiryOf(row.ExpiryDate),
      // The server counts the step that was just done only after this.
      percent: isByAnother ? 100 : Math.max(numberOf(percent), shareOf(steps)),
      steps,
      here,
      isHereDone,
      isDone: steps.every((step) => step.isDone && !step.lacksFeedback),
      next: isHereDone && !isByAnother ? next : undefined,
    };
  }

  /** Called when the learner starts it: he joins the path as soon as it is known that he has to. */
  start(): void {
    this.isEarly.set(!this.known());
  }

  /**
   * Called when the learner begins: the paths hear of the end, even if this page is closed by then.
   * Returns what was begun, for `tellOthers`: the page may show something else by then.
   */
  owe(): WantedPaths {
    const begun = this.wanted();
    this.begun.add(begun.own);
    for (const end of this.endsOf(begun)) this.stepNews.owe(end, this.visitor, this.page);
    return begun;
  }

  /**
   * Called when the learner is back: lets paths that don't show here count anew, too. If he has gone
   * on to another step or page by now, what shows there loads anew.
   */
  tellOthers(begun = this.wanted()): void {
    this.begun.delete(begun.own);
    const { ids, own } = this.wanted();
    const ends = this.endsOf(begun, own === begun.own ? ids : []);
    for (const end of ends) this.stepNews.leave(nameOf(newsOf(end, this.visitor)));
    const hasGoneOn = own !== begun.own || this.page.destroyed;
    if (!ends.length && !hasGoneOn) return;
    void this.outbox.sendLatest().then(() => {
      if (hasGoneOn) this.sentProgress.grow();
    });
  }

  private endsOf(
    { all = [], ids, own }: WantedPaths,
    without: readonly string[] = [],
  ): readonly StepEnd[] {
    const others = [...new Set([...ids, ...all])].filter((id) => !without.includes(id));
    return others.flatMap((id) => this.endOf(id, own) ?? []);
  }

  /** The server counts the path's progress anew. */
  private async tellDone(end: StepEnd): Promise<void> {
    const { place, teller = place } = this.kind;
    try {
      await this.outbox.tellPaths(end, this.visitor);
    } catch (error) {
      this.errors.logError(error, ...teller, operation);
    }
  }

  private endOf(pathID: number | string, own: number): StepEnd | undefined {
    const { body, word: moduleName } = this.kind;
    if (!moduleName) return undefined;
    const kind = moduleName === 'Assessment' ? 'ASSESSMENT' : 'ELEARNING';
    return {
      kind,
      id: own,
      recounts: [{ pathID: Number(pathID), moduleName, moduleID: own, body }],
    };
  }
}

/** The server has several ways to say that a path doesn't end. */
function expiryOf(date: string | null | undefined): string {
  if (!date) return '';
  return date.startsWith('1900-') || date === 'NA' ? '' : date;
}
