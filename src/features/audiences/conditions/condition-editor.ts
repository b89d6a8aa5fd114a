/*
 * Edits the name and description of one condition and keeps in `saved` the texts last known to be
 * stored. `latest` reads the present texts from the server, and `save` takes texts of that shape
 * to merge them with what was typed. A successful first save stores the new code, so the next save
 * updates that condition instead of inserting another.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import type { ReplyTable } from '#core/reply-table';
import { typedText } from '#core/typed-text';
import { RuleConditionService } from '#data/audiences/rule-condition.service';
import type { RuleCondition } from '#protocol/audiences/mapping';
import { replyText } from '#protocol/reply-text';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { FirstStep } from '../first-step';
import { ConditionEvents } from './condition-events';

/**
 * The keys are the server's own wording, as `save` cuts it from the reply, so they have to match
 * it to the letter.
 */
const replies: ReplyTable = {
  'Rule Condition Added Successfully': { type: 'success', keep: true },
  'Rule Condition Modified Successfully': { type: 'success', keep: true },
  '*': { type: 'error', keep: true },
};

const textsOf = (condition: Partial<RuleCondition> = {}) => ({
  name: condition.Rule_Condition_Name ?? '',
  about: condition.Rule_Condition_Description ?? '',
});

type Texts = ReturnType<typeof textsOf>;

/** The form of a condition. Its name is saved first, then its events can be set. */
@Component({
  selector: 'app-condition-editor',
  templateUrl: './condition-editor.html',
  imports: [ConditionEvents, FirstStep, FormField, FormRow, TranslatePipe],
})
export class ConditionEditor {
  private readonly conditionService = inject(RuleConditionService);
  private readonly list = inject(FormHost);

  /** The condition; undefined for a new one. */
  readonly condition = input<RuleCondition>();
  readonly renamed = output();

  protected readonly isNew = computed(() => !this.condition());
  /**
   * Writable, since a new condition gets its code from `save` while the input stays undefined.
   * Binding another condition sets it anew.
   */
  protected readonly code = linkedSignal(() => this.condition()?.Rule_Condition_Code ?? '');
  protected readonly saved = linkedSignal(() => textsOf(this.condition()));
  /**
   * The form's model follows `saved`, so setting `saved` also replaces what the fields show.
   */
  protected readonly form = form(
    linkedSignal(() => this.saved()),
    (field) => needed(field.name, 'CONDITION_NAMELESS'),
  );

  protected readonly save = async (latest: Texts): Promise<boolean> => {
    const page = this.list.page();
    const { domainID, userCode } = page.visitor;
    const typed = overLatest(this.form().value(), this.saved(), latest);
    const name = typedText(typed.name, latest.name);
    const about = typedText(typed.about, latest.about);
    // With the code "C7" the body starts with the flag "U" and that code; with an empty code it
    // has the flag "I" and no code at all.
    const body = {
      ...(this.code() ? { Flag: 'U', Rule_Condition_Code: this.code() } : { Flag: 'I' }),
      Created_By: userCode,
      Ref_Domain_ID: domainID,
      Rule_Condition_Name: name,
      Rule_Condition_Desc: about,
    };
    const reply = await firstValueFrom(this.conditionService.addRuleConditionName(body));
    // The reply "Rule Condition Added Successfully,C7" gives the message and the code "C7".
    // Without a comma the code is empty and the present one is kept.
    const [word = '', code = ''] = replyText(reply).split(',');
    // Leaving here keeps the typed texts and the old `saved`, so the user can try again.
    if (!page.tell(word.trim(), replies)) return false;
    if (code.trim()) this.code.set(code.trim());
    this.saved.set({ name, about });
    // Comes after `saved` has refilled the model, and clears the touched and dirty marks that the
    // typing left.
    this.form().reset();
    this.renamed.emit();
    return true;
  };

  protected readonly latest = async (): Promise<Texts | undefined> => {
    const { domainID } = this.list.page().visitor;
    const rows = await ask(this.conditionService.getRuleConditionList(domainID));
    const row = rows?.find((one) => one.Rule_Condition_Code === this.code());
    // `isNew` follows the input and not the code, so a new condition falls back to `saved` even
    // after its first save. An existing one that isn't among the rows gives undefined.
    return row ? textsOf(row) : this.isNew() ? this.saved() : undefined;
  };
}
