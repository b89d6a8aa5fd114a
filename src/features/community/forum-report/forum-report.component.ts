/*
 * Collects the filters for a forum report and turns them into the one object `_iForum`. Ticked
 * modules arrive in `picked`, and the subject, dates and number of posts in `form`; as both are
 * signals, the computed object follows each change. The chosen authors and the post type are held
 * apart, in `userDetails` and `postTypeData`.
 */
import { Component, computed, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { type Ends, RangeField } from '#ui/day-field/range-field';
import { FormRow } from '#ui/form-row/form-row';
import { ModulePicker } from '#ui/module-picker/module-picker';
import { nothingPicked, type PickedModules } from '#ui/module-picker/picked-modules';
import { UserReportComponent } from '#ui/user-report/user-report.component';

const modules = ['elearn', 'assessment', 'training', 'learningpath'] as const;
/**
 * Also the empty start for the number of posts, which has the same two ends.
 */
const anyTime: Ends = { from: '', to: '' };
/**
 * The first day decides: without it the filter is an empty text and not an object with two ends.
 */
const chosenDays = (days: Ends) => (days.from ? days : '');

/** The filters for a report on posts in the forum: by subject, date and author. */
@Component({
  selector: 'app-forum-report',
  templateUrl: './forum-report.component.html',
  imports: [FormField, FormRow, ModulePicker, RangeField, TranslatePipe, UserReportComponent],
})
export class ForumReportComponent extends BaseComponent {
  protected readonly page = openPage('forumreport');
  protected readonly modules = modules;
  /**
   * The columns that the list of authors leaves out. Its filters are those of the report on
   * requested trainings.
   */
  protected readonly deleteColumn = [
    'Ref_User_ID',
    'FirstName',
    'LastName',
    'MiddleName',
    'Salutation',
    'userMasters',
    'trainingRequestReport',
  ];
  protected readonly postTypes = [
    { value: 'All', text: 'ALL' },
    { value: 'MainPost', text: 'FORUM_MAIN_POSTS' },
    { value: 'ReplyPost', text: 'FORUM_REPLIES' },
  ];

  protected readonly picked = signal<PickedModules>({});
  protected readonly userDetails = signal<ReportSearchObject | readonly []>([]);
  protected readonly form = form(
    signal({
      postPostedDate: anyTime,
      postUpdatePostedDate: anyTime,
      postSubject: '',
      numberOfposts: anyTime,
    }),
  );
  protected readonly postTypeData = form(signal(''));
  /** The chosen posts. Ticks are kept when other lists show. */
  protected readonly _iForum = computed(() => {
    const { numberOfposts, postPostedDate, postSubject, postUpdatePostedDate } =
      this.form().value();
    // If only 'elearn' has ticks, with the ids 4 and 9, it gives `selected: [4, 9]`, and the other
    // three fall back to `nothingPicked`. Each module thus has its key in the result, even before
    // anything is picked.
    const picks = modules.map((key) => {
      const { ids, isSelected } = this.picked()[key] ?? nothingPicked;
      return [key, { isSelected, selected: [...ids] }] as const;
    });
    // The modules become keys of their own beside the other filters. Unlike the dates, the number
    // of posts is passed on as two separate values, empty ones included.
    return {
      ...Object.fromEntries(picks),
      postPostedDate: chosenDays(postPostedDate),
      postUpdatePostedDate: chosenDays(postUpdatePostedDate),
      postSubject,
      numberOfpostsFrom: numberOfposts.from,
      numberOfpostsTo: numberOfposts.to,
    };
  });
}
