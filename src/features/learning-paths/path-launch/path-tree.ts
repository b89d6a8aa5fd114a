import { computed, inject, type Signal, signal, untracked } from '@angular/core';
import { defer, firstValueFrom } from 'rxjs';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { load, type Loaded, type LogPlace } from '#core/load';
import type { Visitor } from '#core/visitor';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { type Branch, type LaunchStep, readSteps, type StepRules } from './launch-rules';
import type { LearningPathWithCoursesRow } from '#protocol/learning-paths/paths';

/** A path with the steps of the paths in it, as far as these are open. */
export class PathTree {
  private readonly errors = inject(GlobalErrorHandler);
  private readonly paths = inject(LearningPathService);

  /** The ids of opened inner paths, by the keys of their steps. They stay open when all loads anew. */
  private readonly open = signal<ReadonlyMap<string, string>>(new Map());
  private readonly branches = signal<ReadonlyMap<string, Branch>>(new Map());
  /** Counts the branches that have been opened. */
  readonly opened = signal(0);
  /** Counts the loads, since a slow reply must not replace a newer one. */
  private turn = 0;

  readonly path: Loaded<LearningPathWithCoursesRow | undefined>;

  readonly steps = computed(() => {
    const row = this.path.value();
    return row ? readSteps(row, this.pathID(), this.rules, this.shown()) : [];
  });
  /** Closed inner paths keep their steps for the next look, but don't show them. */
  private readonly shown = computed(() => {
    const open = this.open();
    return new Map([...this.branches()].filter(([key]) => open.has(key)));
  });

  constructor(
    private readonly pathID: Signal<string>,
    private readonly visitor: Visitor,
    private readonly rules: StepRules,
    /** What has to have ended before the path loads first. */
    before: (pathID: string) => Promise<unknown>,
    private readonly place: LogPlace,
  ) {
    this.path = load<LearningPathWithCoursesRow | undefined>(
      place,
      () => {
        const id = pathID();
        return defer(async () => {
          await before(id);
          return this.loadAll(id);
        });
      },
      undefined,
    );
  }

  toggle({ key, ModuleID }: LaunchStep): void {
    const open = new Map(this.open());
    if (!open.delete(key)) {
      open.set(key, String(ModuleID));
      if (this.branches().get(key)?.status !== 'ready') {
        void this.openBranch(key, String(ModuleID));
      }
    }
    this.open.set(open);
  }

  retry({ key, ModuleID }: LaunchStep): void {
    void this.openBranch(key, String(ModuleID));
  }

  /** Asks for all that shows anew. What shows stays until then, and when it fails. */
  async reload(): Promise<void> {
    const id = this.pathID();
    const turn = ++this.turn;
    try {
      const row = await this.loadAll(id);
      if (turn === this.turn && id === this.pathID()) this.path.set(row);
    } catch (error) {
      this.errors.logError(error, ...this.place);
    }
  }

  /** The one place that paths come from. */
  async loadPath(pathID: string): Promise<LearningPathWithCoursesRow | undefined> {
    const reply = this.paths.getLPWithCourseDetails(this.visitor.domainID, pathID);
    return (await firstValueFrom(reply))[0];
  }

  private async openBranch(key: string, pathID: string): Promise<void> {
    await this.loadBranch(key, pathID);
    this.opened.update((count) => count + 1);
  }

  private async loadAll(pathID: string): Promise<LearningPathWithCoursesRow | undefined> {
    const open = [...untracked(this.open)].filter(([key]) => key.startsWith(`${pathID}/`));
    const branches = open.map(([key, id]) => this.loadBranch(key, id));
    const [row] = await Promise.all([this.loadPath(pathID), ...branches]);
    return row;
  }

  private async loadBranch(key: string, pathID: string): Promise<void> {
    const set = (branch: Branch) =>
      this.branches.update((branches) => new Map(branches).set(key, branch));
    if (untracked(this.branches).get(key)?.status !== 'ready') set({ status: 'loading' });
    try {
      set({ status: 'ready', row: await this.loadPath(pathID) });
    } catch (error) {
      this.errors.logError(error, ...this.place);
      if (untracked(this.branches).get(key)?.status !== 'ready') set({ status: 'failed' });
    }
  }
}
