/*
 * Edits one template, which is either loaded by the id in the address or new. `stored` keeps the
 * template as it was loaded, while `template` holds the edited state that the form and the
 * switches write to. Saving and saving a copy both go through `send`, which reports the result and
 * tells its caller whether it worked. Only a plain save then leaves the page.
 */
import { Component, inject, linkedSignal, viewChild } from '@angular/core';
import { form, FormField, required, validate } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, of, throwError } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { load, type LogPlace } from '#core/load';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import type { PageLog } from '#core/reply-table';
import {
  checkElementIsAvailabe,
  newTemplate,
  type TrainingTemplate,
} from '#protocol/classroom/templates';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { addressedID } from '#core/addressed-id';
import { formSwitches } from './form-switches';
import {
  copyOf,
  cutName,
  readTemplate,
  setAvailability,
  templateOver,
  templateRecord,
} from './template-record';
import { TrainingTemplateService } from './training-template.service';

const place = (operation: string): LogPlace => [
  'classroomtraining',
  'AdminTemplateComonent',
  operation,
];
const opened: PageLog = {
  module: 'Add Modify Template',
  section: 'Add Modify Template',
  action: 'Add Modify TemplateClicked',
  message: 'CLICKEDSUCCESSFUL',
};

/** The editor for a template, which says which fields the form of a training batch has. */
@Component({
  selector: 'app-tms-admintemplate',
  templateUrl: './template-editor.component.html',
  styleUrl: './template-editor.component.css',
  imports: [EditForm, FormField, FormRow, LoadFailed, TranslatePipe],
})
export class TemplateEditorComponent extends BaseComponent {
  private readonly _trainingTemplateService = inject(TrainingTemplateService);

  protected readonly page = openPage(opened);
  private readonly domainID = this.page.visitor.domainID;
  protected readonly templateID = addressedID(
    this._base._encryptedStorage,
    inject(ActivatedRoute).snapshot.params['templateId'] as string | undefined,
  );
  /**
   * An id of 0 stands for a new template, which needs no request.
   */
  protected readonly stored = load<TrainingTemplate>(
    place('getTemplateData'),
    () => (this.templateID === 0 ? of(newTemplate(this.domainID)) : this.loadTemplate()),
    newTemplate(0),
  );
  private readonly editForm = viewChild.required(EditForm);
  /**
   * Follows `stored` but can be written to, so edits never reach the loaded template. `reset` and
   * `send` both depend on that: one goes back to it, the other needs it for comparison.
   */
  private readonly template = linkedSignal(() => this.stored.value());
  protected readonly form = form(
    this.template,
    (field) => {
      required(field.templateName, { message: 'FIELD_MISSING' });
      // `required` accepts a name made of spaces, since it isn't empty. The check applies to the
      // cut name, because that is the one `submitTemplate` saves.
      validate(field.templateName, ({ value }) =>
        cutName(value()).trim() ? undefined : { kind: 'blank', message: 'FIELD_MISSING' },
      );
    },
    { submission: { action: () => this.submitTemplate() } },
  );
  protected readonly sections = formSwitches;

  protected getCssFlag(block: string, field: string): boolean {
    return checkElementIsAvailabe(this.template(), block, field);
  }

  /**
   * The call inside goes to the imported function of the same name, not to this method. Its result
   * replaces the whole template, which updates the switches that read it through `getCssFlag`.
   */
  protected setAvailability(block: string, field: string): void {
    this.template.update((template) => setAvailability(template, block, field));
  }

  /** Saves a copy of the template. The form stays with the original. */
  protected SaveAs(): Promise<void> {
    return this.editForm().send(async () => {
      await this.send('SaveAs', copyOf(this.template()), 'TEMPLATEADDEDSUCCESS');
    });
  }

  protected async reset(): Promise<void> {
    if (await this.editForm().mayClear('UNDO_CHANGES_SURE', 'UNDO_CHANGES'))
      this.template.set(this.stored.value());
  }

  protected async resetAll(): Promise<void> {
    if (!(await this.editForm().mayClear())) return;
    this.form().reset(newTemplate(this.domainID));
    void this._base._modalService.success('RESETSUCCESSFULLY');
  }

  protected leave(): Promise<boolean> {
    return this._base._navigation.leaveFor(['classroomtraining', 'templatelist']);
  }

  private loadTemplate() {
    const id = this.templateID;
    const unknown = () => new NotThere('No such template');
    // The first load has dealt with 0 already, so what ends here is an address without a usable
    // id. It fails in the same way as an id for which the server has no row.
    if (!id) return throwError(unknown);
    return this._trainingTemplateService.getTemplateList(this.domainID, id).pipe(
      map(([row]) => {
        // Throwing inside `map` makes the observable fail, so both the first load and the reading
        // before a save get the error.
        if (!row) throw unknown();
        // Without its id, the save would add another template.
        return { ...readTemplate(row), templateID: id };
      }),
    );
  }

  private async submitTemplate(): Promise<void> {
    const template = this.template();
    const record = { ...template, templateName: cutName(template.templateName) };
    const [text, word] = this.templateID
      ? ['TEMPLATEMODIFIEDSUCCESS', 'Modify']
      : ['TEMPLATEADDEDSUCCESS', 'Added'];
    // After a refusal or a failure the page stays open with the edits, and no success is logged.
    if (!(await this.send('submitTemplate', record, text))) return;
    const action = `Add Modify Template|${word}`;
    this.page.log({ ...opened, action, message: text, result: `${word} Successfully` });
    await leaveAfter(this.page, 500, () => this.leave());
  }

  private async send(name: string, template: TrainingTemplate, text: string): Promise<boolean> {
    const modal = this._base._modalService;
    const isSaved = await this.page.run(
      place(name),
      async () => {
        // The template is read again right before the save, as it may have changed on the server
        // while the form was open. `templateOver` gets the edited, the loaded and the latest
        // state. A template without an id has no stored state and skips this. If the reading
        // fails, nothing is saved.
        const latest = template.templateID && (await ask(this.loadTemplate()));
        const own = latest ? templateOver(template, this.stored.value(), latest) : template;
        const record = templateRecord(own, this.domainID);
        // A first entry in the reply means a refusal, so an empty list or null counts as saved. An
        // entry with an empty `response` is reported as 'TEMPLATENOTADDED'.
        const [refusal] =
          (await firstValueFrom(this._trainingTemplateService.setTemplate(record))) ?? [];
        void (refusal ? modal.error(refusal.response || 'TEMPLATENOTADDED') : modal.success(text));
        return !refusal;
      },
      {
        adding: !template.templateID && this,
        failure: { type: 'error', text: 'TEMPLATENOTADDED' },
        says: (failure) => modal.error(failure),
      },
    );
    // The result can also be undefined, which has to count as not saved.
    return Boolean(isSaved);
  }
}
