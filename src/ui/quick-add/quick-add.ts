import { Component, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, validateTree } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, from, type ObservableInput } from 'rxjs';
import type { FileRule } from '#core/file-rule';
import { FileStore } from '#core/file-store';
import type { Operation, PageVisit } from '#core/open-page';
import { readReply, type Replies } from '#core/reply-table';
import { type Choice, ChoiceField } from '../choice-field/choice-field';
import type { LoadedChoices } from '../choice-field/choices-from';
import { DialogFrame } from '../dialog-frame/dialog-frame';
import { FileField } from '../file-field/file-field';
import { FormRow } from '../form-row/form-row';
import type { PickRow } from '../pick-tree/pick-rows';
import { PickTree } from '../pick-tree/pick-tree';

export interface QuickField {
  /** The value's name in the request. */
  readonly name: string;
  readonly label: string;
  /** The message for an empty field; without it the field may be empty. */
  readonly missing?: string;
  readonly type?: 'text' | 'lines' | 'color' | 'email' | 'tel';
  /** The choices, which make the field a drop-down. */
  readonly choices?: () => LoadedChoices | readonly Choice[];
  /** What the field holds at first. */
  readonly start?: string;
}

/** What a form needs and doesn't have yet, such as a category. */
export interface QuickAddPlan {
  readonly title: string;
  /** The operation, as the log names it. */
  readonly name?: Operation;
  /** The message when the request fails; "SOMETHING_WENT_WRONG" unless given. */
  readonly failure?: string;
  /** Whether the form changes something that is there already. */
  readonly isChange?: boolean;
  /** The button's text key; "ADD" unless given. */
  readonly button?: string;
  readonly fields: readonly QuickField[];
  /** What picture can be given; without it there is none. */
  readonly picture?: FileRule;
  /** The tree in which it gets its place; undefined until that is there. */
  readonly places?: { readonly label: string; readonly rows: () => readonly PickRow[] | undefined };
  /** Gets the path of the picture and the id of the place above, or "" for none. */
  send(
    values: Readonly<Record<string, string>>,
    picture: string,
    above: string,
  ): ObservableInput<unknown>;
  readonly replies: Replies;
  /** Whether a refusal brings the whole list too: a name may be taken that nobody sees here yet. */
  readonly alwaysLists?: boolean;
  /** Renews the list that has a new entry now. */
  added(reply: unknown): void;
  /** That list, which is loaded anew when something may have been added though no answer came. */
  readonly list: { reload(): unknown };
}

interface QuickForm {
  texts: Record<string, string>;
  picture: File | string;
  /** The id of the place above; none for a place at the top. */
  above: ReadonlySet<string>;
}

/**
 * Adds something over a page, which stays as it is, or changes it. What the server refuses stays
 * too.
 */
@Component({
  selector: 'app-quick-add',
  templateUrl: './quick-add.html',
  imports: [ChoiceField, DialogFrame, FileField, FormField, FormRow, PickTree, TranslatePipe],
})
export class QuickAdd {
  private readonly fileStore = inject(FileStore);

  readonly page = input.required<PageVisit>();
  readonly plan = input.required<QuickAddPlan>();
  readonly closed = output();

  protected readonly fault = signal('');
  private isUnsure = false;
  protected readonly form = form(
    linkedSignal((): QuickForm => ({
      texts: Object.fromEntries(this.plan().fields.map(({ name, start = '' }) => [name, start])),
      picture: '',
      above: new Set(),
    })),
    (path) =>
      validateTree(path.texts, ({ fieldTree, value }) =>
        this.plan().fields.flatMap(({ missing, name }) => {
          const field = fieldTree[name];
          const isMissing = missing && field && !value()[name]?.trim();
          return isMissing ? { kind: 'required', message: missing, fieldTree: field } : [];
        }),
      ),
    { submission: { action: () => this.add() } },
  );

  private async add(): Promise<void> {
    const plan = this.plan();
    const { failure: text, name = 'quickAdd', picture: rule, replies } = plan;
    const { above, picture, texts } = this.form().value();
    this.fault.set('');
    const isAdded = await this.page().run(
      name,
      async () => {
        const stored = rule ? await this.fileStore.store(picture, rule) : { path: '' };
        if (stored.path === undefined) {
          this.fault.set(stored.refusal);
          return false;
        }
        this.isUnsure = true;
        const reply = await firstValueFrom(
          from(plan.send(texts, stored.path, [...above][0] ?? '')),
        );
        const { meaning, word } = readReply(reply, replies);
        if (meaning.type !== 'success') {
          this.fault.set(meaning.text ?? word);
          if (plan.alwaysLists && word && Array.isArray(reply)) plan.added(reply);
          return false;
        }
        this.isUnsure = false;
        this.page().tell(reply, replies);
        plan.added(reply);
        return true;
      },
      { adding: !plan.isChange && this, failure: text ? { type: 'error', text } : undefined },
    );
    if (isAdded) this.close();
  }

  protected close(): void {
    if (this.isUnsure) this.plan().list.reload();
    this.closed.emit();
  }
}
