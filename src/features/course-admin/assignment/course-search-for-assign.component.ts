/*
 * Lets an administrator filter courses by topic, category, code and name, tick some of those found
 * and carry them to the spreadsheet page. Typing and ticking change only the form and the tick
 * sets. `searchCourse` copies both into `asked`, and that signal is what the loader of `found`
 * reads, so editing a filter sends nothing by itself. The form, the ticks and `asked` are held
 * through `kept`, so a return from the next page finds the same search, from which the courses can
 * be loaded again.
 */
import { Component, computed, type ElementRef, inject, viewChild } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { firstAnswer } from '#core/first-answer';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { AdminCourseSearchService } from '#data/course-admin/admin-course-search.service';
import type { FoundCourse } from '#protocol/course-admin/courses';
import { FormRow } from '#ui/form-row/form-row';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { Waiting } from '#ui/load-failed/waiting';
import { PickTree } from '#ui/pick-tree/pick-tree';
import { topicRows } from '#ui/pick-tree/topic-rows';
import { TickList } from '#ui/tick-list/tick-list';
import { ticksAfterSearch } from '#ui/topic-maintenance/topics';
import { injectWayTo } from '#ui/way-to';
import { courseColumns } from '../course-columns';

/**
 * Serves as the form's first value and as what `clear` resets it to.
 */
const nothing = { code: '', name: '' };
const noTicks: ReadonlySet<string> = new Set();

/** The filters of a search. Ids are joined by ",". */
interface Search {
  /**
   * No ticks give "", and the ids "1" and "2" give "1,2".
   */
  readonly topics: string;
  readonly categories: string;
  readonly code: string;
  readonly name: string;
}

/** The search for courses that are to be assigned to the users in a spreadsheet. */
@Component({
  selector: 'app-admin-searchcourse',
  templateUrl: './course-search-for-assign.component.html',
  styleUrl: './course-search-for-assign.component.css',
  imports: [FormField, FormRow, ListPage, PickTree, TickList, TranslatePipe, Waiting],
})
export class CourseSearchForAssignComponent extends BaseComponent {
  private readonly courseService = inject(AdminCourseSearchService);
  private readonly leadTo = injectWayTo();
  /**
   * Undefined while the view has no such list; `shownCategories` then yields an empty set.
   */
  private readonly categoryList = viewChild(TickList);
  /** The place where the found courses begin. */
  private readonly place = viewChild<ElementRef<HTMLElement>>('place');

  protected readonly page = openPage({
    module: 'LMSASSIGN',
    section: 'LMSASSIGN',
    action: 'Search Course Clicked',
    message: 'Search Course Clicked',
    result: 'CLICKEDSUCCESSFUL',
  });
  private readonly request = { domainID: this.page.visitor.domainID };
  protected readonly topics = load(
    ['searchcourse', 'searchcourse.component', 'getTopicList'],
    () => this.courseService.getCourseListTopic(this.request),
    [],
  );
  protected readonly topicRows = computed(() => topicRows(this.topics.value()));
  protected readonly categories = load(
    ['searchcourse', 'searchcourse.component', 'getTopicList'],
    () => this.courseService.getCourseListCategory(this.request),
    [],
  );
  /**
   * The ids become strings because the tick sets hold strings, and `Set.has` would never match the
   * number 2 with "2".
   */
  protected readonly categoryRows = computed(() =>
    this.categories.value().map(({ categoryID, name }) => ({ id: String(categoryID), text: name })),
  );

  // All this is kept while the courses are assigned on the next page.
  protected readonly form = form(kept('texts', nothing));
  protected readonly tickedTopics = kept('topics', noTicks);
  protected readonly tickedCategories = kept('categories', noTicks);
  /**
   * Stays undefined until the first search, and the loader then asks the service for nothing.
   */
  private readonly asked = kept<Search | undefined>('asked', undefined);
  private readonly onFirst = firstAnswer();

  /**
   * Depends on `asked` alone, not on the form or the ticks. All of the filters are strings, so the
   * compiler wouldn't notice if two arguments changed places: topics and categories come before
   * code and name. The fixed '' and 'ALL' go out as CompetencyName and CourseMandatory.
   */
  protected readonly found = this.page.load(
    'searchCourse',
    () => {
      const asked = this.asked();
      if (!asked) return undefined;
      const { categories, code, name, topics } = asked;
      const { domainID } = this.page.visitor;
      return this.courseService
        .getElearnAdminSearchList(domainID, topics, categories, code, name, '', 'ALL')
        .pipe(this.onFirst(asked, { next: () => this.show() }));
    },
    [],
  );
  protected readonly columns = computed(() => courseColumns(this.found.value()));
  protected readonly actions: ListActions<FoundCourse> = {
    offered: [{ flag: 'ASSIGN_BY_SHEET', act: (courses) => this.redirectToExelImport(courses) }],
    whenNone: 'PLEASESELECTCOURSEFORASSIGN',
    inTickOrder: true,
  };

  /** Searches for courses. Ticked categories that the list's own search hides don't count. */
  protected searchCourse(): void {
    // Filtering the shown categories by the ticks, not the reverse, gives the ids in the order of
    // the list. With "1" and "2" ticked and only "2" on show, "2" is sent.
    const ticked = this.tickedCategories();
    this.asked.set({
      ...this.form().value(),
      topics: [...this.tickedTopics()].join(),
      categories: [...this.shownCategories()].filter((id) => ticked.has(id)).join(),
    });
  }

  /** Clears the form and the ticks. The found courses stay. */
  protected clear(list: ListPage<FoundCourse>): void {
    // Only ticks on show are removed. With "1" and "2" ticked and "2" on show, "1" stays ticked
    // and counts again once the list shows it.
    const shown = this.shownCategories();
    this.form().reset(nothing);
    this.tickedTopics.set(noTicks);
    this.tickedCategories.update((ids) => new Set([...ids].filter((id) => !shown.has(id))));
    list.untick();
  }

  /**
   * Works from the rows of the whole topic tree, not from those a search leaves visible, and
   * replaces the ticks with the result.
   */
  protected leaveSearch(): void {
    this.tickedTopics.update((ids) => ticksAfterSearch(this.topicRows(), ids));
  }

  private redirectToExelImport(courses: readonly FoundCourse[]): Promise<unknown> {
    return this.page.run('redirectToExelImport', () => {
      // The route carries no ids, so they must be handed to the common service before navigating.
      const ids = courses.map(({ ref_Course_ID }) => ref_Course_ID).join();
      this._base._alertService.clear(); // an earlier message may still ask for a tick
      this._base._commonService.setAssignCourse(ids);
      return this._base._navigation.navigate(['assigncoursebyexcel']);
    });
  }

  private shownCategories(): ReadonlySet<string> {
    // `new Set(undefined)` is empty. Without the list, a search therefore sends no categories and
    // `clear` keeps their ticks.
    return new Set(
      this.categoryList()
        ?.shown()
        .map(({ id }) => id),
    );
  }

  private show(): void {
    this.page.log({
      module: 'COURSESEARCH',
      section: 'SEARCHCOURSE',
      action: 'SEARCHCOURSECLICK',
      message: 'SEARCHCOURSESUCCESS',
      result: 'COURSESEARCHALERT',
    });
    // Passed as a function, so the element is looked up when it is needed: at this moment the
    // answer may not be rendered yet.
    this.leadTo(() => this.place()?.nativeElement.nextElementSibling);
  }
}
