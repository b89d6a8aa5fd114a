import { computed, DestroyRef, inject, type Signal, signal, untracked } from '@angular/core';
import { defer } from 'rxjs';
import { ask } from '#core/asked-for';
import { Device } from '#core/device/device';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { load, type Loaded, type LogPlace } from '#core/load';
import type { Visitor } from '#core/visitor';
import { OfflineLearningPathService } from '#data/courses/on-phone/offline-learning-path.service';
import { DeviceRuns } from '#data/courses/on-phone/device-runs';
import { PhoneOutbox } from '#data/courses/on-phone/phone-outbox';
import { injectAwaitsFeedback } from '#data/learning-paths/awaits-feedback';
import { hasJoined } from '#data/learning-paths/has-joined';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import {
  type Branch,
  countOffline,
  deepest,
  isPath,
  type LaunchStep,
  percentOf,
  readLaunchSteps,
  stagesDone,
  type StepRules,
} from './launch-rules';
import type { LearningPathWithCoursesRow } from '#protocol/learning-paths/paths';

/** A path with its steps, and those of opened inner paths. */
export class PathTree {
  private readonly awaitsFeedback = injectAwaitsFeedback();
  private readonly device = inject(Device);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly onPhone = inject(OfflineLearningPathService);
  private readonly outbox = inject(PhoneOutbox);
  private readonly page = inject(DestroyRef);
  private readonly runs = inject(DeviceRuns);
  private readonly paths = inject(LearningPathService);

  /**
   * The ids of opened inner paths, by the keys of their steps. They stay open when the page loads
   * again.
   */
  private readonly open = signal<ReadonlyMap<string, string>>(new Map());
  private readonly branches = signal<ReadonlyMap<string, Branch>>(new Map());
  /** The latest request for each inner path: answers to older ones don't count. */
  private readonly asked = new Map<string, Promise<unknown>>();
  /** Counts how often inner paths were opened. */
  readonly opened = signal(0);
  /** Counts the loads, so that a late reply doesn't replace a newer one. */
  private turn = 0;

  /** Whether the service has counted the steps just now; what a phone has kept was counted so. */
  private readonly isCountedAnew = signal(this.device.isPhone);

  readonly path: Loaded<LearningPathWithCoursesRow | undefined>;

  readonly steps = computed(() => {
    const row = this.path.value();
    if (!row) return [];
    const tellsFeedback = this.isCountedAnew() && this.awaitsFeedback;
    return readLaunchSteps(row, this.pathID(), this.rules, this.shown(), tellsFeedback);
  });
  /** Whether the path isn't complete and holds others, which the learner may continue elsewhere. */
  readonly mayGoOnElsewhere = computed(() => {
    const row = this.path.value();
    const isUnderWay = row && hasJoined(row) && percentOf(row) < 100;
    return Boolean(isUnderWay && row.StepDetails?.some(isPath));
  });
  /** The inner paths that show. Closed ones keep their steps, to open at once again. */
  private readonly shown = computed(() => {
    const open = this.open();
    return new Map([...this.branches()].filter(([key]) => open.has(key)));
  });

  constructor(
    private readonly pathID: Signal<string>,
    private readonly visitor: Visitor,
    private readonly rules: StepRules,
    /**
     * Tells the service that the path opens, on pages that do so. This also lets it count the steps;
     * with `mustCount` every page does. Gives whether they were counted.
     */
    private readonly begin: (pathID: string, mustCount: boolean) => Promise<boolean>,
    private readonly place: LogPlace,
  ) {
    this.path = load<LearningPathWithCoursesRow | undefined>(
      place,
      () => {
        const id = pathID();
        return defer(() => this.arrive(id));
      },
      undefined,
    );
  }

  /**
   * Loads the path. On phones the stored one shows at once, and is then replaced by the server's.
   */
  private async arrive(pathID: string): Promise<LearningPathWithCoursesRow | undefined> {
    if (this.device.isPhone) await this.runs.endLeft(); // a course may have ended with the app
    const known = await this.storedAll(pathID);
    if (!known) {
      await this.tellFirst(pathID);
      return this.loadAll(pathID);
    }
    void this.catchUp();
    return known;
  }

  /** Sends waiting results first, or the server's reply would lack them. */
  private async tellFirst(pathID: string, mustCount = false): Promise<void> {
    if (this.device.isPhone && !this.device.isOnline()) return;
    if (this.device.isPhone) await this.outbox.send();
    this.isCountedAnew.set(await this.begin(pathID, mustCount));
  }

  /**
   * Called when the network is back, or something was learned elsewhere: inner paths count that only
   * once the server has heard of this page. Without a network, the path stays as the phone has it.
   */
  async catchUp(): Promise<void> {
    if (this.device.isPhone && !this.device.isOnline()) return;
    await this.tellFirst(this.pathID(), this.mayGoOnElsewhere());
    await this.reload();
  }

  /** Shows the path as the phone has it now, without a request. */
  async showStored(): Promise<void> {
    const id = this.pathID();
    const row = await this.storedAll(id);
    if (row && id === this.pathID() && !this.path.isLoading()) this.path.set(row);
  }

  private async storedAll(pathID: string): Promise<LearningPathWithCoursesRow | undefined> {
    if (!this.device.isPhone) return undefined;
    for (const [key, id] of this.openBelow(pathID)) {
      const row = await this.storedPath(id);
      if (row) this.setBranch(key, { status: 'ready', row });
    }
    return this.storedPath(pathID);
  }

  private storedPath(pathID: string): Promise<LearningPathWithCoursesRow | undefined> {
    return countOffline(pathID, (id) => this.onPhone.stored(id), this.rules);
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

  /**
   * Loads everything that shows again. The present data stay until then. If that fails it is tried
   * twice more, or a step completed elsewhere would go on reading "Not started".
   */
  async reload(tries = 3): Promise<void> {
    const id = this.pathID();
    const turn = ++this.turn;
    try {
      const row = await this.loadAll(id);
      if (turn !== this.turn || id !== this.pathID()) return;
      this.path.set(row);
      if (this.device.isPhone) void this.renewInner(id);
    } catch (error) {
      this.errors.logError(error, ...this.place);
      const again = () => {
        if (turn === this.turn && !this.page.destroyed) void this.reload(tries - 1);
      };
      if (tries > 1) setTimeout(again, 3000);
    }
  }

  /**
   * Where more steps of an inner path are done by the phone's copy than by the server, a course may
   * have been reset since. Loads such copies again, also those further in, and then shows them.
   */
  private async renewInner(pathID: string, depth = 0): Promise<void> {
    if (depth >= deepest) return;
    const byServer = await this.onPhone.stored(pathID);
    const byPhone = await this.storedPath(pathID);
    const outdated = (byPhone?.StepDetails ?? []).filter(
      (step, i) => isPath(step) && stagesDone(step) > stagesDone(byServer?.StepDetails?.[i]),
    );
    if (!outdated.length) return;
    const renewed = outdated.map(async ({ ModuleID }) => {
      const id = String(ModuleID);
      await this.onPhone.sycronizationLPDetails(id, { keepsClosed: true });
      await this.renewInner(id, depth + 1);
    });
    await Promise.allSettled(renewed); // without an answer, the older copy stays until the next load
    await this.showStored();
  }

  /** Loads a path, from the server or the phone. */
  async loadPath(pathID: string): Promise<LearningPathWithCoursesRow | undefined> {
    if (this.device.isPhone) {
      await this.onPhone.sycronizationLPDetails(pathID);
      return this.storedPath(pathID);
    }
    const reply = this.paths.getLPWithCourseDetails(this.visitor.domainID, pathID);
    return (await ask(reply))?.[0];
  }

  private async openBranch(key: string, pathID: string): Promise<void> {
    await this.loadBranch(key, pathID);
    this.opened.update((count) => count + 1);
  }

  /**
   * Loads the path and its opened inner paths. If some steps may lack only feedback, the service
   * counts them anew, and the path loads again: an older count doesn't tell whether that was given
   * meanwhile.
   */
  private async loadAll(pathID: string): Promise<LearningPathWithCoursesRow | undefined> {
    const branches = this.openBelow(pathID).map(([key, id]) => this.loadBranch(key, id));
    const [row] = await Promise.all([this.loadPath(pathID), ...branches]);
    if (untracked(this.isCountedAnew) || !row || !this.maySomeLackFeedback(row)) return row;
    const isCounted = await this.begin(pathID, true);
    const latest = isCounted ? await this.loadPath(pathID).catch(() => undefined) : undefined;
    this.isCountedAnew.set(latest !== undefined);
    return latest ?? row;
  }

  private maySomeLackFeedback(row: LearningPathWithCoursesRow): boolean {
    const steps = readLaunchSteps(row, '', this.rules, undefined, true);
    return steps.some(({ lacksFeedback }) => lacksFeedback);
  }

  private openBelow(pathID: string) {
    return [...untracked(this.open)].filter(([key]) => key.startsWith(`${pathID}/`));
  }

  private async loadBranch(key: string, pathID: string): Promise<void> {
    const isReady = () => untracked(this.branches).get(key)?.status === 'ready';
    if (!isReady()) {
      this.setBranch(key, { status: 'loading' });
      const row = this.device.isPhone ? await this.storedPath(pathID) : undefined;
      if (row) this.setBranch(key, { status: 'ready', row });
    }
    if (isReady() && this.device.isPhone && !this.device.isOnline()) return;
    try {
      const asked = this.loadPath(pathID);
      this.asked.set(key, asked);
      const row = await asked;
      if (asked === this.asked.get(key)) this.setBranch(key, { status: 'ready', row });
    } catch (error) {
      this.errors.logError(error, ...this.place);
      if (!isReady()) this.setBranch(key, { status: 'failed' });
    }
  }

  private setBranch(key: string, branch: Branch): void {
    this.branches.update((branches) => new Map(branches).set(key, branch));
  }
}
