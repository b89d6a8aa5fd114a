/*
 * Edits a badge rule and controls which of its sections is open. A save adds the rule while code
 * is empty and updates it afterwards, so a new rule can be saved again without leaving the form.
 * An update first merges the latest version from the server into the form, and only then builds
 * the body. After a success the sent values become the stored ones and the section for a condition
 * opens.
 */
import { Component, computed, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { Entered, untaken } from '#core/leaving';
import { NotThere } from '#core/refusal';
import { whenDone } from '#core/when-done';
import type { BadgeRuleRow } from '#protocol/community/badge-rules';
import { storedDay } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import { replyText } from '#protocol/reply-text';
import { DayField } from '#ui/day-field/day-field';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { needed } from '#ui/form-row/needed';
import { BadgeRuleDataService } from './badge-rule-data.service';
import { EditorSection } from './editor-section';
import { RuleBadge } from './rule-badge';
import { BadgeConditions } from './badge-conditions';
import { clicked, done, refused } from './rule-news';
import { changedMoment } from './rule-days';
import { TargetUsers } from './target-users';

/**
 * Shared by the form's check and the message in save, so both say the same.
 */
const nameless = 'Please enter Rule Name';

/**
 * Leaves out the code because the body kept after a save has none; the code lives in its own
 * signal.
 */
type StoredRule = Omit<BadgeRuleRow, 'Rule_Code'>;

/**
 * Gives the form's values for a rule. Without one, the name is empty and isActive is true; for an
 * existing rule the stored flag decides.
 */
const readRule = (rule: StoredRule | undefined) => ({
  name: rule?.Rule_Name ?? '',
  isActive: !rule || isOn(rule.Is_Active),
  start: storedDay(rule?.Start_Date),
  end: storedDay(rule?.End_Date),
});

export type SectionName = 'rule' | 'condition' | 'conditions' | 'badge' | 'users';

/**
 * The form of a badge rule. Its name is saved first, then conditions, badge and people can be set.
 */
@Component({
  selector: 'app-badge-rule-editor',
  templateUrl: './badge-rule-editor.html',
  imports: [
    BadgeConditions,
    DayField,
    EditorSection,
    FormField,
    FormRow,
    Lock,
    RuleBadge,
    TargetUsers,
    TranslatePipe,
  ],
})
export class BadgeRuleEditor {
  private readonly service = inject(BadgeRuleDataService);
  protected readonly list = inject(FormHost);
  protected readonly badge = viewChild(RuleBadge);

  /** The rule; undefined for a new one. */
  readonly rule = input<BadgeRuleRow>();
  /** Loads the list again, also if the user has gone back to it meanwhile. */
  readonly reload = input.required<() => void>();

  protected readonly page = computed(() => this.list.page());
  /** The rule's code; "" until it is saved. */
  protected readonly code = linkedSignal(() => this.rule()?.Rule_Code ?? '');
  /**
   * One section is open at a time, or none. toggle closes the open one and otherwise switches to
   * the one given.
   */
  protected readonly open = signal<SectionName | undefined>('rule');
  /** The rule as it was last read or saved. */
  private readonly stored = linkedSignal<StoredRule | undefined>(() => this.rule());
  /**
   * The values follow the rule input: when another rule object arrives, what was entered is
   * replaced by that rule's values.
   */
  protected readonly form = form(
    linkedSignal(() => readRule(this.rule())),
    (rule) => {
      needed(rule.name, nameless);
    },
  );

  /**
   * Without the right to edit this is just false, whatever the form holds, so such a user has no
   * changes to lose.
   */
  private readonly entered = new Entered(
    () => this.page().can('edit') && [this.form().value(), untaken(this.form)],
  );

  protected toggle(section: SectionName): void {
    this.open.update((open) => (open === section ? undefined : section));
  }

  protected async save(): Promise<void> {
    const code = this.code();
    const page = this.page();
    page.log(
      code ? clicked('UPDATERULE', 'RULEUPDATECLICKED') : clicked('SAVERULE', 'RULESAVECLICKED'),
    );
    // Uses the code read at the start of save, which decides between updating and adding.
    const action = () => (code ? this.EditR(code) : this.AddR());
    if (await this.entered.send(() => submit(this.form, { action }))) return;
    // A name of spaces counts as missing here. In a new rule it is emptied, while an existing rule
    // keeps the text in its field.
    if (!this.form().value().name.trim()) {
      page.tell('', refused(nameless));
      if (!code) this.form.name().value.set('');
    }
    showFirstFault(this.form);
  }

  /**
   * The dates are worked out against the stored ones, so the result depends on both the form and
   * stored. Both must be up to date before this is called.
   */
  private body() {
    const { end, isActive, name, start } = this.form().value();
    const { End_Date, Start_Date } = this.stored() ?? {};
    return {
      Rule_Name: name,
      Is_Active: isActive,
      Start_Date: changedMoment(start, Start_Date),
      End_Date: changedMoment(end, End_Date),
    };
  }

  private async AddR(): Promise<void> {
    const page = this.page();
    const add = async () => {
      const rule = this.body();
      const body = { Ref_Domain_ID: page.visitor.domainID, ...rule };
      // The rule may have been saved though no answer came.
      const reply = await whenDone(this.service.AddRulestoDB(body)).finally(this.reload());
      const code = replyText(reply).trim();
      // An empty reply or "0" counts as a failure, so code stays empty and the rule isn't treated
      // as saved.
      if (!code || code === '0') throw new Error('The new rule has no code');
      // From here on a save takes the path through EditR.
      this.code.set(code);
      this.follow(rule, 'Rules saved successfully!!!');
    };
    await page.run('AddR', add, { adding: this });
  }

  private async EditR(Rule_Code: string): Promise<void> {
    const page = this.page();
    const edit = async () => {
      // Must come before body(), because it changes both the form and the stored dates that the
      // body is built from.
      await this.takeLatest(Rule_Code);
      const rule = this.body();
      const body = { Ref_Domain_ID: page.visitor.domainID, Rule_Code, ...rule };
      await whenDone(this.service.EditRules(body)).finally(this.reload());
      this.follow(rule, 'Rules updated successfully!!!');
    };
    await page.run('EditR', edit);
  }

  /** Puts what colleagues have changed into the form, which stays open after the save. */
  private async takeLatest(code: string): Promise<void> {
    // Reads the whole list and looks the rule up by its code. If it isn't there, the error stops
    // the update before anything is sent.
    const rules = await ask(this.service.GetRulesList(this.page().visitor.domainID));
    const latest = rules?.find(({ Rule_Code }) => Rule_Code === code);
    if (!latest) throw new NotThere(`No badge rule ${code}`);
    // The opened values have to be read before stored is replaced below; otherwise both sides
    // would be the latest version and no difference would remain.
    const [opened, now] = [readRule(this.stored()), readRule(latest)];
    this.form().value.update((entered) => overLatest(entered, opened, now, ['start', 'end']));
    this.stored.set(latest);
  }

  private follow(rule: StoredRule, text: string): void {
    // The sent body becomes the base for the next update, so later changes are measured from this
    // save and not from the rule that was opened.
    this.stored.set(rule);
    this.open.set('condition');
    this.page().tell('', done(text));
  }
}
