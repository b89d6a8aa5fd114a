import { booleanAttribute, Component, computed, inject, input, model, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { injectSay } from '#core/say';
import { injectFindGone } from '#ui/lists/gone-rows';
import { Waiting } from '#ui/load-failed/waiting';
import { TickList } from '#ui/tick-list/tick-list';
import {
  type Intervention,
  interventionKey,
  interventionKinds,
  type InterventionKindName,
} from './intervention-kinds';
import { InterventionLists, loadKind } from './intervention-lists';

/**
 * A choice of learning of several kinds. A kind is loaded when its box is ticked, and its chosen
 * things are removed with that tick. If the page provides `InterventionLists`, all kinds show
 * without boxes.
 */
@Component({
  selector: 'app-intervention-picker',
  templateUrl: './intervention-picker.html',
  styleUrl: '../../../ui/module-picker/module-picker.css',
  imports: [TickList, TranslatePipe, Waiting],
})
export class InterventionPicker {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly say = injectSay();
  protected readonly atHand = inject(InterventionLists, { optional: true });

  /** Whether batches of trainings show, which can't be chosen. */
  readonly hasBatches = input(false, { transform: booleanAttribute });
  /** The chosen things, in the order of the choice. */
  readonly value = model<readonly Intervention[]>([]);

  private readonly opened = signal<ReadonlySet<InterventionKindName>>(new Set());
  private readonly lists = interventionKinds.map((one) => {
    const { kind } = one;
    const known = this.atHand?.rowsOf(kind);
    const isOpen = computed(() => Boolean(known) || this.opened().has(kind));
    const rows = known ?? loadKind(one, isOpen);
    const items = computed(() =>
      rows.value().map(({ id, isInactive, name }) => ({ id: `${id}`, text: name, isInactive })),
    );
    const ticked = computed(
      () => new Set(this.value().flatMap((item) => (item.kind === kind ? [`${item.id}`] : []))),
    );
    return { ...one, findGone: injectFindGone(rows, 'id'), isOpen, items, rows, ticked };
  });

  protected readonly offered = computed(() =>
    this.lists.filter(({ isForShow }) => !isForShow || this.hasBatches()),
  );

  /** Shows or hides a kind. Chosen things of a hidden kind are removed after a question. */
  protected async open(
    { kind, ticked, title }: (typeof this.lists)[number],
    box: HTMLInputElement,
  ): Promise<void> {
    const count = ticked().size;
    if (!box.checked && count) {
      const params = { count, kind: this.say(title) };
      const options = { params, button: 'REMOVE', isDanger: true };
      if (!(await this.dialogs.confirm('REMOVE_KIND', options))) {
        box.checked = true;
        return;
      }
    }
    const opened = new Set(this.opened());
    opened[box.checked ? 'add' : 'delete'](kind);
    this.opened.set(opened);
    if (!box.checked) this.value.set(this.value().filter((item) => item.kind !== kind));
  }

  /** Whether a thing can still be chosen. */
  offers({ id, kind }: Intervention): boolean {
    const list = this.lists.find((one) => one.kind === kind);
    return Boolean(list?.rows.value().some((row) => row.id === id));
  }

  /**
   * Takes out what colleagues have deleted or switched off since. Resolves with whether there was any.
   */
  readonly leaveOutGone = async (): Promise<boolean> => {
    const chosen = this.lists.filter(({ ticked }) => ticked().size);
    const gone = await Promise.all(chosen.map(({ findGone }) => findGone()));
    const left = this.value().filter(
      ({ id, kind }) => !gone[chosen.findIndex((one) => one.kind === kind)]?.includes(String(id)),
    );
    if (left.length === this.value().length) return false;
    this.value.set(left);
    return true;
  };

  /** Clears the boxes. */
  close(): void {
    this.opened.set(new Set());
    this.value.set([]);
  }

  protected tick({ kind, rows }: (typeof this.lists)[number], ticked: ReadonlySet<string>): void {
    const kept = this.value().filter((item) => item.kind !== kind || ticked.has(`${item.id}`));
    const known = new Set(kept.map(interventionKey));
    const added = rows
      .value()
      .map(({ id, name }) => ({ kind, id, name }))
      .filter((item) => ticked.has(`${item.id}`) && !known.has(interventionKey(item)));
    this.value.set([...kept, ...added]);
  }
}
