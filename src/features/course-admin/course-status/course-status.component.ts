/*
 * Reads the search criteria from the address, loads the courses that match and lets the user
 * activate, deactivate or delete the ticked ones. An action goes through change to the service,
 * and its reply travels on together with the action, so that linesOf knows how to read it. linesOf
 * then gives the messages and takes the ticks off the rows that are done with. If the address
 * holds no readable criteria, no search is made.
 */
import { Component, computed, inject, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { AdminCourseSearchService } from '#data/course-admin/admin-course-search.service';
import type { CourseSearchCriteria, FoundCourse } from '#protocol/course-admin/courses';
import { EmptyState } from '#ui/empty-state/empty-state';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { PageLink } from '#ui/page-link';
import { courseColumns } from '../course-columns';
import {
  CourseStatusAndDeleteService,
  type DeletionReply,
  type StatusReply,
} from './course-status-and-delete.service';
import { criteriaIn } from './search-criteria';
import { type CourseAction, deletionReplies, statusLogs } from './status-replies';

/**
 * The two kinds of reply have different fields and don't name their action, so send pairs them
 * here for linesOf. The reply can be null, which its readers must allow for.
 */
interface Told {
  readonly action: CourseAction;
  readonly reply: readonly (DeletionReply & StatusReply)[] | null;
}

/** The list of found courses, with actions to activate, change and delete them. */
@Component({
  selector: 'app-admin-elearnmodule',
  templateUrl: './course-status.component.html',
  styles: `
    @layer page {
      p {
        margin-bottom: var(--s2);
      }
    }
  `,
  imports: [EmptyState, ListPage, PageLink, TranslatePipe],
})
export class CourseStatusComponent extends BaseComponent {
  private readonly courseService = inject(AdminCourseSearchService);
  private readonly statusService = inject(CourseStatusAndDeleteService);
  private readonly list = viewChild<ListPage<FoundCourse>>(ListPage);

  protected readonly page = openPage('modifycoursestatus');
  /**
   * Stands above courses because fields are initialised in order and the loader there reads the
   * criteria.
   */
  protected readonly criteria = this.readCriteria(
    inject(ActivatedRoute).snapshot.paramMap.get('courseListData') ?? '',
  );
  protected readonly courses = this.page.load(
    'bindData',
    () => this.criteria && this.courseService.searchCourses(this.criteria),
    [],
  );
  protected readonly search = this._base._navigation.addressOf(['searchcourse']);
  protected readonly newCourse = ['addmodifycourse'];

  protected readonly columns = computed(() =>
    courseColumns(this.courses.value(), (course) => this.editor(course)),
  );
  protected readonly actions: ListActions<FoundCourse, CourseAction> = {
    name: 'modifyCourseStatus',
    offered: [
      { flag: 'ACTIVATE' },
      { flag: 'DEACTIVATE' },
      { flag: 'DELETE', right: 'delete', question: 'DELETE_COURSES' },
    ],
    inTickOrder: true,
    // Codes alone tell nobody what a question is about.
    nameOf: ({ Course_ID, Course_Name = '' }) => `${Course_ID} ${Course_Name}`.trim(),
    // Nothing is sent until the list subscribes to this observable.
    send: (courses, action) =>
      this.change(courses, action).pipe(map((reply): Told => ({ action, reply }))),
    // Receives what send emitted, hence the cast. Since keepsTicks is set, linesOf has to untick
    // the rows itself.
    lines: (told, courses) => this.linesOf(told as Told, courses),
    keepsTicks: true,
  };

  private readCriteria(parameter: string): CourseSearchCriteria | undefined {
    // Catches text that can't be decrypted. Text that decrypts but isn't a JSON record already
    // gives undefined in criteriaIn, so both cases end the same way.
    try {
      return criteriaIn(this._base._encryptedStorage.decrypt(parameter));
    } catch {
      return undefined;
    }
  }

  /**
   * The path for a new course with the id of an existing one added, in the form that addressId
   * gives it.
   */
  private editor({ ref_Course_ID }: FoundCourse): readonly string[] {
    return ['addmodifycourse', this._base._encryptedStorage.addressId(ref_Course_ID)];
  }

  private change(courses: readonly FoundCourse[], action: CourseAction): Observable<Told['reply']> {
    const { domainID } = this.page.visitor;
    // Without an argument, join puts commas between the ids, as the service expects: 106 and 111
    // become '106,111'.
    const ids = courses.map(({ ref_Course_ID }) => ref_Course_ID).join();
    // The visitor's domain is passed twice, as the domain of the courses and as the one with
    // access.
    return action === 'DELETE'
      ? this.statusService.deleteCourse(ids, domainID, domainID)
      : this.statusService.modifyCourseStatus(ids, domainID, domainID, action === 'ACTIVATE');
  }

  private linesOf({ action, reply }: Told, courses: readonly FoundCourse[]) {
    if (action === 'DELETE') {
      const [deletion] = reply ?? [];
      // A missing reply or field becomes '', which counts as an error. The operator must be ?? and
      // not ||, because the number 0 means a refusal and has to arrive as '0'.
      const said = { CourseDelete: String(deletion?.CourseDelete ?? '') };
      // A refused deletion keeps its ticks, so the user can see which courses it was about.
      if (this.page.tell(said, deletionReplies)) this.list()?.untickRows(courses);
      return [];
    }
    this.page.log(statusLogs[action]);
    const messages = reply?.[0]?.CourseStatus ?? '';
    if (messages) this.list()?.untickRows(courses); // else the next action would be done to them too
    // One line for each message. Splitting '' gives [''], which the filter removes, so an empty
    // reply yields no lines.
    return messages
      .split(',')
      .filter(Boolean)
      .map((text) => ({ text }));
  }
}
