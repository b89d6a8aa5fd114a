/*
 * Edits one design centre inside a list page, which it reaches through FormHost. Saving first
 * fetches the present list, lays the form's values over the latest record and posts the result.
 * After a success the parent is told at once so that it can reload, while the form stays for two
 * seconds before it asks the list to leave.
 */
import { Component, DestroyRef, inject, input, linkedSignal, output } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { leaveAfter } from '#core/leave-after';
import { NotThere } from '#core/refusal';
import type { DesignCenterRecord } from '#protocol/fittings/admin';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { BomAdminService } from './bom-admin.service';
import { centerReplies, isActive } from './design-centers';

/**
 * Reduces a record to what the form edits. Missing texts become "", so that each field has a
 * value, as for a centre without address. Used for the opened and the latest record alike, which
 * makes the two comparable.
 */
const readCenter = (center: DesignCenterRecord) => {
  const { Address = '', DesignCenterName = '' } = center;
  return { Address, DesignCenterName, isActive: isActive(center) };
};

/** The form of a design centre. */
@Component({
  selector: 'app-design-center-form',
  template: `
    <app-edit-form title="CHANGE_DESIGN_CENTER" [form]="form">
      <div class="fields">
        <app-form-row label="NAME" for="DesignCenterName" [field]="form.DesignCenterName">
          <input class="ant-input" id="DesignCenterName" [formField]="form.DesignCenterName" />
        </app-form-row>
        <app-form-row class="whole" label="CENTER_ADDRESS" for="Address" [field]="form.Address">
          <textarea class="ant-input" id="Address" rows="3" [formField]="form.Address"></textarea>
        </app-form-row>
        <label class="whole">
          <input type="checkbox" [formField]="form.isActive" />
          {{ 'CENTER_ACTIVE' | translate }}
        </label>
      </div>
    </app-edit-form>
  `,
  imports: [EditForm, FormField, FormRow, TranslatePipe],
})
export class DesignCenterForm {
  private readonly life = inject(DestroyRef);
  private readonly list = inject(FormHost);
  private readonly service = inject(BomAdminService);

  readonly center = input.required<DesignCenterRecord>();
  readonly saved = output();

  /**
   * The linked signal can be edited like any other, but starts afresh from the record when the
   * input changes to another one.
   */
  protected readonly form = form(
    linkedSignal(() => readCenter(this.center())),
    (field) => {
      needed(field.DesignCenterName, 'CENTER_NAME_MISSING');
      needed(field.Address, 'CENTER_ADDRESS_MISSING');
    },
    { submission: { action: () => this.modfiyForm() } },
  );

  /**
   * Saves the design centre. The list returns only after people could read the server's message.
   */
  private async modfiyForm(): Promise<void> {
    const page = this.list.page();
    const save = async () => {
      const reply = await firstValueFrom(this.service.postXlsxDataa(await this.recordOverLatest()));
      return page.tell(reply, centerReplies);
    };
    const adding = !this.center().Ref_DesignCenter_ID && this;
    // After a failed save the form stays open with what the user has typed, and the parent isn't
    // told.
    if (!(await page.run('modfiyForm()', save, { adding }))) return;
    // Comes before the wait, so the list can reload while the message is being read.
    this.saved.emit();
    // The user may have left by "Cancel" meanwhile. Then the form is destroyed and must not call
    // leave(), which would close the page opened since.
    await leaveAfter(page, 2000, () => this.life.destroyed || this.list.leave());
  }

  /**
   * Builds the record to save from three states: the form, the record as opened and the record as
   * it is now. The opened one shows which values the user has really changed.
   */
  private async recordOverLatest(): Promise<DesignCenterRecord> {
    const opened = this.center();
    const { domainID } = this.list.page().visitor;
    // Asks for inactive centres too. Otherwise an inactive one would not be found and could not be
    // activated here.
    const centers = await ask(this.service.GetDesignCenterList(domainID, false));
    const isSame = (one: DesignCenterRecord) =>
      one.Ref_DesignCenter_ID === opened.Ref_DesignCenter_ID;
    const latest = centers?.find(isSame);
    if (!latest) throw new NotThere('There is no such design centre');
    const values = overLatest(this.form().value(), readCenter(opened), readCenter(latest));
    const { isActive: isOn, ...texts } = values;
    // The latest record comes first, so its id and other fields that the form doesn't show are
    // kept. The tick goes back to the server's form, '1' or '0'.
    return { ...latest, ...texts, Active: isOn ? '1' : '0' };
  }
}
