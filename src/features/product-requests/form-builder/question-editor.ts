import {
  afterNextRender,
  Component,
  computed,
  DOCUMENT,
  inject,
  Injector,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { SaveMark } from '../saving/save-mark';
import { FormQuestions } from './form-questions';
import { JumpDialog } from './jump-dialog';
import { hasJumps, hasOptions, lookOf, type QuestionDraft } from './question-draft';
import { keysOf } from './question-saves';
import { QuestionSettings } from './question-settings';

/** The form for a question. Its options and settings show while the focus is in it. */
@Component({
  selector: 'app-question-editor',
  templateUrl: './question-editor.html',
  styleUrl: './question-editor.css',
  imports: [JumpDialog, NzIconModule, QuestionSettings, SaveMark, TranslatePipe],
  host: { '(focusin)': 'enter()' },
})
export class QuestionEditor {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  protected readonly questions = inject(FormQuestions);

  readonly question = input.required<QuestionDraft>();
  /** The question's place in its section. */
  readonly at = input.required<number>();
  /** Asks for a new question below this one. */
  readonly added = output();
  readonly duplicated = output();

  private readonly settings = viewChild(QuestionSettings);
  readonly isUnread = computed(() => this.settings()?.isUnread() ?? false);
  /** The question stays open while one of its values is invalid. */
  protected readonly isOpen = computed(
    () => this.isUnread() || this.questions.current() === this.question().code,
  );
  protected readonly look = computed(() => lookOf(this.question().type));
  protected readonly hasOptions = computed(() => hasOptions(this.question().type));
  protected readonly hasJumps = computed(() => hasJumps(this.question().type));
  protected readonly keys = computed(() => keysOf(this.question()));
  protected readonly showLogicJump = signal(false);

  protected enter(): void {
    this.questions.current.set(this.question().code);
  }

  protected write(change: Partial<Pick<QuestionDraft, 'info' | 'isInfoShown' | 'text'>>): void {
    this.questions.change(this.question().code, (one) => ({ ...one, ...change }));
  }

  /** Blanks that are typed count as nothing; copied ones stay, as the middle of a scale. */
  protected writeOption(key: string, typed: string): void {
    this.questions.changeOption(this.question().code, key, { text: typed.trim() && typed });
  }

  protected save(): void {
    this.questions.saveSection(this.question().sectionCode);
  }

  protected addOption(after: number, event?: Event): void {
    event?.preventDefault();
    this.questions.addOptions(this.question().code, after);
    this.goTo(after + 1);
  }

  /** Deletes an option, by its button or by the delete key in an empty one. */
  protected async removeOption(at: number, event?: Event): Promise<void> {
    const option = this.question().options[at];
    if (!at || !option || (event && option.text)) return;
    event?.preventDefault();
    const { activeElement: pressed } = this.document;
    const isGone = await this.questions.removeOption(this.question().code, at);
    const { activeElement: now, body } = this.document;
    // Meanwhile the user may have begun to type elsewhere.
    if (isGone && (now === pressed || now === body)) this.goTo(at - 1);
  }

  private goTo(option: number): void {
    const id = `typeSingleSelectionOptions${this.at()}${option}`;
    const write = () => this.document.getElementById(id)?.focus();
    afterNextRender({ write }, { injector: this.injector });
  }

  protected async remove(): Promise<void> {
    const question = this.question();
    const params = { name: question.text || this.at() + 1 };
    await this.dialogs.confirm('DELETE_QUESTION_SURE', {
      params,
      button: 'DELETE',
      isDanger: true,
      act: () => this.questions.removeQue(question),
    });
  }
}
