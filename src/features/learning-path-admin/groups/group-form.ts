/*
 * Edits the name, description and content of a group, and hands the result to a save function that
 * the parent provides. Linked signals take their values from the group input, so another group
 * replaces the edits, and a reset returns to the same values. A submit splits the content by what
 * the picker offers at that moment and sends both parts, along with the group as it was opened.
 */
import {
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { askBeforeLoss } from '#core/leaving';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import {
  type Intervention,
  interventionKey,
  interventionKinds,
} from '../intervention-picker/intervention-kinds';
import { InterventionPicker } from '../intervention-picker/intervention-picker';
import type { GroupDraft } from './group-members';

/**
 * One object serves as the default for each new form, so it must not be changed in place; edits go
 * into the linked signals instead.
 */
const newGroup: GroupDraft = { name: '', description: '', picked: [] };

interface PickedRow extends Intervention {
  readonly key: string;
}

/** The form of a group with its name and content. */
@Component({
  selector: 'app-group-form',
  templateUrl: './group-form.html',
  styles: `
    @layer page {
      h2 {
        margin-block: var(--s4) var(--s2);
        font: var(--type-heading);
      }
    }
  `,
  host: { '[attr.title]': 'null' }, // the title is shown within, not as a tooltip
  imports: [AdminGrid, EditForm, FormField, FormRow, InterventionPicker, TranslatePipe],
})
export class GroupForm {
  private readonly alertService = inject(AlertService);
  private readonly say = injectSay();
  private readonly editForm = viewChild.required(EditForm);
  private readonly picker = viewChild(InterventionPicker);

  readonly page = input.required<PageVisit>();
  readonly title = input.required<string>();
  readonly group = input(newGroup);
  /** Whether a stored group is inactive until it is saved again. */
  readonly isOff = input(false);
  readonly save = input.required<(draft: GroupDraft) => Promise<unknown>>();
  readonly left = output();

  /**
   * Local changes stay until the group input changes, which then overwrites them.
   */
  protected readonly picked = linkedSignal(() => this.group().picked);
  /**
   * Content marked by hasUnknown counts too: a group without a single pick isn't empty while that
   * is set.
   */
  protected readonly isEmpty = computed(() => !this.picked().length && !this.group().hasUnknown);
  /** Whether a save was refused since the group is empty. */
  protected readonly isRefused = signal(false);
  protected readonly form = form(
    linkedSignal(() => ({ name: this.group().name, description: this.group().description })),
    (path) => needed(path.name, this.say('GROUP_NAME_MISSING')),
    { submission: { action: () => this.submit() } },
  );
  protected readonly rows = rowsAtHand(
    computed(() => this.picked().map((one): PickedRow => ({ ...one, key: interventionKey(one) }))),
  );
  /** The sizes of the list's pages: ten rows, or all. */
  protected readonly sizes = (count: number) => [...new Set([Math.min(count, 10), count])];
  protected readonly columns: readonly GridColumn<PickedRow>[] = [
    { field: 'name', title: 'NAME' },
    {
      field: 'kind',
      title: 'MODULE_KIND',
      // A kind that isn't in the list gets an empty title.
      text: ({ kind }) => this.say(interventionKinds.find((one) => one.kind === kind)?.title ?? ''),
    },
  ];
  protected readonly commands: readonly RowCommand<PickedRow>[] = [
    {
      title: 'REMOVE',
      icon: 'delete',
      // Compares keys, not objects, because the grid's rows are copies of the picks with a key
      // added.
      act: ({ key }) =>
        this.picked.update((all) => all.filter((one) => interventionKey(one) !== key)),
    },
  ];

  constructor() {
    // After the message of success, what the group holds is still to be sent. Other pages of the
    // client don't stop that.
    askBeforeLoss((next) => !next && this.page().busy());
  }

  /**
   * Restores the picks separately from the form, whose model holds only name and description, and
   * takes the mark of a refused save away.
   */
  reset(): void {
    this.picker()?.close();
    this.isRefused.set(false);
    this.picked.set(this.group().picked);
    this.form().reset({ name: this.group().name, description: this.group().description });
  }

  protected async clear(): Promise<void> {
    if (await this.editForm().mayClear()) this.reset();
  }

  private async submit(): Promise<void> {
    const all = this.picked();
    // While no picker is rendered nothing counts as offered, and the whole content goes into the
    // second part.
    const isOffered = (one: Intervention) => this.picker()?.offers(one) ?? false;
    const picked = all.filter(isOffered);
    // With three picks of which two are offered, picked gets two and this gets one, so the parent
    // learns of each pick.
    const unoffered = all.filter((one) => !isOffered(one));
    const opened = this.group();
    // The order of the spread matters: the entered name and description replace those of the
    // group, while opened still carries the old ones. An empty group ends here without a message,
    // which comes from check().
    if (!this.isEmpty())
      await this.save()({ ...opened, ...this.form().value(), opened, picked, unoffered });
  }

  /** Marks an empty group as faulty, since no list would show it. */
  protected check(): void {
    // Also takes the mark off again once the group has content.
    this.isRefused.set(this.isEmpty());
    if (!this.isRefused()) return;
    this.alertService.error('SELECTONEINT', true);
    window.scrollTo({ top: 0 });
  }
}
