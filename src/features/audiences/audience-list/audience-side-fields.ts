/*
 * Offers the fields for one side of an audience and writes into the field tree it is given,
 * without a copy of its own, so changes reach the parent's form directly. The picked users and
 * ticked values are read from that tree, and the method set puts a whole new set back. What stays
 * on offer and which masters are open is worked out when the masters arrive, not after a tick.
 */
import { Component, computed, input, linkedSignal, untracked } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import type { AuthorityUser } from '#protocol/audiences/audiences';
import type { AudienceSide } from '#protocol/audiences/definition';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import { RangeField } from '#ui/day-field/range-field';
import { PastedList } from '#ui/fields/pasted-list';
import { FormRow } from '#ui/form-row/form-row';
import { MasterPicker } from '#ui/master-picker/master-picker';
import { narrowMasters, ticksIn } from '#ui/master-picker/narrow-masters';
import { TickList } from '#ui/tick-list/tick-list';

/** The fields for one side of an audience: the people whom it includes, or leaves out. */
@Component({
  selector: 'app-audience-side-fields',
  templateUrl: './audience-side-fields.html',
  styles: `
    @layer page {
      :host {
        display: grid;
        gap: var(--s3);
      }
    }
  `,
  imports: [FormField, FormRow, MasterPicker, PastedList, RangeField, TickList, TranslatePipe],
})
export class AudienceSideFields {
  /** A word for the side, which makes the ids of its fields unique. */
  readonly side = input.required<string>();
  readonly fields = input.required<FieldTree<AudienceSide>>();
  readonly masters = input.required<readonly MasterFilterGroup[]>();
  readonly authorities = input.required<readonly AuthorityUser[]>();
  /** Users on the other side. Nobody can be on both. */
  readonly taken = input.required<ReadonlySet<string>>();

  /**
   * The constant assertion keeps the names as literal types, so they can serve as keys of the
   * side's fields.
   */
  protected readonly texts = [
    { name: 'names', label: 'AUDIENCE_NAMES' },
    { name: 'emails', label: 'AUDIENCE_EMAILS' },
    { name: 'typedCodes', label: 'AUDIENCE_CODES' },
  ] as const;
  protected readonly ranges = [
    { name: 'joined', label: 'AUDIENCE_JOINED' },
    { name: 'registered', label: 'AUDIENCE_REGISTERED' },
  ] as const;
  /**
   * Ids become strings to match those in taken. Somebody picked on the other side disappears here,
   * and returns when released there.
   */
  protected readonly people = computed(() => {
    const taken = this.taken();
    return this.authorities()
      .map(({ Ref_User_Id, User_Code }) => ({ id: String(Ref_User_Id), text: User_Code }))
      .filter(({ id }) => !taken.has(id));
  });
  protected readonly picked = computed(() => this.fields().authorities().value());
  protected readonly ticked = computed(() => this.fields().ticked().value());
  /**
   * Stored values that don't fit together. They stay on offer, while all others depend on the
   * choice as usual.
   */
  protected readonly kept = linkedSignal<readonly MasterFilterGroup[], ReadonlySet<string>>({
    source: this.masters,
    computation: (masters) => {
      // Read untracked, or unticking a kept value would run this again and take the value off the
      // offer at once.
      const ticked = untracked(this.ticked);
      const fitting = narrowMasters(masters, ticked).ticked;
      // If 1, 2 and 3 are ticked and narrowing retains 1 and 2, the set holds just 3.
      return new Set([...ticked].filter((id) => !fitting.has(id)));
    },
  });
  protected readonly open = linkedSignal<readonly MasterFilterGroup[], ReadonlySet<string>>({
    source: this.masters,
    computation: (masters) => {
      const ticked = untracked(this.ticked);
      // A master starts open if at least one of its values is ticked. Later ticks change nothing
      // here, but newly loaded masters start it over.
      const begun = masters.filter((master) => ticksIn(master, ticked).length > 0);
      return new Set(begun.map(({ KeyID }) => String(KeyID)));
    },
  });

  protected set(name: 'authorities' | 'ticked', ids: ReadonlySet<string>): void {
    // Needs a new set instead of an altered one, since a signal compares objects by identity and
    // would not notice the change.
    this.fields()[name]().value.set(ids);
  }
}
