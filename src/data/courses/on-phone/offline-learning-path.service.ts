import { inject, Service } from '@angular/core';
import { BaseService } from '#core/base.service';
import { Device } from '#core/device/device';
import { LocalBackendService } from '#core/local-backend.service';
import { readVisitor } from '#core/visitor';
import { numberOf } from '#protocol/number-of';
import type {
  DeviceStepRecord,
  LearningPathStepRecord,
  LearningPathWithCoursesRow,
  LPWithCourseDetailsEntry,
} from '#protocol/learning-paths/paths';
import { LearningPathService } from '../../learning-paths/learning-path.service';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { readStatus } from '../status';
import { stamp } from './device-course-list';
import { downloadKinds, same } from './download-kinds';
import { LearnerRequests } from './learner-requests';
import { among, mergeRows } from './merge-rows';
import { OfflineElearnSharedDataService } from './offline-elearn-shared-data.service';

type Entries = readonly LPWithCourseDetailsEntry[];
type Id = string | number;

/** What the learner did without a network is newer than what the server says. */
const progress = [
  'ModuleStatus',
  'ModuleScore',
  'assessmentAttempts',
  'assessmentStatus',
  'lastAccessedDate',
  'LastAccessedDate',
  'LastAccessedOn',
  'TotalAccessTime',
  'Total_AccessTime',
] as const satisfies readonly (keyof DeviceStepRecord)[];

/** The phone's copy of learning paths whose steps open on their own page. */
@Service()
export class OfflineLearningPathService extends BaseService {
  private readonly backend = inject(LocalBackendService);
  private readonly device = inject(Device);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly offline = inject(OfflineElearnSharedDataService);
  private readonly paths = inject(LearningPathService);
  private readonly requests = inject(LearnerRequests);
  private readonly table = this.backend.table<Entries>('LPWithCourseDetails.json');

  /** The path as the phone has it; nothing when it doesn't. */
  async stored(pathID: Id): Promise<LPWithCourseDetailsEntry | undefined> {
    const entries = (await this.table.read().catch(() => null)) ?? [];
    const entry = entries.find(this.isOwn(pathID));
    if (!entry || entry.Active === '0') return undefined;
    return { ...entry, StepDetails: entry.StepDetails?.filter(({ Active }) => Active !== '0') };
  }

  /**
   * Loads the path, and keeps progress that the server lacks. If the server sends none, the path is
   * closed: the phone hides its copy, and this gives undefined, unless `keepsClosed`.
   */
  async sycronizationLPDetails(
    pathID: Id,
    { keepsClosed = false } = {},
  ): Promise<LPWithCourseDetailsEntry | undefined> {
    if (!this.device.isOnline()) throw new Error('The phone doesn’t have this path');
    const { domainID, id } = this.visitor;
    const askedAt = performance.now();
    const path = this.paths.getLPWithCourseDetails(domainID, pathID);
    const [row] = (await this.requests.ask(path)) ?? [];
    const waiting = await this.offline.unknownCourses(askedAt);
    this.requests.check(id);
    if (!row && keepsClosed) return this.stored(pathID);
    const isIt = this.isOwn(pathID);
    await this.table.change([], (entries) => {
      const before = entries.find(isIt);
      if (!row) return entries.map((one) => (isIt(one) ? { ...one, Active: '0' } : one));
      const entry = this.merge(before, row, waiting);
      return before ? entries.map((one) => (isIt(one) ? entry : one)) : [...entries, entry];
    });
    if (row) void this.offline.getScormData().catch(() => undefined); // the next load asks again
    return this.stored(pathID);
  }

  private merge(
    before: LPWithCourseDetailsEntry | undefined,
    row: LearningPathWithCoursesRow,
    waiting: ReadonlySet<number>,
  ): LPWithCourseDetailsEntry {
    const { student_name, ...owner } = stamp(this.visitor);
    const Ref_LearningPath_ID = row.Ref_LearningPath_ID;
    const known = before?.StepDetails ?? [];
    const news = (row.StepDetails ?? []).map((step): DeviceStepRecord => ({
      ...step,
      ...owner,
      Ref_LearningPath_ID,
      student_name,
      countedStatus: step.ModuleStatus ?? '',
    }));
    const merged = Map.groupBy(
      mergeRows<DeviceStepRecord>(known, news, {
        keyOf,
        fresh: {
          newUpdatedPath: '',
          IsDownloaded: '0',
          ScormItemId: '',
          IsSyn: '1',
          IsDownloadedOffline: '0',
        },
        newer: ({ countedStatus = '', IsSyn, ModuleID }) => [
          ...(IsSyn === '0' || waiting.has(numberOf(ModuleID)) ? progress : []),
          // The path's progress may still count a course that was reset.
          ...(readStatus(countedStatus).progress === 'done' ? (['countedStatus'] as const) : []),
        ],
        gone: (step) => ({ ...step, Active: '0' }),
      }),
      keyOf,
    );
    // In the server's order; what it has taken out waits at the end until all of it is sent.
    const told = news.flatMap((step) => merged.get(keyOf(step))?.shift() ?? []);
    const StepDetails = [...told, ...[...merged.values()].flat()];
    return { ...before, ...row, ...owner, IsSyn: waits(StepDetails) ? '0' : '1', StepDetails };
  }

  /** Sends the steps that were finished without a network; their paths hear of it after that. */
  async synDataforSinglefile(): Promise<void> {
    const waiting = (await this.ownSteps()).filter(({ IsSyn }) => IsSyn === '0');
    await this.send(waiting, (step) => this.sendStep(step), {
      IsSyn: '1',
      updatedPersentage: true,
    });
  }

  /** Lets paths count what was done on the phone, once the server has it. */
  async tellPaths(): Promise<void> {
    const steps = await this.ownSteps();
    const unsent = await this.offline.unsentRuns(); // last: a run may end meanwhile
    const waiting = steps.filter(
      ({ IsSyn, ModuleID, updatedPersentage }) =>
        updatedPersentage && IsSyn !== '0' && !unsent.has(numberOf(ModuleID)),
    );
    await this.send(waiting, (step) => this.tellPath(step), { updatedPersentage: false });
  }

  private async ownSteps(): Promise<readonly DeviceStepRecord[]> {
    const entries = (await this.table.read().catch(() => null)) ?? [];
    const steps = entries.flatMap(({ StepDetails = [] }) => StepDetails);
    return steps.filter(({ Ref_UserId }) => same(Ref_UserId, this.visitor.id));
  }

  /** Posts for each of these steps, and marks those that were taken. */
  private async send(
    waiting: readonly DeviceStepRecord[],
    post: (step: DeviceStepRecord) => Promise<void>,
    sent: Partial<DeviceStepRecord>,
  ): Promise<void> {
    if (!waiting.length) return;
    const replies = await Promise.allSettled(waiting.map(post));
    const taken = waiting.filter((_, i) => replies[i]?.status === 'fulfilled');
    const isTaken = among(taken);
    this.offline.noteSent(taken.map(({ ModuleID }) => ModuleID));
    await this.table.change(
      [],
      (now) =>
        downloadKinds.step.change(now as never, (step) =>
          isTaken(step as never) ? { ...step, ...sent } : step,
        ) as Entries,
    );
    if (taken.length < waiting.length) throw new Error('fail');
  }

  private async sendStep(step: DeviceStepRecord): Promise<void> {
    const status = {
      DomainID: step.Ref_Domain_ID ?? this.visitor.domainID,
      CourseID: step.ModuleID,
      Course_Status: step.ModuleStatus ?? '',
      LastAccessedDate: step.lastAccessedDate ?? '',
      TotalAccessTime: step.TotalAccessTime ?? '',
    };
    await this.requests.tell(step.Ref_UserId, this.elearn.setStatus(status));
  }

  /** The path that holds the step, and then those around it, since each counts the one within. */
  private async tellPath({
    ModuleID,
    Ref_Domain_ID: domainID = this.visitor.domainID,
    Ref_LearningPath_ID: pathID = 0,
    Ref_UserId: userID,
  }: DeviceStepRecord): Promise<void> {
    const tell = (...news: Parameters<LearningPathService['updateStatus']>) =>
      this.requests.tell(userID, this.paths.updateStatus(...news));
    await tell(domainID, pathID, 'Percentage', 'ELEARNING', ModuleID);
    await tell(domainID, pathID, 'LastAccessedDate', 'ELEARNING', ModuleID);
    for (const [outer, inner] of await this.pathsAround(pathID)) {
      await tell(domainID, outer, 'Percentage', 'LEARNINGPATH', inner);
    }
  }

  /** The paths around this one, each with the path inside it, the innermost first. */
  private async pathsAround(pathID: Id): Promise<readonly (readonly [outer: Id, inner: Id])[]> {
    const entries = ((await this.table.read().catch(() => null)) ?? []).filter(
      (entry) => entry.Active !== '0' && this.isOwn(entry.Ref_LearningPath_ID)(entry),
    );
    const around = new Map<string, readonly [Id, Id]>();
    let level: readonly Id[] = [pathID];
    // No path lies deeper than there are paths, even if one should hold itself.
    for (let depth = 1; level.length && depth < entries.length; depth++) {
      const next = level.flatMap((inner) =>
        entries
          .filter(({ StepDetails = [] }) => StepDetails.some((step) => isPath(step, inner)))
          .map(({ Ref_LearningPath_ID: outer }) => [outer, inner] as const),
      );
      for (const pair of next) {
        around.delete(pair.join(' ')); // it has to follow what lies deeper
        around.set(pair.join(' '), pair);
      }
      level = [...new Set(next.map(([outer]) => outer))];
    }
    return [...around.values()];
  }

  private isOwn(pathID: Id): (entry: LPWithCourseDetailsEntry) => boolean {
    const { domainID, id } = this.visitor;
    return ({ Ref_Domain_ID, Ref_LearningPath_ID, Ref_UserId }) =>
      same(Ref_LearningPath_ID, pathID) && same(Ref_UserId, id) && same(Ref_Domain_ID, domainID);
  }

  private get visitor() {
    return readVisitor(this._baseServiceHelper._appSessionObject);
  }
}

/** Courses and assessments may have the same numbers. */
function keyOf({ ModuleID, Step }: LearningPathStepRecord): string {
  return `${Step.trim().toUpperCase()} ${ModuleID}`;
}

/** Whether the step is this path. */
function isPath({ Active, ModuleID, Step }: DeviceStepRecord, pathID: Id): boolean {
  return Active !== '0' && /^\s*learningpath\s*$/i.test(Step) && same(ModuleID, pathID);
}

function waits(steps: readonly DeviceStepRecord[]): boolean {
  return steps.some(({ IsSyn }) => IsSyn === '0');
}
