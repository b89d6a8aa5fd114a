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
import { SentProgress } from '#data/courses/sent-progress';
import { readStatus } from '#data/courses/status';
import { LearningLink } from '#data/learning-link';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { pathsAround } from '#data/learning-paths/paths-around';
import { type StepEnd, StepNews } from '#data/learning-paths/step-news';
import { WayHere } from '#data/way-here';
import type { KeptItem } from '#data/courses/on-phone/download-kinds';
import { PhoneOutbox } from '#data/courses/on-phone/phone-outbox';
import type { DeviceCourseRecord } from '#protocol/courses/paths';
import { numberOf } from '#protocol/number-of';
import type { DeviceStepRecord, PathNews } from '#protocol/learning-paths/paths';
import type { QuizFace } from '#ui/quiz/quiz-face';
import type { LaunchPage } from './launch-pages';
import { isClosed, isPath, kindOf, type LaunchStep } from './launch-rules';
import type { PathTree } from './path-tree';

const statusPlace: LogPlace = [
  'LearningpathWithCourseDetails',
  'LearningpathWithCourseDetailsComponent',
  'updateStatus',
];

type PlacedStep = Pick<LaunchStep, 'ModuleID' | 'parentLPID' | 'Ref_LearningPath_ID' | 'Step'>;

/** The step as a course, for the launcher. */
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

/** The step as phones store it. */
export function keptStep(step: DeviceStepRecord, { domainID, id: userID }: Visitor): KeptItem {
  const { ModuleID: id, Ref_LearningPath_ID: pathID } = step;
  return { kind: 'step', id, userID, domainID, pathID };
}

/** Starts the steps of a path, and reports their results to it. */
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
  private readonly sentProgress = inject(SentProgress);
  private readonly stepNews = inject(StepNews);
  private readonly wayHere = inject(WayHere);

  constructor(
    private readonly differences: LaunchPage,
    private readonly visitor: Visitor,
    private readonly pathID: Signal<string>,
    private readonly tree: PathTree,
    /** Called when the learner has come back, so that the steps load again. */
    private readonly returned: () => void,
  ) {}

  /** Starts a course. Its window must open directly in the click, or browsers block it. */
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
      this.owe(step);
      if (tellsLaunch) void this.updateStatus(holder, 'LastAccessedDate', 'ELEARNING', course.id);
      void reported.then((isReported) => (isReported ? this.followReport(step) : undefined));
      await ended;
      await this.finish(step);
    } catch (error) {
      // Nothing has opened, so there is nothing to report.
      void this.outbox.forgetPaths(this.endOf(step), this.visitor);
      const isKnown = error instanceof CourseWindowError;
      if (!isKnown) this.errors.logError(error, 'Learning Path', 'MasterDetails', 'launchCourse');
      await this.modalService.error(isKnown ? error.message : 'SOMETHING_WENT_WRONG');
    }
  }

  /** Starts an assessment, in the page's own quiz if it has one. */
  async launchAssessment(step: LaunchStep, quiz?: QuizFace, isBegun = false): Promise<void> {
    const holder = step.Ref_LearningPath_ID;
    this.namePath(step);
    void this.updateStatus(holder, 'LastAccessedDate', 'ASSESSMENT', step.ModuleID);
    if (quiz) {
      quiz.assessID = quiz.assessmentID = quiz.courseID = step.ModuleID;
      quiz.hadPassed = readStatus(step.ModuleStatus).progress === 'done';
      await quiz.loadAssessmentDataAndInitialize({ isBegun });
      if (quiz.isActive()) this.owe(step);
      if (isBegun && !quiz.isActive()) await this.tree.reload(); // it has ended in another tab
      return;
    }
    const place = this.learningLink.assessment(step.ModuleID, step.ModuleTopicID ?? 0, holder);
    await place.open(false);
  }

  /** Called when the server has the result of an assessment. */
  async finishAssessment(step: LaunchStep): Promise<void> {
    await this.tellAbove(step);
    await this.showEnded();
    await this.tellOthers(step);
  }

  /** Reports a status. A failure is logged, and doesn't stop what follows; then this gives false. */
  async updateStatus(
    pathID: string,
    action: PathNews['action'],
    moduleName: PathNews['moduleName'],
    moduleID: number | string,
    place = statusPlace,
  ): Promise<boolean> {
    const { domainID } = this.visitor;
    try {
      const news = this.paths.updateStatus(domainID, pathID, action, moduleName, moduleID);
      await firstValueFrom(news, { defaultValue: undefined });
      return true;
    } catch (error) {
      this.errors.logError(error, ...place);
      return false;
    }
  }

  /** Called when a course has ended, and its results are sent or waiting. */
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

  /** All paths with the step hear of its end, even if this page is closed by then. */
  private owe(step: LaunchStep): void {
    const tellLater = (end: StepEnd) => this.stepNews.owe(end, this.visitor, this.page);
    tellLater(this.endOf(step));
    void this.othersOf(step).then((ends) => ends.forEach(tellLater));
  }

  /** Reports the step to other paths that contain the same course or assessment. */
  private async tellOthers(step: LaunchStep): Promise<void> {
    for (const end of await this.othersOf(step)) {
      await this.outbox.tellPaths(end, this.visitor).catch(() => undefined); // it is sent later
    }
    if (this.page.destroyed) this.sentProgress.grow(); // the list of paths may show by now
  }

  private async othersOf(step: LaunchStep): Promise<readonly StepEnd[]> {
    const { ModuleID: id, Ref_LearningPath_ID: holder } = step;
    const kind = kindOf(step.Step) as StepEnd['kind'];
    const latest =
      kind === 'ASSESSMENT'
        ? this.assessments.find(String(id), String(step.ModuleTopicID))
        : this.courses.refreshCourse(numberOf(id));
    const record = await latest.catch(() => undefined); // lists will load it later
    const others = pathsAround(record).filter((pathID) => pathID !== holder);
    return others.map((pathID) => {
      return { kind, id, recounts: [{ pathID, moduleName: kind, moduleID: id }] };
    });
  }

  /**
   * Shows a result on the phone at once. If there is a network, it is then sent, and the paths
   * around the step are updated.
   */
  private async finishOnPhone(step: LaunchStep): Promise<void> {
    await this.tree.showStored();
    this.returned();
    if (!this.device.isOnline()) return;
    await this.phoneOutbox.send();
    if (this.differences.reportsClosedOnly) await this.tellAndShow(step);
    else await this.tree.reload();
    // Lists will load it later.
    await this.courses.refreshCourse(numberOf(step.ModuleID)).catch(() => undefined);
  }

  private async tellAndShow(step: LaunchStep): Promise<void> {
    const { pause, reportsClosedOnly } = this.differences;
    const wait = new Promise((resolve) => setTimeout(resolve, pause));
    if (reportsClosedOnly) await this.tellClosed(step);
    else await this.tellAbove(step);
    await wait;
    await this.showEnded();
  }

  /**
   * Shows the end of a step. Inner paths that hold it, too, count it only once the server has heard
   * of this page again; nobody waits for that.
   */
  private async showEnded(): Promise<void> {
    await this.tree.reload();
    const isLeft = this.tree.steps().some((one) => isPath(one) && !one.isStepCompleted);
    if (isLeft) void this.tree.catchUp();
  }

  /** Called when the server has the status of a course without SCORM: updates its paths. */
  private async followReport(step: LaunchStep): Promise<void> {
    const holder = step.Ref_LearningPath_ID;
    await this.tellAbove(step);
    await this.updateStatus(holder, 'LastAccessedDate', 'ELEARNING', step.ModuleID);
    await this.tree.reload();
    await this.courses.refreshCourse(numberOf(step.ModuleID)).catch(() => undefined);
  }

  /** Makes the path of a step count its progress again, and then each path around that. */
  private async tellAbove(step: PlacedStep): Promise<void> {
    const end = this.endOf(step);
    try {
      await this.outbox.tellPaths(end, this.visitor);
    } catch (error) {
      this.errors.logError(error, ...statusPlace);
      void this.outbox.whenPathsTold(end, this.visitor).then(() => {
        if (!this.page.destroyed) void this.showEnded();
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

  /** Phones report every completed package, since the end of one may have been missed. */
  private async tellClosed(step: LaunchStep): Promise<void> {
    const { ModuleID, parentLPID, Ref_LearningPath_ID } = step;
    const { isPhone } = this.device;
    const rules = { ...this.differences.rules, closes: isPhone ? 'reached' : 'word' } as const;
    try {
      const row = await this.tree.loadPath(Ref_LearningPath_ID);
      const steps = (row?.StepDetails ?? []).filter((one) =>
        isPhone ? isPackage(courseOf(one)) : String(one.ModuleID) === String(ModuleID),
      );
      const closed = steps.filter((one) => isClosed(one, rules));
      for (const one of closed) await this.tellAbove({ ...one, parentLPID, Ref_LearningPath_ID });
      if (!closed.some((one) => String(one.ModuleID) === String(ModuleID))) {
        void this.outbox.forgetPaths(this.endOf(step), this.visitor);
      }
    } catch (error) {
      this.errors.logError(error, 'Learning Path', 'MasterDetails', 'checkForCourseCompletion');
    }
  }

  /** Names the path in later requests, so that the server knows where the step belongs. */
  private namePath({ parentLPID, Ref_LearningPath_ID: holder }: LaunchStep): void {
    if (this.differences.namesPath !== 'onLaunch') return;
    this.wayHere.onPath(parentLPID === '0' ? holder : `${parentLPID},${holder}`);
  }
}
