/*
 * Reads a coupon into a form, checks it, and stores the form together with its learning paths as
 * one record. The form, the granted paths and the switch between reading and changing all follow
 * the `coupon` input, so another coupon resets them. `addCouponCode` submits the form, whose
 * validator takes its faults from `couponFaults`; if there are none, `save` checks the paths and
 * sends the record. A change is merged with the latest stored coupon first, while a new coupon or
 * a copy is sent as entered.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { form, FormField, submit, validateTree } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { Entered, untaken } from '#core/leaving';
import { load } from '#core/load';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { CouponRow } from '#protocol/audiences/coupons';
import { dayText } from '#protocol/dates';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { DayField } from '#ui/day-field/day-field';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest, rowsOverLatest } from '#ui/edit-form/over-latest';
import { FileField } from '#ui/file-field/file-field';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { Lock } from '#ui/form-row/lock';
import { Waiting } from '#ui/load-failed/waiting';
import { type TickChange, TickList } from '#ui/tick-list/tick-list';
import {
  certificateParts,
  certificates,
  couponFaults,
  couponFiles,
  type CouponForm,
  couponRecord,
  grantedPath,
  type GrantedPath,
  pathFaults,
  readCoupon,
  validityParts,
} from './coupon-form';
import { CouponManagementService } from './coupon-management.service';

/**
 * The fields that can have a fault. Each name has to exist both in the form and in the result of
 * `couponFaults`; a fault under a name that is missing here would not stop the form from being
 * submitted.
 */
const parts = ['code', 'count', 'startDay', 'endDay', 'days', 'logo', 'background'] as const;

/**
 * The form of a coupon. A stored one can first only be read, until the user changes or copies it.
 */
@Component({
  selector: 'app-coupon-editor',
  templateUrl: './coupon-editor.html',
  imports: [
    AdminGrid,
    DayField,
    FileField,
    FormField,
    FormRow,
    Lock,
    TickList,
    TranslatePipe,
    Waiting,
  ],
})
export class CouponEditor {
  private readonly alertService = inject(AlertService);
  private readonly couponService = inject(CouponManagementService);
  private readonly say = injectSay();
  protected readonly list = inject(FormHost);

  /** The coupon; undefined for a new one. */
  readonly coupon = input<CouponRow>();

  protected readonly page = computed(() => this.list.page());
  protected readonly certificates = certificates;
  protected readonly files = couponFiles;

  /** The learning paths on offer. The form waits for them, since a coupon would lose its own. */
  protected readonly offered = load(
    ['AudienceManagement', 'RuleCondition', 'getModuleListForRuleCondition'],
    () =>
      this.couponService.getLearningPaths(this.page().visitor.domainID).pipe(
        map((rows) =>
          rows.map(({ Expiry, ID, Name }) => ({
            id: String(ID),
            text: Name ?? String(ID),
            isExpired: Boolean(Expiry),
          })),
        ),
      ),
    [],
  );
  /**
   * `flatMap` drops the paths that haven't expired, since an empty list adds nothing to the set.
   */
  protected readonly expired = computed(
    () => new Set(this.offered.value().flatMap(({ id, isExpired }) => (isExpired ? id : []))),
  );

  protected readonly form = form(
    linkedSignal(() => readCoupon(this.coupon())),
    (path) =>
      validateTree(path, ({ value, fieldTree }) => {
        // The stored code is passed along so that a short one stays valid until it is edited: a
        // stored AB12 passes, but changing it to AB13 asks for 6 characters.
        const faults = couponFaults(value(), readCoupon(this.coupon()).code);
        return parts.flatMap((part) => {
          const message = faults[part];
          return message ? { kind: 'coupon', message, fieldTree: fieldTree[part] } : [];
        });
      }),
    { submission: { action: () => this.save() } },
  );
  /**
   * Is taken once, when the editor is created, and doesn't move on at midnight.
   */
  private readonly today = dayText(new Date());
  /** The earliest day for the coupon's start. A stored one may have begun before today. */
  protected readonly earliest = computed(() => {
    const { startDay } = readCoupon(this.coupon());
    // Days written year first sort as text. With today 2026-03-05, a stored start of 2026-03-01
    // gives 2026-03-01, while a later start or none gives today.
    return startDay && startDay < this.today ? startDay : this.today;
  });

  /**
   * `pathsOf` also reads the paths on offer, so this is worked out anew when they arrive, as well
   * as for another coupon. Changes made to the rows before that would be lost.
   */
  protected readonly granted = linkedSignal(() => this.pathsOf(this.coupon()));
  protected readonly ticked = computed(() => new Set(this.granted().map(({ id }) => id)));
  protected readonly grantedRows = rowsAtHand(this.granted);
  protected readonly columns: readonly GridColumn<GrantedPath>[] = [
    { field: 'name', title: 'COUPON_PATH' },
    {
      field: 'expiry',
      title: 'COUPON_PATH_DAYS',
      // The cell's value is kept as text, so that a wrong entry stays visible and `pathFaults` can
      // report it.
      change: ({ id }, expiry) => this.changePath(id, { expiry: String(expiry) }),
      fault: (path) => pathFaults(path).expiry,
    },
    {
      field: 'due',
      title: 'COUPON_PATH_DUE',
      change: ({ id }, due) => this.changePath(id, { due: String(due) }),
      fault: (path) => pathFaults(path).due,
    },
    {
      field: 'isCatalogue',
      title: 'MAPPING_CATALOGUE',
      change: ({ id }, isOn) => this.changePath(id, { isCatalogue: isOn === true }),
    },
    {
      field: 'isRecommended',
      title: 'COUPON_PATH_RECOMMENDED',
      change: ({ id }, isOn) => this.changePath(id, { isRecommended: isOn === true }),
    },
  ];
  protected readonly commands: readonly RowCommand<GrantedPath>[] = [
    {
      title: 'REMOVE',
      icon: 'delete',
      // Sets a new array rather than changing the old one, so that the ticks and the grid, which
      // derive from this signal, follow.
      act: ({ id }) => this.granted.update((paths) => paths.filter((path) => path.id !== id)),
    },
  ];

  /**
   * Covers the granted paths too, because they are kept outside the form. Without the right to
   * edit, the result is a plain false that no entry can alter.
   */
  protected readonly entered = new Entered(
    () => this.page().can('edit') && [this.form().value(), untaken(this.form), this.granted()],
  );

  /**
   * The coupon's code before a change, "" for a new one; undefined while a stored coupon can only
   * be read.
   */
  protected readonly changedCode = linkedSignal<string | undefined>(() => {
    // This read only makes the signal depend on the coupon. Without it, a coupon opened next would
    // stay in the changing state of the one before.
    this.coupon();
    return undefined;
  });
  /**
   * A new coupon has no `changedCode` either, so the input has to be checked as well; otherwise
   * its form could not be filled in.
   */
  protected readonly isShown = computed(
    () => this.coupon() !== undefined && this.changedCode() === undefined,
  );

  /** Called when the first day changes: clears the last one. */
  protected startDateEvent(): void {
    // An end chosen earlier could now lie before the new start, which `couponFaults` refuses.
    this.form.endDay().value.set('');
  }

  protected editMaster(): void {
    // Having a code here does two things: it unlocks the form, and it makes `save` change the
    // stored coupon instead of creating one.
    this.changedCode.set(this.form.code().value());
  }

  protected masterCancelClick(): void {
    // Has to come before the next line, which clears the code that is put back here.
    this.form.code().value.set(this.changedCode()?.trim() ?? '');
    this.changedCode.set(undefined);
  }

  /** Adds and removes learning paths. The tick for all leaves out expired ones. */
  protected addRemoveLPs({ value, isAll }: TickChange): void {
    // Paths that were already granted keep their rows, with the days and switches entered so far.
    const before = new Map(this.granted().map((path) => [path.id, path]));
    const names = new Map(this.offered.value().map(({ id, text }) => [id, text]));
    // With path 1 granted and 1 and 2 expired, a tick for all of 1, 2 and 3 gives 1 and 3. Ticking
    // 2 by itself still grants it. A path that is ticked again after its removal starts from the
    // coupon's stored details, not from what was typed before.
    this.granted.set(
      [...value]
        .filter((id) => before.has(id) || !isAll || !this.expired().has(id))
        .map((id) => before.get(id) ?? grantedPath(id, names.get(id) ?? id, this.coupon())),
    );
  }

  protected async addCouponCode(): Promise<void> {
    const isRight = await submit(this.form);
    if (!isRight) showFirstFault(this.form);
  }

  private async save(): Promise<void> {
    // The grid's cells aren't part of the form's validation, so a submit that passes can still
    // have a faulty path. The first one is named in the message, and nothing is sent.
    const faulty = this.granted().find((path) => Object.values(pathFaults(path)).some(Boolean));
    if (faulty) {
      this.alertService.error(this.say('COUPON_PATH_FAULT', faulty));
      return;
    }
    // Without a remembered code the coupon is new or a copy, and `couponRecord` gives it the ID 0.
    const isNew = this.changedCode() === undefined;
    const { domainID } = this.page().visitor;
    const assign = (entered: CouponForm, paths: readonly GrantedPath[], stored?: CouponRow) =>
      this.couponService.assignCouponCode(
        couponRecord(entered, paths, stored, { domainID, isNew }),
      );
    // Read before anything is sent, so that later typing can't mix into the record that `change`
    // builds once the latest coupon is there.
    const [entered, paths, opened] = [this.form().value(), this.granted(), this.coupon()];
    const change = (latest?: CouponRow) => {
      // Three states meet here: what was opened, what is stored now, and what was entered. The
      // paths are matched by their ID. The two lists of parts name fields that belong together,
      // such as the start and end of the validity.
      const [before, now] = [readCoupon(opened), readCoupon(latest)];
      return assign(
        overLatest(entered, before, now, validityParts, certificateParts),
        rowsOverLatest(paths, this.pathsOf(opened), this.pathsOf(latest), ({ id }) => id),
        latest,
      );
    };
    // An empty reply counts as a failure. The last entry takes the replies that the others don't
    // name.
    const replies: ReplyTable = {
      COUPONCODEEXISTS: { type: 'error', text: 'COUPONCODEALREADYEXISTS' },
      '': { type: 'error' },
      '*': { type: 'success', text: isNew ? 'COUPONCODEADDED' : 'COUPONCODEMODIFIEDSUCCESSFULLY' },
    };
    // A new coupon has nothing to be merged with, so its request is ready at once. For a change
    // the function itself is handed over, to be called with the latest coupon.
    const request = isNew ? assign(entered, paths, opened) : change;
    await this.list.save('addCouponCode', request, replies, undefined, isNew);
    window.scrollTo({ top: 0 });
  }

  private pathsOf(coupon: CouponRow | undefined): readonly GrantedPath[] {
    // The names come from the same offer for whichever coupon is read, so a merge compares rows
    // that differ only in what the coupons store.
    const names = new Map(this.offered.value().map(({ id, text }) => [id, text]));
    // A path that is no longer on offer stays, and shows its number.
    return (coupon?.couponObjects ?? []).map(({ objectID }) => {
      // IDs are compared as text throughout the editor, as those on offer are turned into text
      // too.
      const id = String(objectID);
      return grantedPath(id, names.get(id) ?? id, coupon);
    });
  }

  private changePath(id: string, change: Partial<GrantedPath>): void {
    // Only the row with this ID becomes a new object. An ID that is no longer granted changes
    // nothing.
    this.granted.update((paths) =>
      paths.map((path) => (path.id === id ? { ...path, ...change } : path)),
    );
  }
}
