/*
 * Learners fill in two required texts and, if they like, a file, and the form's submission action
 * turns them into a request to the server in two steps. The file goes first, because the request
 * carries the path that its upload returns. Both steps read the signal behind the form, which is
 * the only place where the input is kept. Cancelling only navigates back to the list of trainings.
 */
import { Component, inject, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { whenDone } from '#core/when-done';
import { enAppSession } from '#protocol/session-keys';
import { EditForm } from '#ui/edit-form/edit-form';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { attachment, RequestNewTrainingService } from './request-new-training.service';

/** The names in the log. They are misspelt, and have to stay so. */
const failedRequest = [
  'request-new-traningmodule',
  'request-new-traning.omponent',
  'submit()',
] as const;

/**
 * Serves both as the first value and as the one that a reset puts back. The cast widens `file`,
 * whose type would otherwise be string and couldn't take a File.
 */
const empty = { RequestMessage: '', DescriptionMessage: '', file: '' as File | string };

/** The page on which learners request a training that isn't offered. */
@Component({
  selector: 'app-request-new-training',
  templateUrl: './request-new-training.component.html',
  imports: [EditForm, FileField, FormField, FormRow, TranslatePipe],
})
export class RequestNewTrainingComponent extends BaseComponent {
  private readonly _requestNewTrainingService = inject(RequestNewTrainingService);

  protected readonly page = openPage('requestNewTrainingmodule', {
    component: 'request-new-traning.component',
  });
  protected readonly attachment = attachment;
  private readonly _requestnewtraining = signal(empty);
  protected readonly form = form(
    this._requestnewtraining,
    (field) => {
      needed(field.RequestMessage, 'TRAINING_MISSING');
      needed(field.DescriptionMessage, 'DESCRIPTION_MISSING');
    },
    { submission: { action: () => this.submit() } },
  );

  constructor() {
    super();
    this._base._breadCrumbService.add(
      injectSay()('Request New Training'),
      '/classroomtraining',
      'Classroom Training',
      'classroomtraining',
      'breadCrumb_classroom',
    );
  }

  protected cancel(): void {
    void this._base._navigation.navigate(['/classroomtraining']);
  }

  /**
   * Uploads the file, and then sends the request. If the file is refused, nothing is sent. The form
   * is cleared only after a success.
   */
  private async submit(): Promise<void> {
    const { file } = this._requestnewtraining();
    // Without a file the path is '', which still lets the request go out. An undefined path means
    // that there should have been a file but none was stored.
    const stored = file
      ? await this.page.run('fileChange', () =>
          this._requestNewTrainingService.requestNewTrainingFileUpload(file),
        )
      : { path: '' };
    if (stored?.refusal) this._base._alertService.error(stored.refusal);
    // The comparison has to be with undefined. A plain truth test would also stop each request
    // without a file, since its path is ''.
    if (stored?.path !== undefined)
      await this.page.run(failedRequest, () => this.saveData(stored.path), { adding: this });
  }

  private async saveData(RequestFilePath: string): Promise<void> {
    const { DescriptionMessage, RequestMessage } = this._requestnewtraining();
    const request = {
      RequestMessage,
      DescriptionMessage,
      RequestFilePath,
      DomainID: this.page.visitor.domainID,
      Ref_User_ID: this._base._appSessionObject.text(enAppSession.UserAccountID),
    };
    // An error here skips the success message and the reset, so that the learner can send the same
    // input again.
    await whenDone(this._requestNewTrainingService.postRequestNewTrainingDetails(request));
    this._base._alertService.success('REQUESTNEWTRAININGSUBMIT', true);
    this.form().reset(empty);
  }
}
