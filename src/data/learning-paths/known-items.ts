import { computed, inject, linkedSignal, type Signal, signal } from '@angular/core';
import { load } from '#core/load';
import type { CourseRecord } from '#protocol/courses/paths';
import { AssessmentListStore } from '../assessments/assessment-list-store';
import { CourseListStore, type CourseSource } from '../courses/course-list-store';
import type { PathStep } from './path-steps';

interface KnownItem {
  readonly name: string;
  readonly score: number | string;
}

/** Which lists a page needs; it asks for no other. */
interface Wanted {
  readonly courses: Signal<boolean>;
  readonly assessments: Signal<boolean>;
}

/** Assessments and courses have the same ids. */
export const itemKey = ({ id, kind }: Pick<PathStep, 'id' | 'kind'>): string =>
  kind === 'ASSESSMENT' ? `assessment ${id}` : id;

const all: Wanted = { courses: signal(true), assessments: signal(true) };
const noAssessments = { topics: [], assessmentList: [] };

/** A path's own reply has no names for its steps; the learner's lists do. */
export class KnownItems {
  private readonly assessments = inject(AssessmentListStore);
  private readonly courses = inject(CourseListStore);

  private readonly courseList = load(
    'unlogged',
    () => (this.wanted.courses() ? this.loadCourses() : undefined),
    [],
  );
  private readonly assessmentList = load(
    'unlogged',
    () => (this.wanted.assessments() ? this.assessments.load() : undefined),
    noAssessments,
  );
  private readonly listed = computed(() => {
    const courses = this.courseList.value().map(({ id, name, Score }) => {
      return [String(id), { name, score: Score ?? '' }] as const;
    });
    const assessments = this.assessmentList
      .value()
      .assessmentList.map(({ id, name, percentage }) => {
        return [
          itemKey({ id: String(id), kind: 'ASSESSMENT' }),
          { name, score: percentage ?? '' },
        ] as const;
      });
    return new Map<string, KnownItem>([...courses, ...assessments]);
  });
  /** What was listed once stays known while the lists are asked for anew. */
  private readonly items = linkedSignal<
    ReadonlyMap<string, KnownItem>,
    ReadonlyMap<string, KnownItem>
  >({
    source: this.listed,
    computation: (listed, before) => new Map([...(before?.value ?? []), ...listed]),
  });
  readonly names = computed(() =>
    Object.fromEntries([...this.items()].map(([key, { name }]) => [key, name])),
  );

  constructor(
    private readonly isCatalogue: boolean,
    private readonly wanted = all,
  ) {}

  /** Trainings have ids of their own, which may be those of courses. */
  find(step: PathStep): KnownItem | undefined {
    return step.kind === 'TMS' ? undefined : this.items().get(itemKey(step));
  }

  /**
   * The step's score as the server has it now: another tab or device may have sent a newer one. If
   * that can't be had, the listed one counts.
   */
  async latestScore(step: PathStep): Promise<number | string> {
    const asked =
      step.kind === 'ASSESSMENT'
        ? this.assessments.find(step.id, step.topicID).then((one) => one?.percentage)
        : this.courses.refreshCourse(Number(step.id)).then((one) => one?.Score);
    const latest = await asked.catch(() => undefined);
    return latest ?? this.find(step)?.score ?? '';
  }

  /** The learner's courses, and for paths of the catalogue also those that it offers. */
  private async loadCourses(): Promise<readonly CourseRecord[]> {
    const sources: readonly CourseSource[] = this.isCatalogue ? ['catalogue', 'own'] : ['own'];
    const lists = await Promise.all(sources.map((source) => this.courses.load(source)));
    return lists.flatMap(({ courses }) => courses);
  }
}
