/*
 * Edits one survey question at a time in a signal form over a draft, with the list of questions
 * below it. Beginning, editing and cancelling first ask whether entered values may be lost; then
 * the draft is replaced as a whole and the form reset with it. The object the form began with is
 * kept in `opened`, because saving a changed question merges the draft with the latest stored row
 * relative to it. After a successful save the form stays open with a new question of the same type
 * and shape.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  signal,
} from '@angular/core';
import { form, FormField, required, submit, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Entered } from '#core/leaving';
import { questionTypes, type SurveyQuestionRow } from '#protocol/surveys/form-builder';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { OptionRows, type RowChange } from '#ui/option-rows/option-rows';
import { plainText } from '#ui/rich-text/plain-text';
import { RichText } from '#ui/rich-text/rich-text';
import type { TextTool } from '#ui/rich-text/text-tools';
import {
  draftOf,
  isSlider,
  newOption,
  newQuestion,
  questionContent,
  type QuestionDraft,
  questionOverLatest,
  renumber,
  withCategory,
  withForm,
  withReports,
  withShape,
} from './question-draft';
import { QuestionList } from './question-list';
import { type SurveyChoice, SurveyLists } from './survey-lists';
import { pickedColor, storedColor } from './wire-color';

/**
 * The fault of an empty field. Each needs its own object, since the form stores the field in it.
 */
const missing = () => ({ kind: 'required', message: 'FIELD_MISSING' });
const tools: readonly TextTool[] = [
  ...(['undo', 'redo', 'bold', 'italic', 'underline', 'strikeThrough', 'subscript'] as const),
  ...(['superscript', 'outdent', 'indent', 'removeFormat', 'insertTable'] as const),
];

/**
 * The questions of all forms. The form for one stands above their list, and stays open for the
 * next.
 */
@Component({
  selector: 'app-feedbacksurveyqf',
  templateUrl: './question-section.html',
  styleUrl: './question-section.css',
  imports: [ChoiceField, FormField, FormRow, OptionRows, QuestionList, RichText, TranslatePipe],
})
export class QuestionSection {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly alerts = inject(AlertService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly injector = inject(Injector);
  protected readonly lists = inject(SurveyLists);

  protected readonly tools = tools;
  protected readonly newOption = newOption;
  protected readonly isOpen = signal(false);
  protected readonly draft = signal(newQuestion());
  private readonly formID = computed(() => this.draft().formID);
  protected readonly categories = this.lists.categoriesOf(this.formID);
  /**
   * Decides which answers are checked below; each type other than matrix and rating counts as
   * options.
   */
  protected readonly kind = computed(() => {
    const { typeID } = this.draft();
    if (typeID === questionTypes.matrix) return 'matrix';
    return typeID === questionTypes.rating ? 'rating' : 'options';
  });
  protected readonly isSliding = computed(() => isSlider(this.draft()));
  /**
   * A stored colour that can't be read gives "", for which black is shown; the draft keeps its own
   * value.
   */
  protected readonly color = computed(() => pickedColor(this.draft().color) || '#000000');
  protected readonly letters = computed(() => plainText(this.draft().html).length);
  /** Whether the lists have loaded. Choices are sent by name, so the form needs these. */
  protected readonly isReady = computed(() => {
    // Categories count only once a form is chosen, since none are requested for form 0.
    const { forms, questionTypes: types, ratingShapes, reportTypes } = this.lists;
    const needed = [forms, types, ratingShapes, reportTypes];
    return [...needed, ...(this.formID() ? [this.categories] : [])].every((list) => list.isReady());
  });

  protected readonly form = form(
    this.draft,
    (field) => {
      // Builds a validator that accepts only an id in the list as it is now. The list is read
      // inside the validator, so a reload checks the field again: a chosen category 5 becomes a
      // fault when the new list has only 3 and 4. An id of 0 fails even if an entry has it.
      const offered =
        (list: () => readonly SurveyChoice[]) => (context: { value: () => number }) =>
          list().some(({ ID }) => ID && ID === context.value()) ? undefined : missing();
      const { forms, questionTypes: types, ratingShapes } = this.lists;
      for (const one of [field.typeID, field.formID, field.categoryID]) required(one, missing());
      validate(field.typeID, offered(types.value));
      validate(field.formID, offered(forms.value));
      validate(field.categoryID, offered(this.categories.value));
      validate(field.shapeID, (context) =>
        this.kind() === 'rating' ? offered(ratingShapes.value)(context) : undefined,
      );
      required(field.html, missing());
      // Markup without any text isn't empty for `required`, so the text itself is checked too.
      validate(field.html, ({ value }) => (plainText(value()) ? undefined : missing()));
      // A slider has a label at both ends or at neither. With start "Bad" and a blank end the two
      // negations differ, which is a fault; two blank ones agree and pass. The fault shows at the
      // end field.
      validate(field.end, ({ value, valueOf }) => {
        const isHalf = this.isSliding() && !value().trim() !== !valueOf(field.start).trim();
        return isHalf ? { kind: 'half', message: 'BOTH_ENDS_OR_NONE' } : undefined;
      });
      const isUnanswerable = (rows: QuestionDraft['options']) =>
        !rows.some(({ text }) => text.trim());
      // Matrix questions and ratings that aren't sliders need at least one row with text; blank
      // rows beside it are accepted.
      validate(field.options, ({ value }) =>
        this.kind() !== 'options' && !this.isSliding() && isUnanswerable(value())
          ? missing()
          : undefined,
      );
      validate(field.columns, ({ value }) =>
        this.kind() === 'matrix' && isUnanswerable(value()) ? missing() : undefined,
      );
    },
    { submission: { action: () => this.save() } },
  );

  /** The question as the form began with it. Each new one is another object. */
  private opened = this.draft();
  /**
   * Gives false while the form is closed, so a draft that isn't shown doesn't count as entered.
   */
  private readonly entered = new Entered(() => this.isOpen() && this.draft());
  protected readonly mayLeave = () => this.entered.mayLeave();

  protected begin(): Promise<void> {
    return this.turnTo(newQuestion());
  }

  protected async edit(old: SurveyQuestionRow): Promise<void> {
    // Begins with the row as it is now, since the one in the grid may be old. Without a row, the
    // open question stays.
    const row = await this.lists.questionNow(old);
    if (row) await this.turnTo(draftOf(row));
  }

  /**
   * Has to ask before `show`, which replaces the draft.
   */
  private async turnTo(draft: QuestionDraft): Promise<void> {
    if (await this.mayLeave()) this.show(draft);
  }

  protected async cancel(): Promise<void> {
    if (await this.mayLeave()) this.close();
  }

  /** Closes the form if its question was deleted. */
  protected forget(id: number): void {
    if (this.draft().id === id) this.close();
  }

  private close(): void {
    this.isOpen.set(false);
    this.form().reset(newQuestion());
  }

  protected async send(): Promise<void> {
    this.alerts.clear(); // clears the message about the last try
    // `submit` runs the save action only if the form is valid; otherwise the first fault is shown.
    if (!(await this.entered.send(() => submit(this.form)))) showFirstFault(this.form);
  }

  /** Changes the type, which begins a new question. */
  protected chooseType(typeID: number): void {
    if (!typeID) return;
    // The same object must go to `opened` and to the form, since saving compares the draft with it
    // and uses it to identify a new question.
    this.opened = newQuestion(typeID);
    this.form().reset(this.opened);
  }

  /** Asks before another shape clears the answers. */
  protected readonly mayChangeShape = async (): Promise<boolean> => {
    // Collects the texts in the order of the scale and skips blank ones: start "Bad", an empty
    // option and end "Good" are named as “Bad”, “Good”. Without any text there is nothing to lose,
    // so no dialog opens.
    const { end, options, start } = this.draft();
    const texts = [start, ...options.map(({ text }) => text), end].filter((text) => text.trim());
    if (!texts.length) return true;
    const params = { names: texts.map((text) => `“${text}”`).join(', ') };
    return this.dialogs.confirm('SHAPE_TAKES_ANSWERS', {
      params,
      button: 'CHANGE',
      isDanger: true,
    });
  };

  protected chooseShape(id: number): void {
    this.draft.update((draft) => withShape(draft, id));
  }

  protected chooseForm(id: number): void {
    this.draft.update((draft) => withForm(draft, id));
  }

  protected chooseCategory(id: number): void {
    this.draft.update((draft) => withCategory(draft, id));
  }

  protected chooseReports(ids: readonly number[]): void {
    this.draft.update((draft) => withReports(draft, ids));
  }

  protected chooseColor(picked: string): void {
    // The field's "#cba0a0" is stored as "rgb(203,160,160)".
    this.draft.update((draft) => ({ ...draft, color: storedColor(picked) }));
  }

  protected count(list: 'columns' | 'options', { type }: RowChange): void {
    // Rows are numbered again only after an addition; other changes leave their numbers as they
    // are.
    if (type !== 'added') return;
    this.draft.update((draft) => ({ ...draft, [list]: renumber(draft[list]) }));
  }

  private show(draft: QuestionDraft): void {
    this.entered.forget();
    this.opened = draft;
    this.isOpen.set(true);
    this.form().reset(draft);
    // Runs after rendering, as the form may not be in the page before `isOpen` has taken effect.
    // Focusing without scrolling keeps the position that was just set.
    const lead = () => {
      const editor = this.host.querySelector('form');
      editor?.scrollIntoView({ block: 'start' });
      editor?.querySelector<HTMLElement>('button, input')?.focus({ preventScroll: true });
    };
    // The injector is passed because this runs outside an injection context, often after an await.
    afterNextRender({ write: lead }, { injector: this.injector });
  }

  private async save(): Promise<void> {
    // Both are taken before the first await, so that a change to the form during the request can't
    // mix two questions.
    const { opened } = this;
    const draft = this.draft();
    const request = async (row?: SurveyQuestionRow) => {
      // A row comes only for a question that has an id; its latest values are then combined with
      // what was changed here. A new question is sent as drafted.
      const question = row ? questionOverLatest(draft, opened, draftOf(row)) : draft;
      const { questionTypes: types, ratingShapes, reportTypes } = this.lists;
      return questionContent(question, {
        ...(await this.lists.placesNow(question)),
        types: types.value(),
        shapes: ratingShapes.value(),
        reports: reportTypes.value(),
      });
    };
    const isSaved = await this.lists.saveQuestion(draft.id, request, opened);
    // The answer may come after the user has left the page, when there is no form to show. `show`
    // is called without asking, since the draft has just been saved.
    if (isSaved && this.host.isConnected) this.show(newQuestion(draft.typeID, draft.shapeID));
  }
}
