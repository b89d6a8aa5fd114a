/*
 * Lets one add, edit and delete the conditions of a badge rule, with a form for one condition
 * above the loaded list. The signal edited decides what a save does: an empty code adds, any other
 * code updates that condition. Opening a row reads its details, clears the form and then fills it,
 * keeping the details in stored. An update reads the details again and merges them with the stored
 * ones and the entries. Adding, updating and deleting reload the list even after a failure, while
 * changed is emitted only on success.
 */
import {
  Component,
  computed,
  inject,
  Injector,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Entered } from '#core/leaving';
import { load } from '#core/load';
import { NotThere } from '#core/refusal';
import { whenDone } from '#core/when-done';
import {
  type BadgeConditionBody,
  type BadgeConditionDetails,
  type BadgeConditionRow,
  countsAll,
} from '#protocol/community/badge-rules';
import { listOf } from '#protocol/list-of';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { whenDeleted } from '#ui/lists/gone-rows';
import { noObjects, pickedIn } from '#ui/object-picker/object-choice';
import { ObjectPicker, type PickerLog } from '#ui/object-picker/object-picker';
import { idsIn } from '#ui/pick-tree/pick-rows';
import { BadgeRuleDataService } from './badge-rule-data.service';
import type { SectionName } from './badge-rule-editor';
import { injectConditionTexts } from './condition-columns';
import { conditionFault, namesObjects } from './condition-faults';
import { EditorSection } from './editor-section';
import { clicked, done, refused } from './rule-news';

/** The ids joined in the order of the list. Those that it no longer offers come last. */
function inOrder(ids: readonly string[], offered: readonly { readonly id: string }[] = []): string {
  // With A, B and C on offer, the ids C, A, X give "A,C,X": first those on offer in list order,
  // then the rest. The Set keeps the first of each duplicate. Ids on offer thus give the same text
  // whatever order they were ticked in, which matters when stored and entered values are compared.
  const known = offered.flatMap(({ id }) => (ids.includes(id) ? id : []));
  return [...new Set([...known, ...ids])].join();
}

const log: PickerLog = {
  module: 'BadgeManagement',
  component: 'RuleConfiguration',
  types: 'lodData',
  names: 'GetModuleNames',
  events: 'GetActivities',
  objects: 'GetCourses',
};

/** What has to be done, and how often. */
const taskParts = [
  ...(['NumberofActivities', 'Activity_Codes', 'AssignmentModule_Code'] as const),
  ...(['ObjectIDs', 'AllCourses'] as const),
] as const;

/**
 * The choice in an empty form, which covers all objects until something else is picked.
 */
const everything = { ...noObjects, isAll: true };

/** The conditions for a badge: a form for one, and the list of all. */
@Component({
  selector: 'app-badge-conditions',
  templateUrl: './badge-conditions.html',
  imports: [AdminGrid, EditorSection, FormRow, Lock, NumbersDirective, ObjectPicker, TranslatePipe],
})
export class BadgeConditions {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly injector = inject(Injector);
  private readonly list = inject(FormHost);
  private readonly service = inject(BadgeRuleDataService);
  /**
   * Undefined while the picker isn't in the view, which is why its lists and its choice are read
   * with "?.".
   */
  protected readonly picker = viewChild(ObjectPicker);

  readonly code = input.required<string>();
  readonly open = input.required<SectionName | undefined>();
  readonly opened = output<SectionName>();
  readonly toggled = output<SectionName>();
  readonly changed = output();

  protected readonly page = computed(() => this.list.page());
  protected readonly domainID = computed(() => this.page().visitor.domainID);
  protected readonly conditions = load(
    ['BadgeManagement', 'RuleConfiguration', 'LoadGrid'],
    () => this.service.RuleCondList(this.domainID(), this.code()),
    [],
  );
  protected readonly texts = injectConditionTexts(this.conditions.value, this.domainID);
  protected readonly log = log;
  protected readonly commands: readonly RowCommand<BadgeConditionRow>[] = [
    { title: 'EDIT', icon: 'edit', act: (row) => this.setData(row) },
    { title: 'DELETE', icon: 'delete', act: (row) => this.delData(row) },
  ];

  /** The code of the condition in the form; "" for a new one. */
  protected readonly edited = signal('');
  /** That condition as it was opened. */
  private stored?: BadgeConditionDetails;
  protected readonly choice = signal(everything);
  protected readonly count = signal('');
  protected readonly criterion = signal('');
  /**
   * Turns true at the first attempt to save, so that an untouched form shows no faults. reset
   * turns it off again.
   */
  private readonly isChecked = signal(false);
  /** Identifies the entry in the form. It changes each time the form is cleared. */
  private entry = {};
  /**
   * The values that count as unsaved input. Cancelling and opening another row both consult this
   * before they clear the form.
   */
  private readonly unsaved = new Entered(() => [
    pickedIn(this.choice()),
    this.count(),
    this.criterion(),
  ]);
  /**
   * Gathers what conditionFault checks. save reads its activities and picked from here too, so the
   * check and the request rest on the same values.
   */
  private readonly entered = computed(() => ({
    picked: this.picker()?.picked(),
    activities: this.choice().activities ?? [],
    count: this.count(),
    isStored: this.edited() !== '',
  }));
  /**
   * Computed from the current entries, so a fault disappears as soon as its field is corrected,
   * without another save.
   */
  private readonly fault = computed(() =>
    this.isChecked() ? conditionFault(this.entered()) : undefined,
  );

  /** The fault of a field, which shows until it is corrected. */
  protected faultAt(field: 'picked' | 'count'): string {
    const fault = this.fault();
    return fault?.field === field ? fault.text : '';
  }

  protected async cancel(): Promise<void> {
    if (await this.unsaved.mayLeave()) this.reset();
  }

  /**
   * Leaves stored alone. That does no harm, since it is used only while edited has a code, and
   * setData sets the two together.
   */
  private reset(): void {
    this.edited.set('');
    this.choice.set(everything);
    this.count.set('');
    this.criterion.set('');
    this.isChecked.set(false);
    // A new object differs from every earlier one, so the next condition counts as another entry
    // even if its values are the same.
    this.entry = {};
    this.unsaved.forget();
  }

  protected async save(): Promise<void> {
    const page = this.page();
    const code = this.edited();
    if (!code) page.log(clicked('SAVERULECOND', 'RULECONDSAVECLICKED'));
    // Must come before fault is read, which stays undefined until the form is marked as checked.
    this.isChecked.set(true);
    const fault = this.fault();
    const { activities, picked } = this.entered();
    if (fault) page.tell('', refused(fault.text));
    // Without a picker there is no picked, and nothing can be built even if no fault was found.
    if (fault || !picked) return;
    // Taken when save is called, so later changes to the form don't alter what is sent. The ids of
    // objects go along only if the choice names objects; otherwise the field is empty.
    const condition = {
      Ref_Domain_ID: this.domainID(),
      Rule_Code: this.code(),
      NumberofActivities: this.count().trim(),
      MinimumCriteria: this.criterion(),
      Activity_Codes: inOrder(activities, this.picker()?.events.value()),
      AssignmentModule_Code: picked.moduleCode,
      ObjectIDs: namesObjects(picked)
        ? inOrder(this.choice().ids, this.picker()?.objects.value())
        : '',
      AllCourses: picked.isAll ? (1 as const) : (0 as const),
    };
    // For an update the details are read here, right before sending, so that the merge starts from
    // the newest state on the server.
    const send = async () => {
      const request = code
        ? this.service.EditRuleConds({
            RuleCondition_Code: code,
            ...this.over(await this.detailsOf(code), condition),
          })
        : this.service.AddRuleConds(condition);
      // The list is reloaded after a failure too, since the server may have saved although the
      // answer was lost. A failure skips the steps below, so the entries stay in the form.
      await whenDone(request).finally(() => this.conditions.reload());
      this.reset();
      this.follow(`Rule Conditions ${code ? 'updated' : 'saved'} successfully!!!`);
      this.opened.emit('conditions');
    };
    // False for an update. For a new condition it is the entry object, which stays the same when a
    // failed save is tried again, because only reset replaces it.
    const adding = !code && this.entry;
    await this.unsaved.send(() => page.run(code ? 'UpdateRCond' : 'AddRCond', send, { adding }));
  }

  private follow(text: string): void {
    this.page().tell('', done(text));
    this.changed.emit();
  }

  private async detailsOf(code: string): Promise<BadgeConditionDetails> {
    // The reply is a list of which only the first element counts. An empty one means that the
    // condition is gone, and the error ends the opening or the update.
    const [details] = listOf(await ask(this.service.RuleConDetails(this.domainID(), code)));
    if (!details) throw new NotThere(`No condition ${code}`);
    return details;
  }

  /** The condition as colleagues have left it, with what was changed here. */
  private over(latest: BadgeConditionDetails, own: BadgeConditionBody) {
    // Brings both versions into the form's own notation, so that a number and its text don't look
    // like a change. Without a stored version the first stays undefined, and spreading that adds
    // nothing.
    const [before, now] = [this.stored, latest].map((one) => one && this.written(one));
    // Both versions start from own, so the domain and the rule code, which written leaves out, are
    // equal in all three.
    return overLatest(own, { ...own, ...before }, { ...own, ...now }, taskParts);
  }

  /** A stored condition as this form would save it. */
  private written(details: BadgeConditionDetails) {
    // Where the condition counts for all objects, ids that are still stored are dropped, so they
    // can't appear as a difference. A count of 3 becomes "3", and a missing one becomes "".
    const isAll = countsAll(details);
    const { events, objects } = this.picker() ?? {};
    return {
      NumberofActivities: String(details.NumberofActivities ?? ''),
      MinimumCriteria: String(details.MinimumCriteria ?? ''),
      Activity_Codes: inOrder(idsIn(details.Activity_Codes), events?.value()),
      AssignmentModule_Code: details.AssignmentModule_Code,
      ObjectIDs: isAll ? '' : inOrder(idsIn(details.ObjectIDs), objects?.value()),
      AllCourses: isAll ? (1 as const) : (0 as const),
    };
  }

  private async setData({ RuleCondition_Code }: BadgeConditionRow): Promise<void> {
    // Asked before anything is loaded. If the user wants to keep the entries, the row isn't
    // opened.
    if (!(await this.unsaved.mayLeave())) return;
    const fill = async () => {
      // Read before reset, so that a failed request leaves the form as it was.
      const details = await this.detailsOf(RuleCondition_Code);
      this.reset();
      this.stored = details;
      this.edited.set(RuleCondition_Code);
      this.count.set(String(details.NumberofActivities ?? ''));
      this.criterion.set(String(details.MinimumCriteria ?? ''));
      // The stored codes become lists of ids, the shape that save joins again with inOrder.
      this.choice.set({
        ...noObjects,
        type: details.Module_Type,
        module: details.AssignmentModule_Code,
        activities: idsIn(details.Activity_Codes),
        isAll: countsAll(details),
        ids: countsAll(details) ? [] : idsIn(details.ObjectIDs),
      });
      this.opened.emit('condition');
    };
    await this.page().run('setData', fill);
  }

  private async delData(row: BadgeConditionRow): Promise<void> {
    const { RuleCondition_Code } = row;
    const remove = async () => {
      const key = { Ref_Domain_ID: this.domainID(), Rule_Code: this.code(), RuleCondition_Code };
      // The reload hangs on the request itself, so it happens whether the deletion succeeds or
      // fails.
      const sent = whenDone(this.service.RemoveRuleCond(key));
      const deletion = sent.finally(() => this.conditions.reload());
      // The injector is passed along because a click handler runs outside an injection context,
      // where inject() isn't available.
      await whenDeleted(deletion, row, this.conditions, 'RuleCondition_Code', this.injector);
      // Only a form that holds the deleted condition is cleared, as an update would ask for a code
      // that is gone. Entries for another condition stay.
      if (this.edited() === RuleCondition_Code) this.reset();
      this.changed.emit();
      return this.page().tell('', done('Rule Conditions deleted successfully!!!'));
    };
    await this.dialogs.confirm('Do you wish to delete the selected Rule Condition?', {
      about: this.texts.nameOf(row),
      button: 'DELETE',
      isDanger: true,
      // Runs as the dialog's own action, so the result of confirm isn't needed here.
      act: () => this.page().run('delData', remove),
    });
  }
}
