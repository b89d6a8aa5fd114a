import type { Signal, WritableSignal } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import type { PageVisit } from '#core/open-page';
import type { Choice } from '#ui/choice-field/choice-field';
import type { BatchDraft, BatchMode } from './batch-draft';
import type { BatchLists } from './batch-lists';

/** What can be added in dialogs over the editor. */
export type QuickAddName = 'category' | 'language' | 'trainingName' | 'venue';

/** The data that the sections of the editor share. They all change the same draft. */
export abstract class BatchPage {
  abstract readonly page: PageVisit;
  abstract readonly form: FieldTree<BatchDraft>;
  /** The form's values for the stored batch. */
  abstract readonly initial: Signal<BatchDraft>;
  abstract readonly lists: BatchLists;
  abstract readonly mode: Signal<BatchMode>;
  /** The first day on offer. Stored days may be earlier. */
  abstract readonly minDate: string;
  abstract readonly adding: WritableSignal<QuickAddName | undefined>;
  /** The templates on offer. */
  abstract readonly templates: Signal<readonly Choice[]>;
  /** Whether the batch's template has the section, or a field of it. */
  abstract checkElementIsAvailabe(block: string, field?: string): boolean;
  /** Hides the faults until the next save, since missing values in a new row aren't any yet. */
  abstract forgetTry(): void;
  /** Whether a trainer had this session when the batch was loaded. */
  abstract wasOn(timingID: number, trainer: number): boolean;
}

/** The content of a closed section, in one line. */
export const inShort = (...parts: readonly unknown[]): string => parts.filter(Boolean).join(' · ');
