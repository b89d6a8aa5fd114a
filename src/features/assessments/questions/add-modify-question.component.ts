/*
 * Edits one question, new or stored, in a draft signal that the form, the preview and the option
 * checks share. The stored question fills the draft, and edits go into the draft alone, so the
 * opened state stays available for comparison. On submit, the question is loaded again, the
 * author's changes are laid over that latest state, the category is looked up afresh by its id,
 * and the result is uploaded as a list of one. The word that comes back then picks the message
 * from the reply table.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { form, FormField, required, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { addressedID } from '#core/addressed-id';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { load, type LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import { NotThere, repeatable } from '#core/refusal';
import type { ReplyTable } from '#core/reply-table';
import type { Answer } from '#data/assessments/quiz';
import { learnerQuestion, questionTypes } from '#protocol/assessments/stored-questions';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest, rowsOverLatest } from '#ui/edit-form/over-latest';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { QuestionView } from '#ui/quiz/question-view';
import { AddModifyQuestionService } from './add-modify-question.service';
import { draftOf, newQuestion, type QuestionDraft, withType } from './question-draft';
import { losesText, optionFaults, targetFaults } from './question-faults';
import { attachmentRule, pictureRule } from './question-files';
import { QuestionOptions } from './question-options';
import { categoryChoice, marksIn, recordOf, sentQuestion, storedPath } from './question-record';
import { injectOptionLoss } from './option-loss';
import { injectQuestionUpload, uploadLog } from './question-upload';

const module = 'assessmentmanagementmodule';
const place = (operation: string): LogPlace => [module, 'AddModifyQuestionComponent', operation];
const list = ['assess', 'questionlist'];

/**
 * What belongs together when colleagues have changed the question too. Options name their targets,
 * and go by the question's type; a text or file is lost without its tick.
 */
const together = [
  ['answerType', 'columnType', 'hasOptionFiles', 'options', 'questionType', 'targets'],
  ['attachments', 'hasAttachments'],
  ['hasInstruction', 'questionInstruction'],
  ['hasPicture', 'picture'],
  ['correctAnsweredFeedback', 'hasRightFeedback'],
  ['hasWrongFeedback', 'inCorrectAnsweredFeedback'],
] as const;

const done = { type: 'success', keep: true, next: list } as const;
/**
 * A reply without text reaches this table as an empty string, which has no entry of its own.
 */
const replies: ReplyTable = {
  QUESTIONADDED: {
    ...done,
    text: 'QUESTIONADDEDSUCCESS',
    log: uploadLog('Question Bank Uploaded Successfully'),
  },
  QUESTIONMODIFIED: {
    ...done,
    text: 'QUESTIONMODIFIED',
    log: uploadLog('Question Bank Modified Successfully'),
  },
  '*': { type: 'error', text: 'QUESTIONNOTADDED' },
};

/** The editor for a question, with a preview for learners. */
@Component({
  selector: 'app-admin-addmodifyquestion',
  templateUrl: './add-modify-question.component.html',
  styleUrl: './add-modify-question.component.css',
  imports: [
    ChoiceField,
    EditForm,
    FileField,
    FormField,
    FormRow,
    LoadFailed,
    QuestionOptions,
    QuestionView,
    TranslatePipe,
    Waiting,
  ],
})
export class AddModifyQuestionComponent extends BaseComponent {
  private readonly service = inject(AddModifyQuestionService);
  private readonly upload = injectQuestionUpload();

  protected readonly page = openPage(
    {
      module,
      section: module,
      action: 'addmodifyquestion',
      message: 'Create Admin View Clicked',
      result: 'CLICKEDSUCCESSFUL',
      status: 'SUCCESS',
    },
    { menuRights: false },
  );
  /**
   * Field initializers run in order, so this has to stay below the page, and above the loads that
   * send it.
   */
  private readonly domainID = this.page.visitor.domainID;
  /**
   * Zero means a new question. Undefined is kept apart from it: the load below then still asks the
   * service instead of opening an empty editor.
   */
  protected readonly questionID = addressedID(
    this._base._encryptedStorage,
    inject(ActivatedRoute).snapshot.params['questionId'] as string | undefined,
  );

  /**
   * The category rule in the form reads this list as well, so a chosen category counts as missing
   * while the list is empty.
   */
  protected readonly categories = load(place('getCategoryList()'), () => this.loadCategories(), []);
  /**
   * The name serves as both id and text, so choosing a level yields its name. A null reply becomes
   * an empty list.
   */
  protected readonly complexities = load(
    place('getComplexityList()'),
    () =>
      this.service
        .getSetComplexityList(this.domainID)
        .pipe(map((rows) => (rows ?? []).map(({ name }) => ({ id: name, text: name })))),
    [],
  );
  protected readonly banks = load(
    place('initializeFilters'),
    () => this.service.getQuestionbankName(this.domainID),
    [],
  );
  protected readonly stored = load(
    ['AddQuestionModule', 'AddQuestionComponent', 'getQuestionDetail'],
    () => {
      // A list with one ready value stands in for the reply, so a new question opens without a
      // request.
      if (this.questionID === 0) return [newQuestion()];
      return this.loadQuestion();
    },
    newQuestion(),
  );
  /**
   * A writable copy: typing changes only the draft, while the stored value remains what was
   * opened, which saving needs for its comparison. A new stored value replaces the draft, and with
   * it whatever was typed.
   */
  protected readonly draft = linkedSignal(this.stored.value);
  protected readonly form = form(
    this.draft,
    (field) => {
      required(field.questionType, { message: 'Please select question type.' });
      // This reports the empty choice. The rule after it passes empty values, so that the same
      // message doesn't appear twice. It compares ids as strings because one side may hold a
      // number and the other its text.
      required(field.categoryID, { message: 'Please select category.' });
      // A deleted category can't be chosen in the tree.
      validate(field.categoryID, ({ value }) =>
        !value() || this.categories.value().some(({ id }) => String(id) === String(value()))
          ? undefined
          : { kind: 'category', message: 'Please select category.' },
      );
      needed(field.questionBankName, 'ENTERQBNAME');
      required(field.questionMarks, { message: 'Please enter question marks.' });
      // An empty entry is left to the rule above. For other entries a result of 0 is falsy, and so
      // is refused like text that isn't a number.
      validate(field.questionMarks, ({ value }) =>
        marksIn(value()) || !value()
          ? undefined
          : { kind: 'number', message: 'Please enter question marks.' },
      );
      needed(field.question, 'Please enter question.');
      // Reads the draft signal, so both column rules switch on and off as soon as the type
      // changes.
      const isMatch = () => this.draft().questionType === questionTypes.match;
      required(field.columnType, { message: 'CHOOSE_COLUMN_TYPE', when: isMatch });
      required(field.answerType, { message: 'CHOOSE_COLUMN_SUB_TYPE', when: isMatch });
      const listed = (messages: readonly string[]) =>
        messages.map((message) => ({ kind: 'options', message }));
      // The faults depend on the type and on other fields too, so the whole draft is passed rather
      // than this field's value. Each message becomes an error of its own, and an empty list means
      // that the field is valid.
      validate(field.options, () => listed(optionFaults(this.draft())));
      validate(field.targets, () => listed(targetFaults(this.draft())));
    },
    { submission: { action: () => this.addModifyQuestion() } },
  );
  /**
   * Resolves to true at once if the draft has no options, otherwise to the answer in the dialog.
   * Changing the type doesn't ask by itself, so this has to be called first.
   */
  protected readonly mayLoseOptions = injectOptionLoss(this.draft);
  /**
   * The types on offer. A type that only spreadsheets have shows just for questions that have it.
   */
  protected readonly types = computed((): readonly Choice[] => {
    // The stored type counts here, not the draft's, so it stays on offer after the author has
    // picked another. A stored "True/False" gives three choices, a new question without a type
    // just two.
    const { questionType: stored } = this.stored.value();
    const offered: string[] = [questionTypes.normal, questionTypes.match];
    const own = stored && !offered.includes(stored) ? [stored] : [];
    return [...offered, ...own].map((id) => ({ id, text: id }));
  });
  /**
   * Each entry ties a tick to the text that it governs. The literal types let the names index the
   * form's fields; the same pairs stand together in the groups for merging.
   */
  protected readonly texts = [
    {
      id: 'instruction',
      label: 'QUESTION_INSTRUCTION',
      isOn: 'hasInstruction',
      field: 'questionInstruction',
    },
    {
      id: 'right-feedback',
      label: 'FEEDBACK_WHEN_RIGHT',
      isOn: 'hasRightFeedback',
      field: 'correctAnsweredFeedback',
    },
    {
      id: 'wrong-feedback',
      label: 'FEEDBACK_WHEN_WRONG',
      isOn: 'hasWrongFeedback',
      field: 'inCorrectAnsweredFeedback',
    },
  ] as const;

  protected readonly pictureRule = pictureRule;
  protected readonly attachmentRule = attachmentRule;
  protected readonly losesText = computed(() => losesText(this.draft().question));
  /**
   * Built with the same conversion that saving uses, so a change there affects the preview and the
   * sent question alike.
   */
  protected readonly preview = computed(() => learnerQuestion(recordOf(this.draft())));
  /** The answer that the author tries in the preview. It is cleared when the question changes. */
  protected readonly answer = linkedSignal<unknown, Answer>({
    source: this.preview,
    computation: () => [],
  });

  protected changeQType(type: string): void {
    this.draft.update((draft) => withType(draft, type));
  }

  protected addAttachment(): void {
    const attachments = this.draft().attachments;
    // One more than the highest key: keys 0 and 3 give 4, and an empty list gives 0 thanks to the
    // -1. The list's length wouldn't do, since after a removal it could repeat a key that is still
    // in use.
    const key = Math.max(-1, ...attachments.map((one) => one.key)) + 1;
    this.form.attachments().controlValue.set([...attachments, { key, file: '', name: '' }]);
  }

  protected leave(): void {
    void this._base._navigation.leaveFor(list);
  }

  /**
   * Used on opening and again on saving, with a new request each time. Every row is converted with
   * the whole list at hand.
   */
  private loadCategories() {
    return this.service
      .getSetCategoryList(this.domainID)
      .pipe(map((rows) => (rows ?? []).map((row) => categoryChoice(row, rows ?? []))));
  }

  private loadQuestion() {
    return this.service.getQuestionDetails(this.domainID, this.questionID ?? 0).pipe(
      map((rows) => {
        const [question] = rows ?? [];
        // Thrown inside the map, this becomes an error of the observable. It stops the page from
        // opening an empty editor, and stops a save when the question has been deleted meanwhile.
        if (!question) throw new NotThere('No such question');
        // Without its id, the save would add another question.
        return draftOf({ ...question, questionID: this.questionID ?? 0 });
      }),
    );
  }

  /**
   * Merges three states: the draft, the question as it was opened, and as it is stored now. A new
   * question has no stored state, so its draft is returned unchanged.
   */
  private async latestDraft(): Promise<QuestionDraft> {
    const latest = this.questionID ? await ask(this.loadQuestion()) : undefined;
    // Read after the request, so that text typed while it ran is included.
    const [draft, opened] = [this.draft(), this.stored.value()];
    if (!latest) return draft;
    // The attachments are merged row by row, and being listed after the spread, they replace the
    // group's result for that field.
    return {
      ...overLatest(draft, opened, latest, ...together),
      attachments: rowsOverLatest(
        draft.attachments,
        opened.attachments,
        latest.attachments,
        storedPath, // one that was just uploaded lacks the "~" until it is loaded again
      ),
    };
  }

  private async addModifyQuestion(): Promise<void> {
    const reply = await this.page.run(
      place('addModifyQuestion'),
      async () => {
        const draft = await this.latestDraft();
        // The service knows categories by name, and would make anew what was renamed or deleted.
        const categories = await repeatable(ask(this.loadCategories()));
        // Found by id, so a category renamed since the page opened is still recognized, and its
        // current names are sent.
        const category = categories?.find(({ id }) => String(id) === String(draft.categoryID));
        if (!category) {
          this.categories.set(categories ?? []); // the field then says that it is gone
          throw new NotThere('No such category');
        }
        const question = sentQuestion(recordOf(draft), this.domainID, category.names);
        // Wrapped in an object, so that an upload without a reply text still differs from a run
        // that gave no result.
        return { said: await this.upload([question]) };
      },
      {
        adding: !this.questionID && this,
        failure: {
          type: 'error',
          text: 'QUESTIONNOTADDED',
          log: uploadLog('Question Bank Modified Failure', 'FAILED'),
        },
      },
    );
    if (reply) this.page.tell(reply.said ?? '', replies);
  }
}
