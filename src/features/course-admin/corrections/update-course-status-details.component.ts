import {
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { load, type LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { renewShown, whenBack } from '#core/when-back';
import type { FoundLearner, LearnerCourseRow } from '#protocol/course-admin/corrections';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { type GridColumn, lastingRows } from '#ui/admin-grid/grid-rows';
import { otherColumns } from '#ui/admin-grid/other-columns';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { injectLatestRow, reloadRows } from '#ui/lists/latest-row';
import { injectWayTo } from '#ui/way-to';
import { CorrectionDialog } from './correction-dialog';
import { UpdateCourseStatusDetailsService } from './update-course-status-details.service';

const module = 'updatecoursestatusdetails';
const place = (operation: string): LogPlace => [module, 'index.component', operation];

/** The page that corrects a learner's record of a course. */
@Component({
  selector: 'app-updatecoursestatusdetails',
  templateUrl: './update-course-status-details.component.html',
  styles: `
    @layer page {
      h2 {
        margin-block: var(--s3) var(--s1);
        scroll-margin-top: 80px; /* the header covers the page's top */
      }
    }
  `,
  imports: [AdminGrid, CorrectionDialog, FormField, FormRoot, FormRow, TranslatePipe],
})
export class UpdateCourseStatusDetailsComponent extends BaseComponent {
  private readonly injector = inject(Injector);
  private readonly latestRow = injectLatestRow();
  private readonly leadTo = injectWayTo();
  private readonly say = injectSay();
  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');
  private readonly service = inject(UpdateCourseStatusDetailsService);

  protected readonly page = openPage(module, { component: 'index.component' });
  protected readonly form = form(
    signal({ user: '' }),
    (path) => {
      needed(path.user, 'ENTER_USER');
    },
    { submission: { action: () => this.find(), onInvalid: showFirstFault } },
  );

  /** The searched user. An object, so that the same text searches again. */
  private readonly asked = signal<{ readonly user: string } | undefined>(undefined);
  protected readonly user = signal<FoundLearner | undefined>(undefined);
  protected readonly course = signal<LearnerCourseRow | undefined>(undefined);
  /** The course that was pressed last, until somebody else is chosen. */
  private readonly pressed = signal<LearnerCourseRow | undefined>(undefined);

  protected readonly users = load(
    place('getUserDetailsList()'),
    () => {
      const asked = this.asked();
      return asked && this.service.getUserDetails(this.page.visitor.domainID, asked.user);
    },
    [],
  );
  protected readonly courses = lastingRows(
    load(
      place('redirectToUserCourse()'),
      () => {
        const user = this.user();
        return user && this.service.getCourseManagement(this.page.visitor.domainID, user.User_Code);
      },
      [],
    ),
  );
  protected readonly userColumns = computed((): GridColumn<FoundLearner>[] => [
    { field: 'User_Code', title: 'USER_CODE', opens: true },
    ...otherColumns(this.users.value(), 'User_Code'),
  ]);
  protected readonly courseColumns = computed((): GridColumn<LearnerCourseRow>[] => [
    { field: 'CourseName', title: 'COURSE', opens: this.page.can('edit') },
    ...otherColumns(this.courses.value(), 'CourseName'),
  ]);

  constructor() {
    super();
    // Learners go on meanwhile, and what is written here replaces what they have reached.
    whenBack(() => renewShown(this.courses));
    const title = this.say(module);
    this.page.log({
      module: title,
      section: title,
      action: title,
      message: 'Create Admin View Clicked',
      result: 'CLICKEDSUCCESSFUL',
      status: 'SUCCESS',
      isPlain: true, // the last two parameters stand in the log as they are
    });
  }

  private find(): Promise<void> {
    this.redirectToUserCourse(undefined);
    this.asked.set({ user: this.form.user().value().trim() });
    return Promise.resolve();
  }

  protected redirectToUserCourse(user: FoundLearner | undefined): void {
    this.pressed.set(undefined);
    this.course.set(undefined);
    this.user.set(user);
    this.leadTo(() => this.heading()?.nativeElement);
  }

  /** Opens a course with what is on record now: colleagues correct it too. */
  protected async open(course: LearnerCourseRow): Promise<void> {
    this.pressed.set(course);
    // A press meanwhile only changes `pressed`, since `run` refuses a second action.
    const rows = await this.page.run('open', () => reloadRows(this.courses, this.injector));
    const last = this.pressed();
    if (!rows || !last) return;
    this.course.set(await this.latestRow(last, this.page, this.courses, 'Ref_CourseID'));
  }

  /**
   * Closes the dialog, and loads the list again later, since the server shows a change with a
   * delay.
   */
  protected finish(): void {
    this.course.set(undefined);
    this.page.after(1000, () => this.courses.reload());
  }
}
