/*
 * Edits one support department and saves it through the list that hosts the form. For an existing
 * department, the stored row is loaded and fills the form; a new one starts empty. A save reads
 * the row again and puts the user's changes over it, so that changes made elsewhere in the
 * meantime aren't lost. The list runs the save and shows its outcome.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, firstValueFrom, map, tap } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import { load } from '#core/load';
import { NotThere } from '#core/refusal';
import { isOn } from '#protocol/is-on';
import {
  addressesIn,
  addressPattern,
  type SupportDepartmentRequest,
  type SupportManagerRow,
} from '#protocol/support/departments';
import { listOf } from '#protocol/list-of';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { TagField } from '#ui/tag-field/tag-field';
import { departmentReplies } from './department-replies';
import { SupportManagementService } from './support-management.service';

/** The form of a support department, in its list's place. */
@Component({
  selector: 'app-department-editor',
  templateUrl: './department-editor.html',
  imports: [EditForm, FormField, FormRow, LoadFailed, TagField, TranslatePipe],
})
export class DepartmentEditor {
  /**
   * The hosting list supplies the visitor's domain and runs the save, so the form works only
   * inside a FormHost.
   */
  private readonly list = inject(FormHost);
  private readonly service = inject(SupportManagementService);
  private readonly session = inject(AppSessionObject);

  /** The department; undefined for a new one. */
  readonly row = input<SupportManagerRow>();
  /** The initial value of "speak up" for a new department. */
  readonly speakUp = input<null>();
  /** Called when the server has answered a save. */
  readonly saved = output();

  protected readonly addressPattern = addressPattern;
  /** Whether departments can be saved here. In other modes the service has its own. */
  protected readonly canSave =
    this.session.readSettings('rbtSupportModule').rbtSupportModule === 'Normal';
  protected readonly stored = load<SupportManagerRow | undefined>(
    ['supportmodule', 'supportmanagement.component', 'redirectToModifyForm()'],
    () => this.loadStored(),
    undefined,
  );
  /**
   * A new department is ready at once. An existing one waits for its row and stays unready if the
   * reply holds none, so no empty form is shown for it.
   */
  protected readonly isReady = computed(() => !this.row() || this.stored.value() !== undefined);
  /**
   * A newly loaded row resets the fields, while typing changes only the form's copy and leaves
   * "stored" as the base for comparison.
   */
  protected readonly form = form(
    linkedSignal(() => readDepartment(this.stored.value())),
    (field) => {
      needed(field.managerName);
    },
    { submission: { action: () => this.save() } },
  );

  /**
   * Returns undefined for a new department, which both the first load and save take as nothing to
   * read. The check is against undefined, so an id of 0 is still looked up.
   */
  private loadStored() {
    const id = this.row()?.Ref_SManager_ID;
    const { domainID } = this.list.page().visitor;
    return id === undefined
      ? undefined
      : this.service
          .getSupportManagerDetailsById(id, domainID, domainID)
          .pipe(map((reply) => listOf(reply)[0]));
  }

  /**
   * If the user changed only the name and somebody else has changed the copy addresses since, the
   * request holds the new name and the other person's addresses. A new department has no latest
   * row, so its entries go as they are.
   */
  private recordOver(latest: SupportManagerRow | undefined): SupportDepartmentRequest {
    const entered = this.form().value();
    const { bccEmail, cc, managerName, speakUp, to } = latest
      ? overLatest(entered, readDepartment(this.stored.value()), readDepartment(latest))
      : entered;
    // The raw value to send back if the box is unchanged: from the latest row, or from the input
    // for a new department.
    const { Speakup } = latest ?? { Speakup: this.speakUp() };
    const row = this.row();
    const username = this.session.author();
    return {
      createdby: username,
      lastupdatedby: username,
      domainID: this.list.page().visitor.domainID,
      managerName,
      managerEmail: [...to].join(),
      ccEmail: [...cc].join(),
      bccEmail,
      // The stored value in its own form, unless the user has changed it.
      Speakup: isOn(Speakup) === speakUp ? Speakup : speakUp,
      ...(row && { refsmanagerID: row.Ref_SManager_ID }),
    };
  }

  private save(): Promise<void> {
    // Deferred, so the row is read when the save runs and not when the request is built.
    const request = defer(async () => {
      const reading = this.loadStored();
      const latest = (reading && (await ask(reading))) ?? undefined;
      // The department was deleted meanwhile. Stopping here keeps the save from posting to an id
      // that is gone.
      if (reading && !latest) throw new NotThere('No such department');
      return firstValueFrom(this.service.postSupportDepartment(this.recordOver(latest)));
    });
    const operation = this.row() ? 'updateDepartment()' : 'submitDepartment()';
    return this.list.save(
      ['support', 'supportmanagement.component', operation],
      request.pipe(tap(() => this.saved.emit())),
      departmentReplies,
    );
  }
}

/**
 * Used for the form's fields and for both sides of the comparison in recordOver, so the three have
 * the same shape. Missing values become empty, and the sets drop repeated addresses.
 */
const readDepartment = (stored: SupportManagerRow | undefined) => ({
  managerName: stored?.SManager_Name ?? '',
  to: new Set(addressesIn(stored?.SManager_Email)),
  cc: new Set(addressesIn(stored?.CC_Email)),
  bccEmail: stored?.BCC_Email ?? '',
  speakUp: isOn(stored?.Speakup),
});
