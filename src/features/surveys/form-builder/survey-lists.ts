import { inject, Injectable, signal } from '@angular/core';
import { firstValueFrom, map, type Observable } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import type { Loaded } from '#core/load';
import { openPage } from '#core/open-page';
import { NotThere, repeatable } from '#core/refusal';
import { readReply, type Replies } from '#core/reply-table';
import { renewShown, whenBack } from '#core/when-back';
import { numberOf } from '#protocol/number-of';
import type {
  FeedbackSurveyModel,
  FeedbackSurveyOption,
  QuestionCategoryRow,
  SurveyFormRow,
  SurveyQuestionRow,
} from '#protocol/surveys/form-builder';
import type { Choice } from '#ui/choice-field/choice-field';
import { choicesFrom } from '#ui/choice-field/choices-from';
import { overLatest } from '#ui/edit-form/over-latest';
import { injectLatestRow } from '#ui/lists/latest-row';
import type { QuickAddPlan } from '#ui/quick-add/quick-add';
import { plainText } from '#ui/rich-text/plain-text';
import { FeedbackSurveyService } from './feedback-survey.service';
import type { QuestionDraft } from './question-draft';
import { chosenOptions, surveyRecord } from './survey-record';

/** An entry that shows in a drop-down and is sent in a record. */
export type SurveyChoice = Choice & FeedbackSurveyOption;

const replies: Replies = {
  field: 'message',
  words: {
    '': { type: 'error', text: 'SOMETHING_WENT_WRONG' },
    '*': { type: 'success', keep: true },
  },
};

/** The lists that all sections of the form builder share, and their changes. */
@Injectable()
export class SurveyLists {
  private readonly alerts = inject(AlertService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly latestRow = injectLatestRow();
  private readonly service = inject(FeedbackSurveyService);

  readonly page = openPage('feedbacksurvey');
  readonly formTypes = this.choices('getFeedbackSurveyFormType', () =>
    this.service.getFeedbackSurveyFormType(0),
  );
  readonly forms = this.choices('getFeedbackSurveyFormName', () =>
    this.service.getFeedbackSurveyFormName(0),
  );
  readonly questionTypes = this.choices('GetFeedbackSurveyQuestionType', () =>
    this.service.GetFeedbackSurveyQuestionType(),
  );
  readonly ratingShapes = this.choices('GetFeedbackSurveyRatingShape', () =>
    this.service.GetFeedbackSurveyRatingShape(),
  );
  readonly reportTypes = this.choices('GetFeedbackSurveyReportType', () =>
    this.service.GetFeedbackSurveyReportType(),
  );
  readonly formRows = this.page.load(
    'getFeedbackSurveyFormNameList',
    () => this.service.getFeedbackSurveyFormNameList(0),
    [],
  );
  readonly categoryRows = this.page.load(
    'getQuestionCategoryList',
    () => this.service.getQuestionCategoryList(),
    [],
  );
  readonly questionRows = this.page.load(
    'getQuestionList',
    () => this.service.getQuestionList(),
    [],
  );

  /** The dialog for a form or category; undefined while it is closed. */
  readonly dialog = signal<QuickAddPlan | undefined>(undefined);
  /** The categories that other sections offer. */
  private readonly offered: Loaded<readonly SurveyChoice[]>[] = [];

  constructor() {
    // Loads the lists again when the user comes back, since forms begin with their values.
    whenBack(() => this.dialog() || renewShown(...this.all));
  }

  /** The categories of a form; none for 0. */
  categoriesOf(formID: () => number): Loaded<readonly SurveyChoice[]> {
    const categories = this.choices('GetQuestionCategory', () =>
      formID() ? this.service.GetQuestionCategory(formID()) : undefined,
    );
    this.offered.push(categories);
    return categories;
  }

  /** Opens the dialog for a form; without a row for a new one. */
  async editForm(old?: SurveyFormRow): Promise<void> {
    const row = old && (await this.latestRow(old, this.page, this.formRows, 'DetailID'));
    if ((old && !row) || this.dialog()) return; // another one was opened meanwhile
    const DetailID = numberOf(row?.DetailID);
    /** The types on offer, with the form's own even if the list lacks it. */
    const types = (one = row) => withTypeOf(one, this.formTypes.value());
    const offered = choicesFrom(this.formTypes, () => textChoices(types()));
    const read = (one?: SurveyFormRow) => ({
      type: offeredID(types(one), one?.FormType),
      name: one?.FormName ?? '',
      about: one?.FormDescription ?? '',
    });
    const opened = read(row);
    this.dialog.set({
      title: row ? 'CHANGE_FEEDBACK_FORM' : 'NEW_FEEDBACK_FORM',
      button: 'SAVE',
      isChange: row !== undefined,
      fields: [
        {
          name: 'type',
          label: 'FEEDBACK_FORM_TYPE',
          missing: 'FIELD_MISSING',
          choices: () => offered,
          start: opened.type,
        },
        { name: 'name', label: 'NAME', missing: 'FIELD_MISSING', start: opened.name },
        { name: 'about', label: 'DESCRIPTION', type: 'lines', start: opened.about },
      ],
      send: async (typed) => {
        const rows = row && (await ask(this.service.getFeedbackSurveyFormNameList(0)));
        const latest = rows?.find((one) => numberOf(one.DetailID) === DetailID);
        if (row && !latest) throw new NotThere('There is no such form');
        const { about, name, type } = overLatest({ ...opened, ...typed }, opened, read(latest));
        const record = this.record(row ? 'Update' : 'Insert', {
          DetailID,
          Name: name,
          Description: about,
          SelectedFormType: chosenOptions(types(latest), [Number(type)]),
        });
        return firstValueFrom(this.service.postFeedbackSurveyForm(record));
      },
      replies,
      added: () => this.renew(),
      list: { reload: () => this.renew() },
    });
  }

  /**
   * Opens the dialog for a category; without a row for a new one, which may have its form already.
   */
  async editCategory(old?: QuestionCategoryRow, formID?: number): Promise<void> {
    const key = 'QuestionCategoryID';
    const row = old && (await this.latestRow(old, this.page, this.categoryRows, key));
    if ((old && !row) || this.dialog()) return;
    const TopicID = numberOf(row?.QuestionCategoryID);
    const offered = choicesFrom(this.forms, () => textChoices(this.forms.value()));
    /** The category's values; it keeps its form while it isn't known which are offered. */
    const read = (one?: QuestionCategoryRow, forms?: readonly FeedbackSurveyOption[]) => {
      const id = one?.RefDetaildID ?? formID;
      return {
        form: forms ? offeredID(forms, id) : String(id ?? ''),
        name: one?.QuestionCategoryName ?? '',
        about: one?.QuestionCategoryDesciption ?? '',
      };
    };
    const opened = read(row, this.forms.isReady() ? this.forms.value() : undefined);
    this.dialog.set({
      title: row ? 'CHANGE_QUESTION_CATEGORY' : 'NEW_QUESTION_CATEGORY',
      button: 'SAVE',
      isChange: row !== undefined,
      fields: [
        {
          name: 'form',
          label: 'FEEDBACKFORM',
          missing: 'FIELD_MISSING',
          choices: () => offered,
          start: opened.form,
        },
        { name: 'name', label: 'NAME', missing: 'FIELD_MISSING', start: opened.name },
        { name: 'about', label: 'DESCRIPTION', type: 'lines', start: opened.about },
      ],
      send: async (typed) => {
        const rows = row && (await ask(this.service.getQuestionCategoryList()));
        const latest = rows?.find((one) => numberOf(one.QuestionCategoryID) === TopicID);
        if (row && !latest) throw new NotThere('There is no such category');
        const forms = (await repeatable(ask(this.service.getFeedbackSurveyFormName(0)))) ?? [];
        const now = row ? read(latest, forms) : opened;
        const { about, form, name } = overLatest({ ...opened, ...typed }, opened, now);
        const SelectedFormNameForQC = chosenOptions(forms, [Number(form)]);
        if (!SelectedFormNameForQC.length) {
          this.renew();
          throw new NotThere('There is no such form');
        }
        const record = this.record(row ? 'Update' : 'Insert', {
          TopicID,
          QuestionCategoryName: name,
          QuestionCategoryDescription: about,
          SelectedFormNameForQC,
        });
        return firstValueFrom(this.service.postQuestionCtegoryForm(record));
      },
      replies,
      added: () => this.renew(),
      list: { reload: () => this.renew() },
    });
  }

  questionNow(row: SurveyQuestionRow): Promise<SurveyQuestionRow | undefined> {
    return this.latestRow(row, this.page, this.questionRows, 'QuestionID');
  }

  async deleteForm({ DetailID, FormName }: SurveyFormRow): Promise<boolean> {
    if (!(await this.isMeant(FormName, 'FORM_GOES_WITH'))) return false;
    const record = this.record('Delete', { DetailID: numberOf(DetailID) });
    return this.delete('DeleteFeedbackSurveyForm', this.service.DeleteFeedbackSurveyForm(record));
  }

  async deleteCategory(row: QuestionCategoryRow): Promise<boolean> {
    const { QuestionCategoryID, QuestionCategoryName } = row;
    if (!(await this.isMeant(QuestionCategoryName, 'CATEGORY_GOES_WITH'))) return false;
    const record = this.record('Delete', { TopicID: numberOf(QuestionCategoryID) });
    return this.delete('postQuestionCtegoryForm', this.service.postQuestionCtegoryForm(record));
  }

  async deleteQuestion({ QuestionID: id, QuestionName }: SurveyQuestionRow): Promise<boolean> {
    if (!(await this.isMeant(plainText(QuestionName)))) return false;
    const QuestionID = numberOf(id);
    const record = this.record('Delete', { QuestionID });
    const request = this.service.deleteQuestionAndQuestionOption(record);
    return this.delete('deleteQuestionAndQuestionOption', request);
  }

  /** Asks before a deletion, which can't be undone, and includes what belongs to the entry. */
  private isMeant(name: string, about?: string): Promise<boolean> {
    const params = { names: `“${name}”` };
    return this.dialogs.confirm('DELETE_ROWS', { params, about, button: 'DELETE', isDanger: true });
  }

  /** The forms, and the categories of a question's form, as they are now. */
  async placesNow({ categoryID, formID }: Pick<QuestionDraft, 'categoryID' | 'formID'>) {
    const places = Promise.all([
      ask(this.service.getFeedbackSurveyFormName(0)),
      ask(this.service.GetQuestionCategory(formID)),
    ]);
    const [forms, categories] = await repeatable(places);
    if (!categories?.some(({ ID }) => ID === categoryID)) {
      this.renew();
      throw new NotThere('There is no such category');
    }
    return { forms: forms ?? [], categories };
  }

  /**
   * Saves a question. The request is the same for new and changed ones, which have an id and get
   * their row as it is now. `entry` identifies a new one.
   */
  async saveQuestion(
    id: number,
    content: (row?: SurveyQuestionRow) => Promise<Partial<FeedbackSurveyModel>>,
    entry: object,
  ): Promise<boolean> {
    const save = async () => {
      const rows = id ? await ask(this.service.getQuestionList()) : undefined;
      const row = rows?.find(({ QuestionID }) => numberOf(QuestionID) === id);
      if (id && !row) {
        this.alerts.error('ROW_GONE');
        return false;
      }
      const record = this.record('Insert', await content(row));
      const sent = firstValueFrom(this.service.postQuestionAndQuestionOptionForm(record));
      // The question may have been saved though no answer came.
      return this.page.tell(await sent.finally(() => this.questionRows.reload()), replies);
    };
    const isSaved = await this.page.run('postQuestionForm', save, { adding: !id && entry });
    return Boolean(isSaved);
  }

  private async delete(operation: string, request: Observable<unknown>): Promise<boolean> {
    const reply = await this.page.run(operation, async () => ({
      said: await firstValueFrom(request).finally(() => this.renew()),
    }));
    if (!reply) return false;
    void this.page.tellInDialog(reply.said, replies);
    return readReply(reply.said, replies).meaning.type === 'success';
  }

  /**
   * Loads all lists again, since each has data of the others. They keep what they have until then:
   * somebody may be about to save.
   */
  private renew(): void {
    for (const list of this.all) list.reload();
  }

  private get all(): readonly Loaded<unknown>[] {
    const { categoryRows, formRows, forms, formTypes, offered, questionRows } = this;
    return [formTypes, formRows, forms, categoryRows, questionRows, ...offered];
  }

  private record(
    operation: FeedbackSurveyModel['Operation'],
    content: Partial<FeedbackSurveyModel>,
  ): FeedbackSurveyModel {
    return surveyRecord(this.page.visitor, operation, content);
  }

  private choices(
    operation: string,
    request: () => Observable<readonly FeedbackSurveyOption[]> | undefined,
  ): Loaded<readonly SurveyChoice[]> {
    const asChoices = map((options: readonly FeedbackSurveyOption[]) =>
      options.map(({ ID, Name }): SurveyChoice => ({ ID, Name, id: ID, text: Name })),
    );
    return this.page.load(operation, () => request()?.pipe(asChoices), []);
  }
}

function withTypeOf(
  row: SurveyFormRow | undefined,
  list: readonly SurveyChoice[],
): readonly SurveyChoice[] {
  const ID = numberOf(row?.FormType);
  if (!ID || list.some((type) => type.ID === ID)) return list;
  const Name = row?.Feedback_TypeName ?? '';
  return [...list, { ID, Name, id: ID, text: Name }];
}

/** The choices of a list. Some entries from the service have no id, and are left out. */
const textChoices = (list: readonly SurveyChoice[]): Choice[] =>
  list.filter(({ ID }) => ID).map(({ id, text }) => ({ id: String(id), text }));

/** The id if the list has it; otherwise "", so that it must be chosen again. */
function offeredID(list: readonly FeedbackSurveyOption[], id?: number | string): string {
  const isOffered = list.some(({ ID }) => ID && ID === numberOf(id));
  return isOffered ? String(id) : '';
}
