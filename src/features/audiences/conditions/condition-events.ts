/*
 * Keeps a working copy of a condition's events, which the user changes through one entry form
 * before saving them all together. `stored` holds what the server has, `events` the copy with the
 * open changes, and `choice` and `form` the entry. `addRuleCondToGrid` checks the entry and moves
 * it into `events`; `addRuleConditionEvents` saves the name first, then merges the list with the
 * latest one and sends it. Deleting is the exception, as it goes to the server at once. Each row's
 * `saved` links it to the stored events it stands for.
 */
import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { form, FormField, submit, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, of } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Entered, untaken } from '#core/leaving';
import { load } from '#core/load';
import { injectSay } from '#core/say';
import { whenDone } from '#core/when-done';
import { RuleConditionService } from '#data/audiences/rule-condition.service';
import {
  type ConditionEvent,
  criterionText,
  deletedEvent,
  eventLists,
  readConditionEvent,
} from '#protocol/audiences/conditions';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { dayOrder } from '#ui/day-field/day-input';
import { RangeField } from '#ui/day-field/range-field';
import { FormHost } from '#ui/edit-form/form-host';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { noObjects, pickedIn, type PickedObjects } from '#ui/object-picker/object-choice';
import { ObjectPicker } from '#ui/object-picker/object-picker';
import { addEvent, type ConditionRow, eventsOverLatest, isDuplicate } from './condition-rows';
import { eventColumns } from './event-columns';

/**
 * The empty count doesn't pass the form's check, so a cleared form can't be added by mistake.
 */
const emptyEntry = {
  count: '',
  daysAfterLogin: '',
  criterion: { from: '', to: '' },
  login: { from: '', to: '' },
};

interface Fault {
  readonly text: string;
  /**
   * The number for the message: how many objects can be chosen at most, or how many are still
   * missing.
   */
  readonly count?: number;
}

/** The events of a condition: a list, and below it the form for one event. */
@Component({
  selector: 'app-condition-events',
  templateUrl: './condition-events.html',
  styles: `
    @layer page {
      h2 {
        margin-block-end: var(--s1);
      }
      .fields {
        margin-block-end: var(--s3);
      }
    }
  `,
  imports: [AdminGrid, FormField, FormRow, ObjectPicker, RangeField, TranslatePipe],
})
export class ConditionEvents {
  private readonly alertService = inject(AlertService);
  private readonly conditionService = inject(RuleConditionService);
  private readonly dialogs = inject(ConfirmDialogService);
  /**
   * Used for showing days as well as for the bodies of saves and deletions, so that both go by the
   * same order.
   */
  private readonly order = dayOrder();
  protected readonly list = inject(FormHost);
  private readonly picker = viewChild(ObjectPicker);
  private readonly entryPlace = viewChild<ElementRef<HTMLElement>>('entry');

  readonly code = input.required<string>();
  /** Whether the condition has no stored events yet. */
  readonly isNew = input(false);
  /** Saves a changed name, which would be lost with the form. */
  readonly saveOpen = input.required<() => Promise<boolean>>();

  protected readonly page = computed(() => this.list.page());
  protected readonly withoutTypes = [
    'UserModule',
    'FrontEnd',
    'Accomplishment',
    'Points',
    'Forum',
    'Classroom_Training',
    'Library',
  ];
  /**
   * A condition without stored events starts with an empty list and sends no request.
   */
  protected readonly stored = load(
    ['AudienceManagement', 'RuleCondition', 'getRuleConditionEventList'],
    () => (this.isNew() ? of([]) : this.loadStored()),
    [],
  );
  /**
   * Changes to the list stay in this copy. Whenever `stored` gets a new value the copy is replaced
   * by it, and open changes are gone.
   */
  private readonly events = linkedSignal<readonly ConditionRow[]>(() => this.stored.value());
  /**
   * The grid gets the loading state of `stored` but the rows of the working copy.
   */
  protected readonly rows = { ...this.stored, value: this.events };
  protected readonly columns = eventColumns(this.order, injectSay());
  protected readonly commands: readonly RowCommand<ConditionRow>[] = [
    { title: 'EDIT', icon: 'edit', act: (row) => this.bindCondition(row) },
    { title: 'DELETE', icon: 'delete', act: (row) => this.delEvent(row) },
  ];

  /** The row in the form; undefined for a new one. */
  protected readonly edited = signal<ConditionRow | undefined>(undefined);
  protected readonly choice = signal(noObjects);
  protected readonly fault = signal<Fault | undefined>(undefined);
  /**
   * A count needs a digit other than zero: "3" and "03" pass, "0" and an empty text don't. The
   * days may be empty, since that pattern accepts no digits at all.
   */
  protected readonly form = form(signal(emptyEntry), (entry) => {
    validate(entry.count, ({ value }) =>
      /^0*[1-9]\d*$/.test(value().trim())
        ? undefined
        : { kind: 'count', message: 'EVENT_NO_COUNT' },
    );
    validate(entry.daysAfterLogin, ({ value }) =>
      /^\d*$/.test(value().trim()) ? undefined : { kind: 'number', message: 'NO_NUMBER' },
    );
  });

  /**
   * Without the right to edit this gives false in place of the list of unsaved rows.
   */
  private readonly entered = new Entered(
    () => this.page().can('edit') && this.events().filter(isOpen),
  );
  /**
   * The values in the form, which another row would replace. Merely looking at a row changes
   * nothing.
   */
  private readonly entry = new Entered(() => [
    this.form().value(),
    untaken(this.form),
    pickedIn(this.choice()),
  ]);

  /**
   * Puts a row into the form, once the user agrees to give up what is there. The row itself stays
   * in the list and is replaced only by `addRuleCondToGrid`.
   */
  private async bindCondition(row: ConditionRow): Promise<void> {
    if (!(await this.entry.mayLeave())) return;
    this.cancel();
    this.edited.set(row);
    // An `objectIDs` of "0" means that no objects are named, so it becomes an empty list; "12,15"
    // becomes the two ids "12" and "15".
    this.choice.set({
      ...noObjects,
      type: row.type,
      module: row.moduleCode,
      event: row.eventCode,
      isAll: row.isAll,
      ids: row.objectIDs === '0' ? [] : row.objectIDs.split(','),
    });
    const { count, criterion, daysAfterLogin, login } = row;
    this.form().value.set({ count, criterion, daysAfterLogin, login });
    // Has to follow the filling of both the choice and the form, so that the row's own values
    // don't count as something entered.
    this.entry.forget();
    this.entryPlace()?.nativeElement.focus();
  }

  /** Clears the form. */
  protected cancel(): void {
    this.edited.set(undefined);
    this.choice.set(noObjects);
    this.fault.set(undefined);
    // Resets the values and the dirty mark together; `isEntered` would otherwise still report an
    // event.
    this.form().reset(emptyEntry);
    this.entry.forget();
  }

  /** Adds the event in the form to the list, or replaces its row. */
  protected async addRuleCondToGrid(): Promise<void> {
    this.fault.set(undefined);
    // `submit` is used for its checks alone: it marks the fields as touched and gives false if one
    // is invalid. The action has nothing to send.
    if (!(await submit(this.form, { action: () => Promise.resolve() }))) {
      showFirstFault(this.form);
      return;
    }
    const picked = this.picker()?.picked();
    if (!picked) return;
    const event = this.eventOf(picked);
    const edited = this.edited();
    // Rows are compared by identity, so `edited` has to be the very object in the list and not a
    // copy.
    const others = this.events().filter((row) => row !== edited);
    // Faults of the entry itself come first; only an entry without them is compared with the other
    // rows.
    const fault =
      this.faultOf(picked) ??
      (isDuplicate(event, others, Boolean(edited)) ? { text: 'EVENT_DUPLICATE' } : undefined);
    if (fault) {
      this.fault.set(fault);
      return;
    }
    // A changed row keeps its `saved`, since deleting and merging need to know which stored events
    // it replaces. A new event may instead be joined to a row that is there already, as `addEvent`
    // decides.
    this.events.update((rows) =>
      edited
        ? rows.map((row) => (row === edited ? { ...event, saved: edited.saved } : row))
        : addEvent(rows, event),
    );
    this.cancel();
  }

  /** Whether the form has an event that isn't in the list yet. */
  protected isEntered(): boolean {
    const { event, ids, isAll } = this.choice();
    const isPicked = Boolean(event) || isAll || ids.length > 0;
    return this.edited() !== undefined || isPicked || this.form().dirty();
  }

  /**
   * With a count of 5 and 3 selectable objects the fault is too many, with the number 3. With a
   * count of 3 and one object picked it is too few, with the number 2. The second check is left
   * out when all objects are chosen.
   */
  private faultOf(picked: PickedObjects): Fault | undefined {
    const count = Number(this.form.count().value());
    const { event, hasObjects, isAll, objects, selectable, type } = picked;
    if (hasObjects && count > selectable) return { text: 'EVENT_TOO_MANY', count: selectable };
    // A forum is the one type that may go without an event.
    if (!event && type !== 'Forum') return { text: 'EVENT_MISSING' };
    const missing = count - objects.length;
    return hasObjects && !isAll && missing > 0
      ? { text: 'EVENT_TOO_FEW', count: missing }
      : undefined;
  }

  private eventOf({ hasObjects, objects, ...picked }: PickedObjects): ConditionEvent {
    const { count, criterion, daysAfterLogin, login } = this.form().value();
    // Ids are listed only for objects picked one by one. In the other cases "0" takes their place,
    // which `bindCondition` reads back as an empty list.
    const isNamed = hasObjects && !picked.isAll;
    return {
      type: picked.type,
      moduleCode: picked.moduleCode,
      moduleName: picked.moduleName,
      objectIDs: isNamed ? objects.map(({ id }) => id).join() : '0',
      objectNames: isNamed ? objects.map(({ name }) => name).join() : '',
      isAll: picked.isAll,
      eventCode: picked.event?.id ?? '',
      eventName: picked.event?.text ?? '',
      count: count.trim(),
      daysAfterLogin: daysAfterLogin.trim(),
      criterion: { from: criterionText(criterion.from), to: criterionText(criterion.to) },
      login,
    };
  }

  /** Deletes an event, at the server, too. */
  private async delEvent(row: ConditionRow): Promise<void> {
    const params = { name: row.eventName || row.moduleName };
    const isMeant = await this.dialogs.confirm('DELETE_EVENT', {
      params,
      button: 'DELETE',
      isDanger: true,
    });
    if (!isMeant) return;
    // A row can stand for several stored events, as when "all objects" has replaced earlier
    // choices, and each needs a deletion of its own. A row that was never saved is sent itself.
    const stored = row.saved?.length ? row.saved : [row];
    await this.page().run('delEvent', async () => {
      for (const event of stored) {
        const body = { ...this.head(), ...deletedEvent(event, this.order) };
        const request = this.conditionService.delRuleConditionEventMap(body);
        // If the event was never saved, the server's reply doesn't matter.
        await (row.saved?.length ? whenDone(request) : firstValueFrom(request));
      }
      this.events.update((rows) => rows.filter((one) => one !== row));
      // The form can't keep a row that has left the list, as there would be nothing to replace.
      if (this.edited() === row) this.cancel();
      this.alertService.success('RULECONDITIONEVENTDELETED', true);
    });
  }

  protected async addRuleConditionEvents(): Promise<void> {
    // The events are sent under the condition's code, so a name that couldn't be saved stops
    // everything here.
    if (!(await this.saveOpen()())) return;
    if (this.isEntered()) {
      await this.addRuleCondToGrid();
      // A successful addition ends with `cancel`, which empties the form. If something is still
      // entered, the addition failed, and saving now would leave that event out.
      if (this.isEntered()) {
        this.alertService.error('EVENT_OPEN', true);
        return;
      }
    }
    const save = async () => {
      // Held for the whole save, because `isMerged` looks for these same row objects in the merged
      // list.
      const own = this.events();
      const events = await this.overLatest(own);
      const body = { ...this.head(), ...eventLists(events, this.order) };
      await whenDone(this.conditionService.addRuleConditionEventMap(body));
      // What colleagues have chosen has its names only at the server.
      const isMerged = events.some((row) => !own.includes(row));
      // By now the events are saved, so a failed reading gives null instead of an error, and the
      // list that was sent is shown. An empty list from the server is truthy and is taken as it
      // is.
      const stored = isMerged && (await ask(this.loadStored()).catch(() => null));
      // Also resets `events`, which follows `stored`, so that no row counts as changed any more.
      this.stored.set(stored || events.map(asSaved));
      this.alertService.success('RULECONDITIONEVENTMAPPINGINSERTED', true);
    };
    await this.entered.send(() => this.page().run('addRuleConditionEvents', save));
    window.scrollTo({ top: 0 });
  }

  private loadStored() {
    return this.conditionService
      .getRuleConditionEventList(this.code(), this.page().visitor.domainID)
      .pipe(map((rows) => rows.map((row) => asSaved(readConditionEvent(row)))));
  }

  private async overLatest(own: readonly ConditionRow[]): Promise<readonly ConditionRow[]> {
    const opened = this.stored.value();
    // Nothing was stored when the form was opened, so there is nothing to merge. After a first
    // save `stored` has rows, and later saves do merge.
    if (this.isNew() && !opened.length) return own;
    return eventsOverLatest(own, opened, (await ask(this.loadStored())) ?? []);
  }

  private head() {
    const { domainID, userCode } = this.page().visitor;
    return { Created_By: userCode, Ref_Domain_ID: domainID, Rule_Condition_Code: this.code() };
  }
}

/** Whether a row has changes that aren't saved yet. */
function isOpen({ saved = [], ...event }: ConditionRow): boolean {
  // A new row has an empty `saved`, and "[]" differs from the text of a list with one event, so it
  // counts as open. So does a row that stands for two stored events. The comparison depends on the
  // order of the keys, too.
  return JSON.stringify(saved) !== JSON.stringify([event]);
}

/**
 * The old `saved` is taken off first; it would otherwise be nested in the new one and make the row
 * look changed.
 */
function asSaved({ saved: _, ...event }: ConditionRow): ConditionRow {
  return { ...event, saved: [event] };
}
