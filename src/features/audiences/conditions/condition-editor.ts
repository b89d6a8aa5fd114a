import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { form, FormField, submit, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { NzInputModule } from 'ng-zorro-antd/input';
import { firstValueFrom } from 'rxjs';
import type { ReplyTable } from '#core/reply-table';
import { RuleConditionService } from '#data/audiences/rule-condition.service';
import type { RuleCondition } from '#protocol/audiences/mapping';
import { replyText } from '#protocol/reply-text';
import { FormHost } from '#ui/edit-form/form-host';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { ConditionEvents } from './condition-events';

const replies: ReplyTable = {
  'Rule Condition Added Successfully': { type: 'success', keep: true },
  'Rule Condition Modified Successfully': { type: 'success', keep: true },
  '*': { type: 'error', keep: true },
};

/** A condition: its name first, and once that is saved, the events that it waits for. */
@Component({
  selector: 'app-condition-editor',
  templateUrl: './condition-editor.html',
  imports: [ConditionEvents, FormField, FormRow, NzButtonModule, NzInputModule, TranslatePipe],
})
export class ConditionEditor {
  private readonly conditionService = inject(RuleConditionService);
  protected readonly list = inject(FormHost);

  /** Nothing for a new one. */
  readonly condition = input<RuleCondition>();
  readonly renamed = output();

  protected readonly page = computed(() => this.list.page());
  protected readonly isNew = computed(() => !this.condition());
  protected readonly code = linkedSignal(() => this.condition()?.Rule_Condition_Code ?? '');
  protected readonly form = form(
    linkedSignal(() => {
      const { Rule_Condition_Name: name = '', Rule_Condition_Description: about = '' } =
        this.condition() ?? {};
      return { name, about };
    }),
    (field) =>
      validate(field.name, ({ value }) =>
        value().trim() ? undefined : { kind: 'required', message: 'CONDITION_NAMELESS' },
      ),
    { submission: { action: () => this.addRuleConditionName() } },
  );

  protected async send(): Promise<void> {
    if (!(await submit(this.form))) showFirstFault(this.form);
  }

  /** Saves a changed name before the events are; tells whether that went well. */
  protected readonly saveOpen = async (): Promise<boolean> => {
    if (this.form().dirty()) await this.send();
    return !this.form().dirty();
  };

  private async addRuleConditionName(): Promise<void> {
    const { domainID, userCode } = this.page().visitor;
    const { about, name } = this.form().value();
    const body = {
      ...(this.code() ? { Flag: 'U', Rule_Condition_Code: this.code() } : { Flag: 'I' }),
      Created_By: userCode,
      Ref_Domain_ID: domainID,
      Rule_Condition_Name: name.trim(),
      Rule_Condition_Desc: about.trim(),
    };
    await this.page().run('addRuleConditionName', async () => {
      const reply = await firstValueFrom(this.conditionService.addRuleConditionName(body));
      const [word = '', code = ''] = replyText(reply).split(',');
      if (!this.page().tell(word.trim(), replies)) return;
      if (code.trim()) this.code.set(code.trim());
      this.form().reset();
      this.renamed.emit();
    });
  }
}
