/*
 * Edits the name, days and switches of one audience rule, then hands over to its assignments. The
 * row from the input becomes plain form values, kept as the last saved state, and the form works
 * on a copy of them. A save merges what was typed with the values the service has now, sends the
 * result, and makes what was accepted the new saved state, which in turn refills the form. The
 * rule's code decides between inserting and updating, so an editor opened for a new rule goes on
 * to update it after the first save.
 */
import {
  ChangeDetectorRef,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import { form, FormField, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import { typedText } from '#core/typed-text';
import { type AudienceRuleRow, validityText } from '#protocol/audiences/rules';
import { dayText, yearFirst } from '#protocol/dates';
import { isOff, isOn } from '#protocol/is-on';
import { replyText } from '#protocol/reply-text';
import { DayField } from '#ui/day-field/day-field';
import { dayOrder } from '#ui/day-field/day-input';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { AudienceRuleService } from '../audience-rule.service';
import { FirstStep } from '../first-step';
import { RuleAssignments } from './rule-assignments';
import { ruleReplies } from './rule-replies';

/** The form of a rule. Its name and days are saved first, then its assignments can be set. */
@Component({
  selector: 'app-rule-editor',
  templateUrl: './rule-editor.html',
  imports: [DayField, FirstStep, FormField, FormRow, RuleAssignments, TranslatePipe],
})
export class RuleEditor {
  private readonly changes = inject(ChangeDetectorRef);
  private readonly ruleService = inject(AudienceRuleService);
  private readonly session = inject(AppSessionObject);
  private readonly order = dayOrder();
  private readonly list = inject(FormHost);
  private readonly step = viewChild.required<FirstStep<Values>>(FirstStep);

  /** The rule; undefined for a new one. */
  readonly rule = input<AudienceRuleRow>();
  readonly changed = output();

  protected readonly isNew = computed(() => !this.rule());
  /**
   * Writable, because a save puts the code from the service's reply here. Empty means that the
   * rule isn't stored yet.
   */
  protected readonly code = linkedSignal(() => this.rule()?.Rule_Code ?? '');
  /** The values that were last saved. */
  protected readonly saved = linkedSignal(() => valuesOf(this.rule()));
  private readonly yesterday = dayText(new Date(Date.now() - 86_400_000));
  /** The earliest days for start and end. A stored rule may have days in the past. */
  protected readonly earliest = computed(() => {
    const { from, until } = this.saved();
    // Days are compared as text. A saved start of 2020-01-06 stays its own earliest day; an empty
    // one gets yesterday, hence the check for empty before the comparison.
    const first = (day: string) => (day && day < this.yesterday ? day : this.yesterday);
    return { from: first(from), until: first(until) };
  });
  protected readonly switches = [
    { name: 'isActive', label: 'ACTIVE' },
    { name: 'isMailed', label: 'RULE_MAILS' },
    { name: 'isOnce', label: 'RULE_ONCE' },
    { name: 'isProgressive', label: 'RULE_PROGRESSIVE' },
    { name: 'isForPast', label: 'RULE_PAST' },
  ] as const;
  /**
   * The linked signal gives the form a model of its own: typing leaves `saved` alone, while
   * setting `saved` replaces what is in the form.
   */
  protected readonly form = form(
    linkedSignal(() => this.saved()),
    (rule) => {
      needed(rule.name, 'RULE_NAMELESS');
      // A missing end is fine, and so is a missing start, as no text sorts before the empty one.
      // The same day for both passes too.
      validate(rule.until, ({ value, valueOf }) =>
        value() && value() < valueOf(rule.from)
          ? { kind: 'backwards', message: 'RANGE_BACKWARDS' }
          : undefined,
      );
    },
  );

  /** Called before the assignments are saved. Resolves with whether the first part is. */
  protected readonly saveOpen = async (): Promise<boolean> => {
    const isSaved = await this.step().saveOpen();
    // If the rule has become progressive, here or by a colleague, its assignments need more fields.
    this.changes.detectChanges();
    return isSaved;
  };

  protected readonly save = async (latest: Values): Promise<boolean> => {
    const page = this.list.page();
    const typed = overLatest(this.form().value(), this.saved(), latest, ['from', 'until']);
    const name = typedText(typed.name, latest.name);
    const rule = { ...typed, name, about: typedText(typed.about, latest.about) };
    // Task follows the code: 'I' inserts while it is empty, 'U' updates once it is set.
    const body = {
      ref_Domain_ID: page.visitor.domainID,
      Rule_Code: this.code(),
      Rule_Name: rule.name,
      Rule_Description: rule.about,
      Is_Active: rule.isActive,
      Is_MailSend: rule.isMailed,
      OneTimeAssign: rule.isOnce,
      ProgressiveAssignment: rule.isProgressive,
      UpdatePastAssignment: rule.isForPast,
      Valid_From: validityText(rule.from, this.order),
      Valid_UpTo: validityText(rule.until, this.order),
      Created_By: this.session.author(),
      Is_deleted: 0,
      Task: this.code() ? 'U' : 'I',
    };
    const reply = await firstValueFrom(this.ruleService.AddAudienceRule(body));
    // The reply is a word, the code and the name, parted by commas. A name may contain commas
    // itself, so the remaining parts are joined again: 'Safety' and ' north' give 'Safety, north'.
    const [word = '', code = '', ...names] = replyText(reply).split(',');
    // Leaving here keeps the code, the saved values and the typed text as they were, so the user
    // can correct them and save again.
    if (!page.tell(word.trim(), ruleReplies)) return false;
    if (code.trim()) this.code.set(code.trim());
    const said = names.join().trim();
    const isSame = !said || said === name.trim(); // blanks around an unchanged name stay
    // The tick for earlier assignments was meant for this save only.
    this.saved.set({ ...rule, name: isSame ? name : said, isForPast: false });
    // The form has its new values through `saved` by now; this clears its touched and changed
    // marks.
    this.form().reset();
    this.changed.emit();
    return true;
  };

  protected readonly latest = async (): Promise<Values | undefined> => {
    const { domainID } = this.list.page().visitor;
    const rules = await ask(this.ruleService.GetRulesList(domainID));
    const rule = rules?.find((one) => one.Rule_Code === this.code());
    if (rule) return valuesOf(rule);
    // A new rule can't be in the list before its first save, so its own values stand in. For an
    // existing one, undefined says that it is gone.
    return this.isNew() ? this.saved() : undefined;
  };
}

type Values = ReturnType<typeof valuesOf>;

/**
 * Without a row, texts are empty and switches off. `isForPast` isn't read from the row, so it
 * starts unticked.
 */
function valuesOf(rule: AudienceRuleRow | undefined) {
  const day = (text: string | undefined) => {
    const found = yearFirst(text);
    return found ? dayText(found) : '';
  };
  return {
    name: rule?.Rule_Name ?? '',
    about: rule?.Rule_Description ?? '',
    isActive: rule !== undefined && !isOff(rule.Is_Active),
    isMailed: isOn(rule?.Is_MailSend),
    isOnce: isOn(rule?.OneTimeAssign),
    isProgressive: isOn(rule?.ProgressiveAssignment),
    isForPast: false,
    from: day(rule?.FromDate),
    until: day(rule?.EndDate),
  };
}
