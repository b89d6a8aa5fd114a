import type { Signal, WritableSignal } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import type { PageVisit } from '#core/open-page';
import type { Choice } from '#ui/choice-field/choice-field';
import type { BatchDraft, BatchMode } from './batch-draft';
import type { BatchLists } from './batch-lists';

/** What can be added without leaving the batch. */
export type QuickAddName = 'category' | 'language' | 'trainingName' | 'venue';

/** What the sections of the batch editor know of their page. They all change one draft. */
export abstract class BatchPage {
  abstract readonly page: PageVisit;
  abstract readonly form: FieldTree<BatchDraft>;
  /** As it was loaded. */
  abstract readonly initial: Signal<BatchDraft>;
  abstract readonly lists: BatchLists;
  abstract readonly mode: Signal<BatchMode>;
  /** The first day that can be chosen; what is stored may be older. */
  abstract readonly minDate: string;
  abstract readonly adding: WritableSignal<QuickAddName | undefined>;
  /** The form templates on offer. */
  abstract readonly templates: Signal<readonly Choice[]>;
  /** Whether the batch's template shows the section, or a field of it. */
  abstract checkElementIsAvailabe(block: string, field?: string): boolean;
  /** Hides the list of faults until the next try to save: what a new row lacks is no fault yet. */
  abstract forgetTry(): void;
  /** Whether a trainer was on a stored session when the batch was loaded. */
  abstract wasOn(timingID: number, trainer: number): boolean;
}

/** What a closed section says of itself. */
export const inShort = (...parts: readonly unknown[]): string => parts.filter(Boolean).join(' · ');
