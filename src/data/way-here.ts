import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { EncryptedStorage, type Stored } from '#core/encrypted-storage';
import { endsTurn } from '#core/leaving';
import { pageAddress } from '#core/page-address';
import { tell } from '#protocol/course-run/progress-places';
import type { CourseRecord } from '#protocol/courses/paths';
import { enAppSession } from '#protocol/session-keys';

type Id = string | number;

/** The pages that show a learning path, by their words. */
export type PathPage = 'details' | 'masterdetails' | 'withcoursedetails';

/** How somebody comes to a course, as far as its address doesn't tell. */
export interface CourseWay {
  /** False for a course that is only looked at, such as one of a search. */
  readonly isAssigned?: boolean;
  /** The learning path whose step it is. */
  readonly fromPath?: Id;
}

/** By which learning path somebody has come in this tab. */
interface PathWay {
  /** "" for none. */
  readonly path: string;
  /** The step that he has opened last; "" if he has only looked at the path. */
  readonly step: string;
  /** Whose way it is: somebody else may sign in here. */
  readonly user: Stored;
}

/** An assessment among the courses' ids, which have the same numbers. */
const stepOf = (assessmentID: Id) => `assessment ${assessmentID}`;

/**
 * What one page leaves for the next in plain keys of local storage; only this file writes them. All
 * tabs share them, so they count only for the course that they were left for. Which path led to a step
 * is also kept by each tab for itself, and only that counts.
 */
@Service()
export class WayHere {
  private readonly storage = inject(EncryptedStorage);
  /** The way to the page before: the next one goes on with it. */
  private last?: PathWay;

  constructor() {
    // The router writes a page's place in the history without the way: when the page opens, and again
    // when somebody is asked whether he wants to leave, and stays.
    inject(Router).events.subscribe((step) => {
      if (endsTurn(step)) this.keep(this.way);
    });
  }

  /**
   * The way to the present page. The browser's history keeps it with each page, for a reload and the way
   * back. An address that is opened afresh, as from a mail, has none: whoever starts a course there
   * joins no path that he only looked at before.
   */
  private get way(): PathWay {
    const { way = this.last } = (history.state ?? {}) as { readonly way?: PathWay };
    const user = this.storage.read(enAppSession.id);
    return way?.user === user ? way : { path: '', step: '', user };
  }

  private keep(way: PathWay): void {
    this.last = way;
    history.replaceState({ ...(history.state as object | null), way }, '');
  }

  /**
   * Called on the way to a module's first page: from there on the learner's own courses open, as no
   * path's steps.
   */
  begin(): void {
    this.showOwn();
    this.toPath(undefined);
  }

  /** Notes that the next course is the learner's own, not a single one of a search. */
  showOwn(): void {
    tell('AssingedCourse', 'true');
  }

  toCourse(courseID: Id, { fromPath, isAssigned = true }: CourseWay = {}): void {
    tell('AssingedCourse', String(isAssigned));
    if (isAssigned) localStorage.removeItem('unassingedCourse');
    else tell('unassingedCourse', String(courseID));
    this.toPath(fromPath, String(courseID));
  }

  /**
   * Called on the way from a list to one of its courses. Whether these are the learner's own stays
   * as noted.
   */
  toListed(courseID: Id): void {
    this.toPath(undefined, String(courseID));
  }

  toAssessment(assessmentID: Id, fromPath?: Id): void {
    this.toPath(fromPath, stepOf(assessmentID));
  }

  /**
   * Called on the way to a learning path or one of its steps. Only the course or assessment that is
   * named as `step` belongs to the path, not what a mail or another tab opens next. Without `step`, the
   * last one of the same path stays, since the learner may return to it.
   */
  toPath(pathID: Id | undefined, step?: string): void {
    const path = String(pathID ?? '');
    const before = this.way;
    const known = path === before.path ? before.step : '';
    const way = { ...before, path, step: step ?? known };
    if (path) tell('launchedFromLP', path);
    else localStorage.removeItem('launchedFromLP');
    tell('coursedetailsID', way.step);
    this.keep(way);
  }

  /** Every request says which path it is about; of a path within a path also the outer one. */
  onPath(pathIDs: string): void {
    tell('learningPathId', pathIDs);
  }

  /** Called on the way from a path's page of this name to another page, which leads back there. */
  fromPath(pathID: Id, page: string): void {
    this.toPath(pathID);
    tell('LPType', page);
  }

  /** The learning path that led to the present page in this tab; "" for none. */
  get path(): string {
    return this.way.path;
  }

  /** The learning path that any tab has opened last, and the kind of its page. */
  get lastPath(): { readonly id: string; readonly page: PathPage } {
    const page = localStorage.getItem('LPType') as PathPage | null;
    return { id: localStorage.getItem('launchedFromLP') ?? '', page: page ?? 'details' };
  }

  /** The learning path that led to the course; "" for none. */
  pathTo(courseID: Id): string {
    const { path, step } = this.way;
    return step === String(courseID) ? path : '';
  }

  /** The learning path that led to the assessment; "" for none. */
  pathToAssessment(assessmentID: Id): string {
    return this.pathTo(stepOf(assessmentID));
  }

  /**
   * The course that the address names; "" for none. It reads the address bar, since the router may still
   * tell the step before when a path's steps follow one another.
   */
  get shownCourse(): string {
    const [, parameter] = /\/details\/([^/]+)/.exec(pageAddress()) ?? [];
    return String((parameter && this.storage.idIn(decodeURIComponent(parameter))) || '');
  }

  /** The course that the address names, if the learner looks at it without having it. */
  get unassigned(): string | undefined {
    if (localStorage.getItem('AssingedCourse') !== 'false') return undefined;
    const known = localStorage.getItem('unassingedCourse') ?? '';
    return known && this.shownCourse === known ? known : undefined;
  }

  atTopic(topicID: Id): void {
    tell('currenttopicId', String(topicID));
  }

  /** Called before a topic's courses are loaded anew: remembers which topic it was. */
  keepTopic(): void {
    tell('currentToicId', localStorage.getItem('currenttopicId') ?? '');
  }

  /** The id of that topic, for pages whose address names none. */
  get lastTopic(): string {
    return localStorage.getItem('currentToicId') ?? '';
  }

  /** Called when a course's page opens. Who came by the address alone came by no path. */
  atCourse({ id, name }: Pick<CourseRecord, 'id' | 'name'>): void {
    this.toPath(this.pathTo(id) || undefined, String(id));
    tell('courseId', String(id));
    tell('courseName', this.storage.encrypt(name || ''));
  }
}
