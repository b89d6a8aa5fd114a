/*
 * Shows the fields for one block of texts and holds the rules by which such a block is checked.
 * The component works on a field tree owned by its parent and derives the visible modes and
 * languages from it and the loaded lists. `checkBlock` is meant for the schema of the form around
 * it and reads the lists anew whenever it validates. Both use `block-fault`, so a subject is
 * judged the same way while editing and on submit.
 */
import { Component, computed, inject, input } from '@angular/core';
import {
  type FieldTree,
  FormField,
  hidden,
  type SchemaPathTree,
  validate,
  validateTree,
} from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import type { Say } from '#core/say';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import { LanguageTexts } from '../language-texts/language-texts';
import { RichText } from '#ui/rich-text/rich-text';
import { mailTools } from '#ui/rich-text/text-tools';
import { EmptyingBox } from '../texts/emptying-box';
import { KeyList } from '../texts/key-list';
import { RecipientRows } from '../texts/recipient-rows';
import { blockFault, subjectFault } from './block-fault';
import {
  blankBlock,
  type BlockValues,
  modeNames,
  type ScheduleText,
  signaturesIn,
  writtenIn,
} from './schedule-block';
import type { ScheduleLists } from './schedule-lists';

/** The form for a block of texts, for each chosen mode and each language. */
@Component({
  selector: 'app-schedule-block',
  templateUrl: './schedule-block-form.html',
  styles: `
    @layer page {
      h3 {
        margin-block: var(--s3) var(--s2);
      }
    }
  `,
  imports: [
    ChoiceField,
    EmptyingBox,
    FormField,
    FormRow,
    KeyList,
    LanguageTexts,
    RecipientRows,
    RichText,
    TranslatePipe,
  ],
  host: { '[attr.id]': 'null' }, // the id is the beginning of the fields' ids
})
export class ScheduleBlockForm {
  private readonly alerts = inject(AlertService);

  readonly id = input.required<string>();
  readonly block = input.required<FieldTree<BlockValues>>();
  readonly lists = input.required<ScheduleLists>();
  /** Whether the text can also be saved as a template. */
  readonly canBeKept = input(true);

  protected readonly names = modeNames;
  protected readonly tools = mailTools;
  /**
   * Keeps the order of the offered modes, whatever the order in which they were ticked.
   */
  protected readonly modes = computed(() =>
    this.lists()
      .modes()
      .filter(({ mode }) => this.block().modes().value()[mode]),
  );
  /**
   * Shows as many languages as the block has texts: with one text, just the first language.
   */
  protected readonly languages = computed(() =>
    this.lists().languages().slice(0, this.block().texts().value().length),
  );
  protected readonly writtenTexts = computed(() => writtenIn(this.block()().value()));
  /**
   * Gives a function, so that the template can ask about one text at a time. A text is incomplete
   * if any ticked mode lacks its body, or its subject where it has one; spaces count as empty.
   */
  protected readonly isIncomplete = computed(() => {
    const modes = this.modes();
    return (text: ScheduleText) =>
      modes.some(({ hasSubject, mode }) => {
        const { body, subject } = text[mode];
        return !body.trim() || (hasSubject && !subject.trim());
      });
  });

  protected multilingualChange(isMultilingual: boolean): void {
    // Replaces the whole block, so texts already entered are lost, and `reset` also clears the
    // touched and dirty state.
    this.block()().reset(blankBlock(this.lists().languages(), isMultilingual));
  }

  protected changeSubject(subject: string): void {
    const names = this.lists()
      .keys()
      .map(({ text }) => text);
    // This is an early notice for the one subject; it doesn't stop the input. The check that can
    // hold back the form is in `checkBlock`.
    const fault = subjectFault([subject], names);
    if (!fault) return;
    this.alerts.error(fault, true);
    scrollTo({ top: 0 });
  }
}

/** Checks a block of texts, while the schedule needs it. */
export function checkBlock(
  path: SchemaPathTree<BlockValues>,
  lists: () => ScheduleLists,
  say: Say,
  isNeeded: () => boolean,
): void {
  // A hidden field doesn't count towards the validity of its form, so a block that isn't needed
  // can't hold back the schedule.
  hidden(path, { when: () => !isNeeded() });
  validateTree(path.modes, ({ fieldTree, value }) => {
    if (Object.values(value()).includes(true)) return undefined;
    // The boxes for modes have no common control, so the first one shows the fault.
    const [first] = lists().modes();
    // Without any offered mode there is no first box, and the fault goes to the group itself.
    return {
      kind: 'required',
      message: 'MODES_MISSING',
      fieldTree: first ? fieldTree[first.mode] : fieldTree,
    };
  });
  // The fault is reported on the texts, but finding it takes the whole block, because the ticked
  // modes decide which texts are needed.
  validate(path.texts, ({ valueOf }) => {
    const { isSignatureGone, keys, languages, modes } = lists();
    const block = valueOf(path);
    const fault = blockFault(block, {
      keys: keys().map(({ text }) => text),
      languages: languages(),
      offered: modes(),
      say,
    });
    const gone = signaturesIn(block, modes()).find(({ id }) => isSignatureGone(id));
    // A signature that no longer exists is reported only once the texts have no other fault. Its
    // place goes into `kind`, as with the faults from `blockFault`.
    return fault ?? (gone && { kind: gone.place, message: 'SIGNATURE_GONE' });
  });
  // The name is required only if the block is also to be saved; a name of spaces counts as
  // missing.
  validate(path.name, ({ value, valueOf }) =>
    valueOf(path.isSaved) && !value().trim()
      ? { kind: 'required', message: 'FIELD_MISSING' }
      : undefined,
  );
}
