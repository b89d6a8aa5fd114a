/*
 * Imports the attendance of one training in three steps: read the sheet, check its users, upload
 * the marks. The reading step keeps its records in a field, from which the later steps take them
 * when they run. The batch is settled once, when the component is created, and all steps, the
 * template and the heading depend on it. Without a batch the page gets a message about what is
 * missing instead.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openDownload } from '#core/open-external';
import { openPage } from '#core/open-page';
import type { AttendanceRow } from '#protocol/classroom/paths';
import { enAppSession } from '#protocol/session-keys';
import type { MessageLine } from '#ui/message-lines/message-lines';
import { PageLink } from '#ui/page-link';
import {
  type ImportStep,
  injectUserCheck,
  loggedCheck,
  readingStep,
  refused,
  type StepResult,
} from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { attendanceIn, type SheetAttendance } from './attendance-sheet';
import { AttendanceUploadService } from './attendance-upload.service';

const uploading = { module: 'TMSATTEND', section: 'TMSATTEND' };
const place = (operation: string) =>
  ['AttendanceUploadModule', 'AttendanceUploadComponent', operation] as const;

/** The page that imports the attendance of a training from its own spreadsheet. */
@Component({
  selector: 'app-admin-tms-attendanceupload',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'UPLOAD_ATTENDANCE' | translate }}</h1>
        @if (batch) {
          <p>{{ 'ATTENDANCE_OF' | translate: { name: batch.name } }}</p>
        }
      </div>
      <a [appLink]="back">{{ 'BACK_TO_SEARCH' | translate }}</a>
    </div>
    <app-sheet-import
      [makesTemplate]="!!batch"
      [missing]="batch ? '' : 'PLEASESELECTTRAINNGBATCH'"
      [page]="page"
      [steps]="steps"
      [(lines)]="lines"
      (templateAsked)="getExcelTemplate()"
    />
  `,
  imports: [PageLink, SheetImport, TranslatePipe],
})
export class AttendanceUploadComponent extends BaseComponent {
  private readonly service = inject(AttendanceUploadService);

  protected readonly page = openPage({
    ...uploading,
    action: 'ATTENDANCEUPLOAD',
    message: 'ATTENDANCEUPLOAD',
  });
  /**
   * Needs the injection context of a field initializer, since the route is injected here. It is
   * read from a snapshot, so a later change of the parameter has no effect on this instance.
   */
  protected readonly batch = this.readBatch(
    inject(ActivatedRoute).snapshot.paramMap.get('batch_Id') ?? '',
  );
  protected readonly back = this._base._navigation.addressOf(['searchtrainingattend']);
  protected readonly lines = signal<readonly MessageLine[]>([]);
  /**
   * Replaced by the reading step. The check and the upload read it through functions, so they see
   * the rows of the latest sheet and not this empty list.
   */
  private rows: readonly SheetAttendance[] = [];

  protected readonly steps: readonly ImportStep[] = [
    readingStep<SheetAttendance>({
      sheet: 1,
      // The Batch_ID column is compared with the batch's name, whereas the upload sends its id.
      // The sheet's index counts from 0, so 1 is the second sheet.
      read: ({ cells }) => attendanceIn(cells, this.batch?.name ?? ''),
      keep: (rows) => (this.rows = rows),
    }),
    loggedCheck(
      this.page,
      {
        ...injectUserCheck({ users: () => this.rows, batchIDs: () => this.batch?.id ?? '' }),
        name: place('dataAnalysis'),
      },
      { section: 'TMSATTENDByExcelModule' },
    ),
    {
      name: place('submitExcel'),
      button: 'SAVE_ATTENDANCE',
      failure: 'TMSATTENDANCENOTUPLOAD',
      staysWhen: 'failed',
      run: () => this.submit(),
    },
  ];

  protected getExcelTemplate(): Promise<void> {
    this.lines.set([]);
    // A local constant keeps its narrowed type inside the callbacks below, which a property
    // wouldn't.
    const { batch } = this;
    const protocol = this._base._appSessionObject.text(enAppSession.domainProtoCol);
    return this.page.run(place('getExcelTemplate'), async () => {
      if (!batch) return;
      const { domainID } = this.page.visitor;
      const address = firstValueFrom(
        this.service.getAttendanceExcelTemplate(domainID, batch.id),
      ).then((path) => {
        // Without this, a null path would be joined to the protocol and give an address that ends
        // in "null".
        if (!path) throw new Error('No template');
        return protocol + path;
      });
      await openDownload(address);
    });
  }

  private async submit(): Promise<StepResult> {
    const { domainID } = this.page.visitor;
    const UserTrainingAttendance = this.rows.map(({ attendance, code }): AttendanceRow => ({
      DomainID: domainID,
      TrainingBatchID: this.batch?.id ?? '',
      UserCode: code,
      UserAttendance: attendance,
    }));
    // The name stands twice: as the form's field and as the key within its JSON.
    const form = new FormData();
    form.append('UserTrainingAttendance', JSON.stringify({ UserTrainingAttendance }));
    const reply = await firstValueFrom(this.service.uploadAttendance(form));
    // Success is told by the exact text of the reply. Any other reply, null included, counts as
    // refused and isn't logged as a success.
    if (reply !== 'Attendance uploaded successfully.') return refused(['TMSATTENDANCENOTUPLOAD']);
    this.page.log({
      ...uploading,
      action: 'TMSATTENDBYIMPORT',
      message: 'TMSATTENDBYIMPORT',
      result: 'ASSIGNSUCCESS',
    });
    return { isPassed: true, lines: [{ text: 'TMSATTENDANCEUPLOADSUCCESS' }] };
  }

  /**
   * The batch, if the address and the search name the same one. Otherwise a sheet might go to
   * another batch.
   */
  private readBatch(parameter: string): { readonly id: string; readonly name: string } | undefined {
    // The names mislead a little: selectedBatchID holds the batch's name, and
    // selectedTrainingBatchIds its id.
    const { selectedBatchID: name, selectedTrainingBatchIds: id } = this._base._commonService;
    try {
      const isSame = this._base._encryptedStorage.decrypt(parameter) === name;
      return id && name && isSame ? { id, name } : undefined;
    } catch {
      // An address that can't be decrypted counts as one that names no batch.
      return undefined;
    }
  }
}
