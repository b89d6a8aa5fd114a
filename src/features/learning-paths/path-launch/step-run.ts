import { DestroyRef, inject, type Signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { GlobalErrorHandler } from '#core/global-error-handler';
import type { LogPlace } from '#core/load';
import { ModalService } from '#core/modal.service';
import { Device } from '#core/device/device';
import type { Visitor } from '#core/visitor';
import { AssessmentListStore } from '#data/assessments/assessment-list-store';
import { CourseListStore } from '#data/courses/course-list-store';
import { CourseLauncher } from '#data/courses/launch/course-launcher';
import { CourseWindowError } from '#data/courses/launch/course-window';
import { isPackage } from '#data/courses/launch/launch-plan';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { LearningLink } from '#data/learning-link';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { type StepEnd, StepNews } from '#data/learning-paths/step-news';
import { WayHere } from '#data/way-here';
import type { KeptItem } from '#data/courses/on-phone/download-kinds';
import { PhoneOutbox } from '#data/courses/on-phone/phone-outbox';
import type { DeviceCourseRecord } from '#protocol/courses/paths';
import { numberOf } from '#protocol/number-of';
import type { DeviceStepRecord, PathNews } from '#protocol/learning-paths/paths';
import type { QuizFace } from '#ui/quiz/quiz-face';
import type { LaunchPage } from './launch-pages';
import { isClosed, kindOf, type LaunchStep } from './launch-rules';
import type { PathTree } from './path-tree';

const statusPlace: LogPlace = [
  'LearningpathWithCourseDetails',
  'LearningpathWithCourseDetailsComponent',
  'updateStatus',
];

type PlacedStep = Pick<LaunchStep, 'ModuleID' | 'parentLPID' | 'Ref_LearningPath_ID' | 'Step'>;

/** The step as the launcher of courses knows it. */
export function courseOf(step: DeviceStepRecord): DeviceCourseRecord {
  return {
    id: numberOf(step.ModuleID),
    name: step.ModuleName,
    topicId: numberOf(step.ModuleTopicID),
    type: step.ModuleType,
    courseStatus: step.ModuleStatus,
    Score: step.ModuleScore,
    Course_Time: step.ModuleDuration,
    Course_Width: numberOf(step.ModuleLaunchWidth),
    Course_Height: numberOf(step.ModuleLaunchHeight),
    CourseOrientations: step.ModuleOrientations,
    launchURL: step.ModuleLaunchUrl,
    courseStartFile: step.ModuleStartFile,
    downloadURL: step.ModuleDownloadUrl,
    IsDownloaded: step.IsDownloadedOffline,
    newUpdatedPath: step.newUpdatedPath,
  };
}

/** The step as phones keep it. */
export function keptStep(step: DeviceStepRecord, { domainID, id: userID }: Visitor): KeptItem {
  const { ModuleID: id, Ref_LearningPath_ID: pathID } = step;
  return { kind: 'step', id, userID, domainID, pathID };
}

/** Launches the steps of a path, and lets the path know what became of them. */
export class StepRun {
  private readonly assessments = inject(AssessmentListStore);
  private readonly courses = inject(CourseListStore);
  private readonly device = inject(Device);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly launcher = inject(CourseLauncher);
  private readonly learningLink = inject(LearningLink);
  private readonly modalService = inject(ModalService);
  private readonly outbox = inject(ProgressOutbox);
  private readonly paths = inject(LearningPathService);
  private readonly page = inject(DestroyRef);
  private readonly phoneOutbox = inject(PhoneOutbox);
  private readonly stepNews = inject(StepNews);
  private readonly wayHere = inject(WayHere);

  constructor(
    private readonly differences: LaunchPage,
    private readonly visitor: Visitor,
    private readonly pathID: Signal<string>,
    private readonly tree: PathTree,
    /** The learner is back, and the steps show what he has done. */
    private readonly returned: () => void,
  ) {}

  /** Runs up to the opened window within the click, since browsers block it later. */
  async launchCourse(step: LaunchStep): Promise<void> {
    const { tellsLaunch, tellsWindow, words } = this.differences;
    const course = courseOf(step);
    const holder = step.Ref_LearningPath_ID;
    this.namePath(step);
    try {
      const { ended, isOnPhone, reported } = this.launcher.launch(course, {
        openedAt: new Date(),
        fromPath: '',
        asStep: {
          done: words.done,
          toldPath: tellsWindow ? holder : '',
          kept: { item: keptStep(step, this.visitor), words },
        },
      });
      if (isOnPhone) {
        void reported.then(() => this.tree.showStored());
        await ended;
        await this.finishOnPhone(step);
        return;
      }
      this.stepNews.owe(this.endOf(step), this.visitor, this.page);
      if (tellsLaunch) void this.updateStatus(holder, 'LastAccessedDate', 'ELEARNING', course.id);
      void reported.then((isReported) => (isReported ? this.followReport(step) : undefined));
      await ended;
      await this.finish(step);
    } catch (error) {
      void this.outbox.forgetPaths(this.endOf(step), this.visitor); // nothing has opened
      const isKnown = error instanceof CourseWindowError;
      if (!isKnown) this.errors.logError(error, 'Learning Path', 'MasterDetails', 'launchCourse');
      await this.modalService.error(isKnown ? error.message : 'SOMETHING_WENT_WRONG');
    }
  }

  /** The one place that assessments of a path open from: in the page's quiz, if it has one. */
  async launchAssessment(step: LaunchStep, quiz?: QuizFace, isBegun = false): Promise<void> {
    const holder = step.Ref_LearningPath_ID;
    this.namePath(step);
    void this.updateStatus(holder, 'LastAccessedDate', 'ASSESSMENT', step.ModuleID);
    if (quiz) {
      quiz.assessID = quiz.assessmentID = quiz.courseID = step.ModuleID;
      await quiz.loadAssessmentDataAndInitialize({ isBegun });
      if (quiz.isActive()) this.stepNews.owe(this.endOf(step), this.visitor, this.page);
      if (isBegun && !quiz.isActive()) await this.tree.reload(); // it has ended in another tab
      return;
    }
    const place = this.learningLink.assessment(step.ModuleID, step.ModuleTopicID ?? 0, holder);
    await place.open(false);
  }

  /** The server has the result of an assessment. */
  async finishAssessment(step: LaunchStep): Promise<void> {
    await this.tellAbove(step);
    await this.tree.reload();
    await this.tellOthers(step);
  }

  /** A failure is logged, and holds up nobody. */
  async updateStatus(
    pathID: string,
    action: PathNews['action'],
    moduleName: PathNews['moduleName'],
    moduleID: number | string,
    place = statusPlace,
  ): Promise<void> {
    const { domainID } = this.visitor;
    try {
      const news = this.paths.updateStatus(domainID, pathID, action, moduleName, moduleID);
      await firstValueFrom(news, { defaultValue: undefined });
    } catch (error) {
      this.errors.logError(error, ...place);
    }
  }

  /** What the course has left is sent by now, or waits. */
  private async finish(step: LaunchStep): Promise<void> {
    const courseID = numberOf(step.ModuleID);
    await this.tellAndShow(step);
    this.returned();
    if (this.outbox.isWaiting(courseID)) {
      void this.outbox.whenSaved(courseID).then(async () => {
        await this.tellAndShow(step);
        await this.tellOthers(step);
      });
    } else {
      await this.tellOthers(step);
    }
  }

  /** Other paths may hold the course or assessment, too. */
  private async tellOthers(step: LaunchStep): Promise<void> {
    const { ModuleID: id, Ref_LearningPath_ID: holder } = step;
    const kind = kindOf(step.Step) as StepEnd['kind'];
    const latest =
      kind === 'ASSESSMENT'
        ? this.assessments.find(String(id), String(step.ModuleTopicID))
        : this.courses.refreshCourse(numberOf(id));
    const record = await latest.catch(() => undefined); // lists ask anew later
    const all = (record?.LearningPathIDs ?? '').replace(/\s/g, '').split(',');
    for (const pathID of new Set(all.filter((one) => one && one !== holder))) {
      const end = { kind, id, recounts: [{ pathID, moduleName: kind, moduleID: id }] };
      await this.outbox.tellPaths(end, this.visitor).catch(() => undefined); // it follows later
    }
  }

  /** The result shows at once; with a network the server hears of it, and the paths around after it. */
  private async finishOnPhone(step: LaunchStep): Promise<void> {
    await this.tree.showStored();
    this.returned();
    if (!this.device.isOnline()) return;
    await this.phoneOutbox.send();
    if (this.differences.reportsClosedOnly) await this.tellAndShow(step);
    else await this.tree.reload();
    await this.courses.refreshCourse(numberOf(step.ModuleID)).catch(() => undefined); // lists ask anew later
  }

  private async tellAndShow(step: LaunchStep): Promise<void> {
    const { pause, reportsClosedOnly } = this.differences;
    const wait = new Promise((resolve) => setTimeout(resolve, pause));
    if (reportsClosedOnly) await this.tellClosed(step);
    else await this.tellAbove(step);
    await wait;
    await this.tree.reload();
  }

  /** The status of a course without a run-time has arrived; its paths follow. */
  private async followReport(step: LaunchStep): Promise<void> {
    const holder = step.Ref_LearningPath_ID;
    await this.tellAbove(step);
    await this.updateStatus(holder, 'LastAccessedDate', 'ELEARNING', step.ModuleID);
    await this.tree.reload();
    await this.courses.refreshCourse(numberOf(step.ModuleID)).catch(() => undefined);
  }

  /** The path that holds the step counts its share anew, and then each path around it. */
  private async tellAbove(step: PlacedStep): Promise<void> {
    const end = this.endOf(step);
    try {
      await this.outbox.tellPaths(end, this.visitor);
    } catch (error) {
      this.errors.logError(error, ...statusPlace);
      void this.outbox.whenPathsTold(end, this.visitor).then(() => {
        if (!this.page.destroyed) void this.tree.reload();
      });
    }
  }

  private endOf({ ModuleID: id, parentLPID, Ref_LearningPath_ID: holder, Step }: PlacedStep) {
    const kind = kindOf(Step) as StepEnd['kind'];
    const outer = [...new Set([parentLPID, this.pathID()])].filter(
      (path) => path !== '0' && path !== holder,
    );
    const above = outer.map((pathID, i) => {
      return { pathID, moduleName: 'LEARNINGPATH', moduleID: outer[i - 1] ?? holder } as const;
    });
    return { kind, id, recounts: [{ pathID: holder, moduleName: kind, moduleID: id }, ...above] };
  }

  /** Phones report every package that is done by now, since one may have ended unnoticed. */
  private async tellClosed(step: LaunchStep): Promise<void> {
    const { ModuleID } = step;
    const inPath = { parentLPID: '0', Ref_LearningPath_ID: this.pathID() };
    const { isPhone } = this.device;
    const rules = { ...this.differences.rules, closes: isPhone ? 'reached' : 'word' } as const;
    try {
      const row = await this.tree.loadPath(this.pathID());
      const steps = (row?.StepDetails ?? []).filter((one) =>
        isPhone ? isPackage(courseOf(one)) : String(one.ModuleID) === String(ModuleID),
      );
      const closed = steps.filter((one) => isClosed(one, rules));
      for (const one of closed) await this.tellAbove({ ...one, ...inPath });
      if (!closed.some((one) => String(one.ModuleID) === String(ModuleID))) {
        void this.outbox.forgetPaths(this.endOf(step), this.visitor);
      }
    } catch (error) {
      this.errors.logError(error, 'Learning Path', 'MasterDetails', 'checkForCourseCompletion');
    }
  }

  /** Requests tell the server which path they are about. */
  private namePath({ parentLPID, Ref_LearningPath_ID: holder }: LaunchStep): void {
    if (this.differences.namesPath !== 'onLaunch') return;
    this.wayHere.onPath(parentLPID === '0' ? holder : `${parentLPID},${holder}`);
  }
}
