import { computed, inject, type Signal } from '@angular/core';
import { defer, firstValueFrom } from 'rxjs';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { load } from '#core/load';
import type { Visitor } from '#core/visitor';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { type PathStep, readSteps } from '#data/learning-paths/path-steps';
import type { LearningPathListRow, PathNews } from '#protocol/learning-paths/paths';

/** A learning path that the shown course is a step of. */
export interface CoursePath {
  readonly id: string;
  readonly name: string;
  /** "" for a path that doesn't end. */
  readonly expiryDate: string;
  readonly percent: number;
  readonly steps: readonly PathStep[];
  /** The step that is this course. */
  readonly here?: PathStep;
  /** What follows it, once it is done. */
  readonly next?: PathStep;
}

export interface WantedPaths {
  readonly courseID: number;
  readonly ids: readonly string[];
  /** The path that led here, or "". */
  readonly from: string;
}

interface LoadedPaths {
  /** The ids of all paths of the learner. */
  readonly known: readonly string[];
  readonly paths: readonly CoursePath[];
  /** Whether some of them are missing. */
  readonly isPartial: boolean;
}

const operation = 'getLearningPathDetails';

/** The paths of a course, each loaded by itself. */
export class CoursePaths {
  private readonly errors = inject(GlobalErrorHandler);
  private readonly paths = inject(LearningPathService);

  private readonly loaded = load<LoadedPaths | undefined>(
    ['Elearn', 'Course Details', operation],
    () => {
      const wanted = this.wanted();
      return wanted.ids.length ? defer(() => this.load(wanted)) : undefined;
    },
    undefined,
  );

  /** False until it is known whether a launch has to join the path first. */
  readonly isReady = computed(() => this.loaded.status() !== 'loading');
  readonly hasFailed = computed(
    () => this.loaded.error() !== undefined || Boolean(this.loaded.value()?.isPartial),
  );
  /** The path that led here isn't the learner's: he joins it with his first launch. */
  readonly enrollForLearningPath = computed(() => {
    const { from } = this.wanted();
    return from !== '' && this.loaded.value()?.known.includes(from) === false;
  });
  readonly list = computed(() => this.loaded.value()?.paths ?? []);

  /** `wanted` changes only with what it says, or the same paths load again. */
  constructor(
    private readonly wanted: Signal<WantedPaths>,
    private readonly visitor: Visitor,
    private readonly pathWord: PathNews['moduleName'],
  ) {}

  reload(): void {
    this.loaded.reload();
  }

  private async load({ courseID, ids }: WantedPaths): Promise<LoadedPaths> {
    const rows = await firstValueFrom(this.paths.getLearningPathList(this.visitor.domainID));
    const own = rows.filter(({ REF_LP_ID }) => ids.includes(String(REF_LP_ID)));
    const paths = await Promise.all(
      own.map((row) =>
        this.loadPath(row, courseID).catch((error: unknown) => {
          this.errors.logError(error, 'Elearn', 'Course Details', operation);
          return undefined; // the others show all the same
        }),
      ),
    );
    return {
      known: rows.map(({ REF_LP_ID }) => String(REF_LP_ID)),
      paths: paths.filter((path) => path !== undefined),
      isPartial: paths.includes(undefined),
    };
  }

  private async loadPath(row: LearningPathListRow, courseID: number): Promise<CoursePath> {
    const { domainID } = this.visitor;
    const reply = this.paths.getLearningPathDetails(domainID, row.REF_LP_ID);
    const steps = readSteps(await firstValueFrom(reply));
    const at = steps.findIndex(({ id, kind }) => kind === 'ELEARNING' && id === String(courseID));
    const here = steps[at];
    if (here?.isDone) this.tellDone(row.REF_LP_ID, courseID);
    return {
      id: String(row.REF_LP_ID),
      name: row.LearningPath_Name,
      expiryDate: expiryOf(row.ExpiryDate),
      percent: row.percentage,
      steps,
      here,
      next: here?.isDone ? steps[at + 1] : undefined,
    };
  }

  /** The server counts the path's progress anew. */
  private tellDone(pathID: number, courseID: number): void {
    const place = ['CourseDetailsModule', 'CourseDetailsComponent', operation] as const;
    this.paths
      .updateStatus(this.visitor.domainID, pathID, 'Percentage', this.pathWord, courseID)
      .subscribe({ error: (error: unknown) => this.errors.logError(error, ...place) });
  }
}

/** The server has several ways to say that a path doesn't end. */
function expiryOf(date = ''): string {
  return date.startsWith('1900-') || date === 'NA' ? '' : date;
}
