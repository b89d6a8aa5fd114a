/*
 * Users' results in one course are requested here, shown as a list and saved on demand. Submitting
 * the form turns the typed text into a course code, sends the request and stores the rows with
 * their filters in `result`. The list's rows and columns are computed from that signal, so it
 * alone decides what shows.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { AdminCourseSearchService } from '#data/course-admin/admin-course-search.service';
import { textOf } from '#data/reports/report-fields';
import type { ReportRow } from '#data/reports/report-filter-util';
import { listOf } from '#protocol/list-of';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { firstLook, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { columnsAsSent } from '#ui/report-grid/report-columns';
import { injectListExport } from '#ui/sheets/list-export';
import { CourseComplianceService } from './course-compliance.service';

/** The report that shows, with its filters, since the form clears these. */
interface Result {
  /**
   * The code that was sent, which differs from the typed text when that was a course's name.
   */
  readonly code: string;
  readonly isMandatory: boolean;
  readonly rows: readonly ReportRow[];
}

/** The report on users' results in a course that is mandatory for them. */
@Component({
  selector: 'app-coursecompliancereport-list',
  templateUrl: './course-compliance-report.component.html',
  imports: [AdminGrid, FormField, FormRoot, FormRow, TranslatePipe],
})
export class CourseComplianceReportComponent extends BaseComponent {
  private readonly complianceService = inject(CourseComplianceService);
  private readonly courseSearch = inject(AdminCourseSearchService);
  private readonly say = injectSay();
  private readonly saveList = injectListExport();

  protected readonly page = openPage('coursecompliancereport');
  /** The courses for the field with the code. One may also type another code. */
  protected readonly courses = this.page.load(
    'getElearnAdminSearchList',
    () => {
      const { domainID } = this.page.visitor;
      return this.courseSearch.getElearnAdminSearchList(domainID, '', '', '', '', '', 'ALL');
    },
    [],
  );
  /**
   * `submit` runs for a valid form; otherwise `showFirstFault` is called and no request is made.
   * The choice starts with `YES`, for mandatory courses.
   */
  protected readonly form = form(
    signal({ getModuleName: '', setMandatoryTypeData: 'YES' }),
    (field) => {
      needed(field.getModuleName, 'ENTER_COURSE_CODE');
    },
    { submission: { action: () => this.submit(), onInvalid: showFirstFault } },
  );

  /**
   * Undefined until a first report has arrived. A report without rows is still a result, with an
   * empty list.
   */
  protected readonly result = signal<Result | undefined>(undefined);
  protected readonly rows = rowsAtHand(computed(() => this.result()?.rows ?? []));
  protected readonly columns = computed(() => columnsAsSent(this.rows.value(), this.say));
  /** The state of the list. Another report keeps its page, if it has that many. */
  protected readonly look = signal(firstLook);

  private async submit(): Promise<void> {
    // Read before the request, since the field with the code is emptied once the reply is there.
    const { getModuleName, setMandatoryTypeData } = this.form().value();
    const code = this.codeOf(getModuleName.trim());
    const isMandatory = setMandatoryTypeData === 'YES';
    const { domainID } = this.page.visitor;
    await this.page.run('getCoursecompliancereport', async () => {
      const mandatory = isMandatory ? 'YES' : 'NO';
      const reply = this.complianceService.getCoursecompliancereport(domainID, code, mandatory);
      // The old result stays until the new reply is in. If the request fails by throwing, this
      // line and the reset are both skipped, so the typed text is kept for another try.
      this.result.set({ code, isMandatory, rows: listOf(await ask(reply)) });
      // Only this field is reset; the choice of mandatory or all courses stays for the next
      // report. The reset also marks the field as untouched, so the emptied field doesn't complain
      // at once.
      this.form.getModuleName().reset('');
    });
  }

  /** The code for a typed text, which may also be a course's full name. */
  private codeOf(entered: string): string {
    // Upper and lower case count as equal, for codes and for names.
    const isEntered = (text: unknown) => textOf(text).toLowerCase() === entered.toLowerCase();
    const courses = this.courses.value();
    // Codes go before names: a text that is a known code is returned as typed, even if another
    // course has it as its name.
    if (courses.some(({ Course_ID }) => isEntered(Course_ID))) return entered;
    const [course, ...others] = courses.filter(({ Course_Name }) => isEntered(Course_Name));
    // A name counts only if exactly one course has it. If two courses share the name, or none has
    // it, the typed text itself is sent as the code.
    return course?.Course_ID && !others.length ? course.Course_ID : entered;
  }

  protected async save(): Promise<void> {
    // Both are read before the run starts, so the saved columns belong to the saved rows.
    const [rows, columns] = [this.rows.value(), this.columns()];
    const write = () => this.saveList('COMPLIANCE_REPORT', rows, columns, 'UserCode');
    await this.page.run('saveList', write);
  }
}
