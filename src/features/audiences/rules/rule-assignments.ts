/*
 * Edits what a rule assigns and to whom, and saves it as one record. What the server holds is in
 * `stored`; the form and `rows` are writable copies that start again from it whenever it changes.
 * Things chosen in the picker reach `rows` through addRows, and leave it through delAssignent,
 * which deletes stored ones at the server right away. addRuleAssignments saves the rest: it first
 * has the other part of the form saved, then lays the user's changes over the latest stored state,
 * and checks the result before sending it.
 */
import {
  afterNextRender,
  Component,
  computed,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { form, FormField, submit, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, type Observable, of } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Entered } from '#core/leaving';
import { load } from '#core/load';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { unassignedTypes } from '#protocol/audiences/rule-modules';
import { readRuleObject, rulesData } from '#protocol/audiences/rules';
import { replyText } from '#protocol/reply-text';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest, rowsOverLatest } from '#ui/edit-form/over-latest';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { firstNames } from '#ui/list-page/names-in';
import { injectFindGone } from '#ui/lists/gone-rows';
import { Waiting } from '#ui/load-failed/waiting';
import { noObjects, pickedIn } from '#ui/object-picker/object-choice';
import { ObjectPicker } from '#ui/object-picker/object-picker';
import { AudienceRuleService } from '../audience-rule.service';
import { AssignedObjects } from './assigned-objects';
import { ruleReplies } from './rule-replies';
import { givesNothing, isAssigned, newRows, type RuleRow, withoutRows } from './rule-rows';

const place = (operation: string) => ['AudienceManagement', 'RuleCondition', operation] as const;
/**
 * Stands for a rule without assignments: before the first answer, for a new rule, and when the
 * latest state can't be had. It is shared, so it must not be changed in place.
 */
const nothing = { audience: '', condition: '', filter: '', rows: [] as readonly RuleRow[] };

/** The second part of a rule's form: its audience, its condition, and what it assigns. */
@Component({
  selector: 'app-rule-assignments',
  templateUrl: './rule-assignments.html',
  styles: `
    @layer page {
      h2 {
        margin-block-end: var(--s1);
      }
      .late {
        margin-block: var(--s1);
      }
    }
  `,
  imports: [AssignedObjects, ChoiceField, FormField, FormRow, ObjectPicker, TranslatePipe, Waiting],
  // While new rows get their codes from the server, nothing can be entered.
  host: { '[attr.inert]': "page().busy() || stored.isLoading() ? '' : null" },
})
export class RuleAssignments {
  private readonly alertService = inject(AlertService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly injector = inject(Injector);
  private readonly ruleService = inject(AudienceRuleService);
  private readonly say = injectSay();
  protected readonly list = inject(FormHost);
  private readonly grid = viewChild(AssignedObjects);
  protected readonly picker = viewChild(ObjectPicker);

  readonly code = input.required<string>();
  /** Whether the rule has no stored assignments yet. */
  readonly isNew = input(false);
  /**
   * An inactive rule can be saved, too; the message then says that it is inactive.
   */
  readonly isActive = input.required<boolean>();
  readonly isProgressive = input.required<boolean>();
  /** Saves a changed first part of the form, which would be lost with it. */
  readonly saveOpen = input.required<() => Promise<boolean>>();
  readonly saved = output();

  protected readonly page = computed(() => this.list.page());
  private readonly domainID = computed(() => this.page().visitor.domainID);
  /**
   * A setting of “Normal” takes two more types out of the choice. It is read once, when the
   * component is made.
   */
  protected readonly withoutTypes = [
    ...unassignedTypes,
    ...(inject(AppSessionObject).settingValues('rbtAudienceRules')[0] === 'Normal'
      ? ['Accomplishment', 'Points']
      : []),
  ];

  protected readonly audiences = this.choices('getAudienceRuleList', () =>
    this.ruleService
      .getAudienceRule(this.domainID())
      .pipe(map((rows) => rows.map((row) => ({ id: row.Audience_Code, text: row.Audience_Name })))),
  );
  protected readonly conditions = this.choices('getAudienceRuleConditionsList', () =>
    this.ruleService
      .getAudienceRuleConditionsList(this.domainID())
      .pipe(
        map((rows) =>
          rows.map((row) => ({ id: row.Rule_Condition_Code, text: row.Rule_Condition_Name })),
        ),
      ),
  );
  protected readonly filters = this.choices('loadProgressiveFilteValue', () =>
    this.ruleService
      .getProgressiveFilterList()
      .pipe(map((rows) => rows.map((row) => ({ id: row.Filter_Code, text: row.Filter_Name })))),
  );

  private readonly findGone = [
    injectFindGone(this.audiences, 'id'),
    injectFindGone(this.conditions, 'id'),
  ];
  /** Audiences and conditions that colleagues have deleted since: such a rule is for nobody. */
  private readonly gone = signal<readonly string[]>([]);
  /**
   * `isNew` may still be true after the first save. This must be set before `stored` is reloaded,
   * or loadStored would answer with nothing and empty the list that was just saved.
   */
  private hasSaved = false;
  protected readonly stored = load(
    place('getTargetedAudienceData'),
    () => this.loadStored(),
    nothing,
  );
  /**
   * Setting or reloading `stored` throws away what was changed here, so whoever sets it must read
   * the rows before and put them back after.
   */
  protected readonly rows = linkedSignal<readonly RuleRow[]>(() => this.stored.value().rows);
  protected readonly form = form(
    linkedSignal(() => {
      const { audience, condition, filter } = this.stored.value();
      return { audience, condition, filter };
    }),
    (rule) => {
      // `gone` is a signal, so filling it in takeOver makes a field faulty whose value was fine
      // until then.
      validate(rule.audience, ({ value }) =>
        value() && !this.gone().includes(value())
          ? undefined
          : { kind: 'required', message: 'RULE_NO_AUDIENCE' },
      );
      // Rules that were made with an object's audiences have no condition.
      validate(rule.condition, ({ value }) =>
        (value() && !this.gone().includes(value())) ||
        (!value() && this.stored.value().audience && !this.stored.value().condition)
          ? undefined
          : { kind: 'required', message: 'RULE_NO_CONDITION' },
      );
      // Needed only if the rule is progressive and there is at least one row to assign.
      validate(rule.filter, ({ value }) =>
        value() || !this.isProgressive() || !this.rows().length
          ? undefined
          : { kind: 'required', message: 'RULE_NO_FILTER' },
      );
    },
  );

  protected readonly choice = signal(noObjects);
  protected readonly fault = signal('');
  private readonly entered = new Entered(
    () =>
      this.page().can('edit') && [this.form().value(), this.changedRows(), pickedIn(this.choice())],
  );

  /**
   * The rows that are new or differ from the stored ones, as JSON. A day that was changed and
   * typed back doesn't count, since its row is then equal to the stored one again. Removed rows
   * aren't told.
   */
  private changedRows(): readonly string[] {
    const [stored, rows] = [this.stored.value().rows, this.rows()].map((all) =>
      all.map((row) => JSON.stringify(row)),
    );
    return rows?.filter((row) => !stored?.includes(row)) ?? [];
  }

  /** Adds the chosen things to the list. */
  protected addRows(): void {
    const picked = this.picker()?.picked();
    if (!picked) return;
    const isDouble = isAssigned(picked, this.rows());
    // A double is told first; after that, an empty choice. An empty text means no fault, and then
    // the rows are added.
    this.fault.set(isDouble ? 'RULE_ASSIGNED' : picked.objects.length ? '' : 'RULE_NOTHING');
    if (this.fault()) return;
    this.rows.update((rows) => [...rows, ...newRows(picked)]);
    // Keeps the module and the type, so that more of the same kind can be chosen next.
    this.choice.update(({ module, type }) => ({ ...noObjects, module, type }));
  }

  /** Whether something is chosen that isn't in the list yet. */
  private isLeft(): boolean {
    const picked = this.picker()?.picked();
    if (!picked) return false;
    // Asks for each object by itself: of two chosen things, one may be in the list already, and
    // the other still counts as left over.
    return picked.objects.some((one) => !isAssigned({ ...picked, objects: [one] }, this.rows()));
  }

  /** Removes rows. Stored ones are deleted at the server, too. */
  protected async delAssignent(gone: readonly RuleRow[]): Promise<void> {
    // A row has a code once the server has stored it. If none has one, there is no question and no
    // request.
    const saved = gone.filter(({ code }) => code);
    const drop = (rows: readonly RuleRow[]) =>
      this.rows.update((all) => withoutRows(all, new Set(rows.map(({ key }) => key))));
    const nameOf = ({ objectID, objectName }: RuleRow) => `“${objectName || objectID}”`;
    const isMeant =
      !saved.length ||
      (await this.dialogs.confirm('DELETE_ASSIGNMENTS', {
        params: { count: saved.length },
        about: firstNames(gone, nameOf, this.say), // some ticks may stand on other pages
        button: 'DELETE',
        isDanger: true,
      }));
    if (!isMeant) return;
    // Rows that were never stored go at once, whatever becomes of the requests for the others.
    drop(gone.filter(({ code }) => !code));
    // Deletes one after the other, and takes each row out of the list once its own reply is good.
    // If the second of three fails, the first is gone, and the second and third stay in the list
    // and can be tried again.
    const remove = async () => {
      for (const row of saved) {
        const request = this.ruleService.delAssignent({
          Ref_Domain_ID: this.domainID(),
          AudienceAssignment_Code: row.code,
          Flag: 'DELETE',
        });
        if (!this.page().tell(await firstValueFrom(request), ruleReplies)) return;
        drop([row]);
      }
    };
    if (saved.length) await this.page().run(place('delAssignent'), remove);
  }

  /**
   * Saves the second part in a fixed order. Each step can end it: saving the first part, finding
   * things chosen but not added, taking over what colleagues have changed, and checking the fields
   * and then the rows. The checks come after the takeover, since that can bring in faults of its
   * own.
   */
  protected async addRuleAssignments(): Promise<void> {
    if (!(await this.saveOpen()())) return;
    if (this.isLeft()) {
      this.alertService.error('RULE_LEFT', true);
      return;
    }
    if (!(await this.page().run(place('getTargetedAudienceData'), () => this.takeOver()))) return;
    // The action does nothing, as submit is used here for its checks: it resolves with false if a
    // field has a fault. The request is sent further down, after the rows are checked as well.
    if (!(await submit(this.form, { action: () => Promise.resolve() }))) {
      // The fields are still locked, and take no focus.
      afterNextRender(() => showFirstFault(this.form), { injector: this.injector });
      return;
    }
    if (this.grid()?.hasFaults(this.rows())) {
      // The fault may be on another page of the list.
      this.alertService.error('RULE_ROWS_WRONG', true);
      return;
    }
    const save = async () => {
      const request = this.ruleService.assignRuleTargetAudience(this.record());
      const reply = await firstValueFrom(request);
      const text = [replyText(reply).trim(), ...this.lacks()].join('\n');
      // The entry under “*” comes last and so replaces one from ruleReplies. It shows the server's
      // own text, with a line for each reason why the rule gives less than expected.
      const replies: ReplyTable = { ...ruleReplies, '*': { type: 'success', keep: true, text } };
      if (!this.page().tell(reply, replies)) return;
      this.hasSaved = true;
      this.stored.reload(); // new rows have codes now
      this.saved.emit();
    };
    // A save has all that the rule assigns, so a second one adds nothing twice.
    await this.entered.send(() => this.page().run(place('addRuleAssignments'), save));
    window.scrollTo({ top: 0 });
  }

  /** Why people get nothing, or not all, though the rule is saved. */
  private lacks(): string[] {
    // An inactive rule with one row that gives nothing gets two lines; an active one whose rows
    // all give something gets none.
    const idle = this.rows().filter(givesNothing);
    const names = firstNames(idle, ({ objectID, objectName }) => objectName || objectID, this.say);
    return [
      ...(this.isActive() ? [] : [this.say('RULE_INACTIVE')]),
      ...(names ? [this.say('RULE_GIVES_NOT', { names })] : []),
    ];
  }

  /** Shows what colleagues have changed since: it may lack something, such as a first day. */
  private async takeOver(): Promise<true> {
    // Asks anew about audiences and conditions at the same time, and puts the codes from both into
    // one list, which both fields are checked against.
    const gone = await Promise.all(this.findGone.map((find) => find()));
    this.gone.set(gone.flat());
    const latest = (await ask(this.loadStored())) ?? nothing;
    // Three states are compared: as opened, as entered here, and the latest. The first two must be
    // read before `stored` is set, which would reset them.
    const opened = this.stored.value();
    const entered = this.form().value();
    const { audience, condition, filter } = overLatest(entered, opened, latest);
    // Not by their codes: a save that got no answer may have stored the new ones.
    const idOf = ({ moduleCode, objectID }: RuleRow) => `${moduleCode} ${objectID}`;
    const rows = rowsOverLatest(this.rows(), opened.rows, latest.rows, idOf);
    // Resets the form and the rows to the latest state, so the merged values must be set after it.
    this.stored.set(latest);
    this.form().value.set({
      // While nothing is assigned, the server may not tell these.
      audience: audience || entered.audience,
      condition: condition || entered.condition,
      filter: filter || entered.filter,
    });
    this.rows.set(rows);
    // Lets the caller tell a finished takeover from a failed run, which doesn't resolve with true.
    return true;
  }

  private record() {
    const { audience, condition, filter } = this.form().value();
    return {
      Created_By: this.page().visitor.userCode,
      Ref_Domain_ID: this.domainID(),
      Rule_Code: this.code(),
      Audience_Code: audience,
      RuleCondition_Code: condition,
      Rules_Data: rulesData(this.rows(), this.isProgressive() ? filter : undefined),
      Flag: 'INSERT',
    };
  }

  /**
   * Loads the stored assignments, for the first view and again before each save. A new rule that
   * hasn't been saved yet is answered without a request.
   */
  private loadStored(): Observable<typeof nothing> {
    if (this.isNew() && !this.hasSaved) return of(nothing);
    return this.ruleService
      .getTargetedAudienceData({
        Ref_Domain_ID: this.domainID(),
        Rule_Code: this.code(),
        Flag: 'SELECT',
      })
      .pipe(
        map(([first]): typeof nothing => {
          const data = first?.Data ?? [];
          // The filter comes with the rows, and the last one's is taken. Without rows it is empty,
          // as are the audience and the condition if the reply has no entry.
          return {
            audience: first?.Audience_Code ?? '',
            condition: first?.Rule_Condition_Code ?? '',
            filter: data.at(-1)?.OnBasisOf ?? '',
            rows: data.map((row, i) => {
              // Without a code, the place in the list serves as the key: “0” for the first row.
              // `typed` starts empty, as nothing has been entered.
              const object = readRuleObject(row);
              return { ...object, key: object.code || String(i), typed: {} };
            }),
          };
        }),
      );
  }

  private choices(name: string, request: () => Observable<{ id: string; text: string }[]>) {
    return load(place(name), request, []);
  }
}
