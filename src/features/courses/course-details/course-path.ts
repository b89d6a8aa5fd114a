import { computed, inject, resource, type Signal, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { pageAddress } from '#core/page-address';
import type { Visitor } from '#core/visitor';
import { LearningPathService } from '#data/learning-path.service';
import { type PathStep, readSteps } from '#data/path-steps';
import type { PathNews } from '#protocol/learning-paths';

/** A learning path that the shown course is a step of. */
export interface CoursePath {
  readonly id: string;
  readonly name: string;
  readonly expiryDate: string;
  readonly percent: number;
  readonly steps: readonly PathStep[];
  /** The step that is this course. */
  readonly here?: PathStep;
  /** What follows it, once it is done. */
  readonly next?: PathStep;
}

/** The paths of a course, each loaded by itself. A path that can't be loaded is left out. */
export class CoursePaths {
  private readonly errors = inject(GlobalErrorHandler);
  private readonly paths = inject(LearningPathService);

  /** The path that led here isn't the learner's: he joins it with his first launch. */
  readonly enrollForLearningPath = computed(() => {
    const { from } = this.wanted();
    const rows = this.loaded.hasValue() ? this.loaded.value().known : [];
    return from !== '' && this.loaded.hasValue() && !rows.includes(from);
  });
  readonly list = computed(() => (this.loaded.hasValue() ? this.loaded.value().paths : []));

  private readonly turn = signal(0);
  private readonly loaded = resource({
    params: () => ({ ...this.wanted(), turn: this.turn() }),
    loader: ({ params }) => this.load(params),
  });

  constructor(
    private readonly wanted: Signal<{
      readonly courseID: number;
      readonly ids: readonly string[];
      /** The path that led here, or "". */
      readonly from: string;
    }>,
    private readonly visitor: Visitor,
    private readonly pathWord: PathNews['moduleName'],
  ) {}

  reload(): void {
    this.turn.update((turn) => turn + 1);
  }

  private async load({ courseID, ids }: { courseID: number; ids: readonly string[] }) {
    if (!ids.length) return { known: [], paths: [] };
    const { domainID } = this.visitor;
    const rows = await firstValueFrom(this.paths.getLearningPathList(domainID));
    const own = rows.filter(({ REF_LP_ID }) => ids.includes(String(REF_LP_ID)));
    const paths = await Promise.all(
      own.map(async (row): Promise<CoursePath | undefined> => {
        try {
          const reply = this.paths.getLearningPathDetails(domainID, row.REF_LP_ID);
          const steps = readSteps(await firstValueFrom(reply));
          const at = steps.findIndex(
            ({ id, kind }) => kind === 'ELEARNING' && id === String(courseID),
          );
          const here = steps[at];
          if (here?.isDone) this.tellDone(row.REF_LP_ID, courseID);
          return {
            id: String(row.REF_LP_ID),
            name: row.LearningPath_Name,
            expiryDate: row.ExpiryDate ?? '',
            percent: row.percentage,
            steps,
            here,
            next: here?.isDone ? steps[at + 1] : undefined,
          };
        } catch (error) {
          this.log(error, 'Elearn', 'Course Details');
          return undefined;
        }
      }),
    );
    return {
      known: rows.map(({ REF_LP_ID }) => String(REF_LP_ID)),
      paths: paths.filter((path) => path !== undefined),
    };
  }

  /** The server counts the path's progress anew. */
  private tellDone(pathID: number, courseID: number): void {
    this.paths
      .updateStatus(this.visitor.domainID, pathID, 'Percentage', this.pathWord, courseID)
      .subscribe({
        error: (error: unknown) => this.log(error, 'CourseDetailsModule', 'CourseDetailsComponent'),
      });
  }

  private log(error: unknown, module: string, component: string): void {
    this.errors.logError(error, module, component, 'getLearningPathDetails', pageAddress());
  }
}
