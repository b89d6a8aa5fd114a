/*
 * Edits a question or adds a new one, and saves it without undoing what others have changed
 * meanwhile. The form takes its values from stored, the record as it was opened. A save loads the
 * record again, asks first if it was switched off since, puts the entered values over it and sends
 * the result. After a success the page logs it, waits and returns to the list with a word that
 * makes it search. Without a faqID the question is new: nothing is loaded for it, and the form is
 * emptied after the save.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { form, FormField, validate } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, of } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import type { FaqRecord, FaqTopicRecord } from '#protocol/content/faq';
import { isOff } from '#protocol/is-on';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { findTicked } from '#ui/pick-tree/topic-rows';
import { RichText } from '#ui/rich-text/rich-text';
import type { TextTool } from '#ui/rich-text/text-tools';
import { FaqAdminService } from '../faq-admin.service';
import { pickRowsOf, topicsIn } from '../faq-topic-rows';
import { FaqTopicTree, loadTopics } from '../faq-topic-tree';
import { FaqTopicForm } from './faq-topic-form';

/**
 * Also lies under each loaded question, so that fields which a reply leaves out still have a
 * value.
 */
const newQuestion: FaqRecord = { Ref_Topic_ID: 0, Question: '', Answer: '', FAQSearch: '' };

/**
 * Brings a record into the shape of the form, so that the opened, entered and latest versions can
 * be compared field by field. Topic 7 becomes a set with '7' and topic 0 an empty set; Sequence 5
 * becomes '5' and a missing one an empty string.
 */
function readQuestion({ Answer, FAQSearch, Question, Ref_Topic_ID, Sequence }: FaqRecord) {
  const id = Number(Ref_Topic_ID);
  const topics: ReadonlySet<string> = new Set(id ? [String(id)] : []);
  return { Question, Answer, FAQSearch, Sequence: String(Sequence ?? ''), topics };
}

const tools: readonly TextTool[] = [
  ...(['bold', 'italic', 'underline', 'strikeThrough', 'superscript', 'subscript'] as const),
  ...(['fontName', 'fontSize', 'justifyLeft', 'justifyCenter', 'justifyRight'] as const),
  ...(['justifyFull', 'indent', 'outdent'] as const),
  ...(['cut', 'copy', 'delete', 'removeFormat'] as const),
  ...(['formatBlock', 'insertOrderedList', 'insertUnorderedList'] as const),
];

/** The editor for a question, with its answer, keywords and topic. */
@Component({
  selector: 'app-faqadmin-addquestion',
  templateUrl: './faq-add-question.component.html',
  imports: [
    EditForm,
    FaqTopicForm,
    FaqTopicTree,
    FormField,
    FormRow,
    LoadFailed,
    RichText,
    TranslatePipe,
  ],
})
export class FaqAddQuestionComponent extends BaseComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly faqService = inject(FaqAdminService);

  protected readonly page = openPage('addquestion');
  private readonly domainID = this.page.visitor.domainID;
  /**
   * Read once from the snapshot: a new address on the same component would not change it.
   */
  protected readonly faqID = this._base._encryptedStorage.idIn(
    inject(ActivatedRoute).snapshot.params['faqID'] as string | undefined,
  );
  protected readonly isOff = isOff;
  protected readonly tools = tools;

  protected readonly topics = loadTopics(this.page);
  protected readonly stored = this.page.load(
    'modifyFAQload',
    () => (this.faqID ? this.loadQuestion() : of(newQuestion)),
    newQuestion,
  );
  protected readonly storedTopic = this.page.load(
    'getTopicByTopic_ID',
    () => {
      // While stored still has its start value, or the question has no topic, the id is 0 and
      // there is nothing to ask for.
      const id = Number(this.stored.value().Ref_Topic_ID);
      return id ? this.faqService.getTopicByTopic_ID(this.domainID, id) : undefined;
    },
    [],
  );
  protected readonly topic = computed(() => this.storedTopic.value()[0]);

  /**
   * The linked signal can be written by the form, but takes its values anew when stored changes;
   * whatever was entered is then replaced.
   */
  protected readonly form = form(
    linkedSignal(() => readQuestion(this.stored.value())),
    (field) => {
      validate(field.Question, ({ value }) =>
        isEmpty(value()) ? { kind: 'required', message: 'FAQ_QUESTION_MISSING' } : undefined,
      );
      validate(field.Answer, ({ value }) =>
        isEmpty(value()) ? { kind: 'required', message: 'FAQ_ANSWER_MISSING' } : undefined,
      );
      // A stored value passes even if it breaks the pattern, so that an old record can be saved
      // without touching this field. Otherwise it is empty or a whole number from 1 without
      // leading zeros: '12' passes, '0' and '05' do not.
      validate(field.Sequence, ({ value }) => {
        const isStored = value() === String(this.stored.value().Sequence ?? '');
        const isFine = isStored || /^([1-9]\d*)?$/.test(value());
        return isFine ? undefined : { kind: 'number', message: 'FAQ_SEQUENCE_WRONG' };
      });
      validate(field.topics, ({ value }) =>
        value().size ? undefined : { kind: 'required', message: 'FAQ_TOPIC_MISSING' },
      );
    },
    { submission: { action: () => this.save() } },
  );

  protected redirectToFAQList(): Promise<boolean> {
    // The list decrypts this word and searches at once if it has no search yet.
    const status = this._base._encryptedStorage.encrypt('true');
    return this._base._navigation.navigate(['faqadmin', 'faqlist', status]);
  }

  protected takeTopics(records: readonly FaqTopicRecord[]): void {
    this.topics.set(pickRowsOf(topicsIn(records)));
  }

  /**
   * Compares three versions: the question as opened, as entered here and as just loaded. If the
   * keywords were changed here and the answer by a colleague, the record has both changes.
   */
  private recordOver(latest: FaqRecord): FaqRecord {
    const opened = readQuestion(this.stored.value());
    const entered = overLatest(this.form().value(), opened, readQuestion(latest));
    const { Question, Answer, FAQSearch, Sequence, topics } = entered;
    // The form holds the position as a string. With 5 stored and '5' in the field, the number 5
    // goes back; '8' goes out as a string, and an emptied field as an empty one. A position that
    // was missing and left empty is not sent at all.
    const { Sequence: before } = latest;
    // The stored value in its own form.
    const place = Sequence === String(before ?? '') ? before : Sequence;
    // Of two the one that was chosen here comes last.
    const topic = [...topics].at(-1);
    // Active_Flag is true whatever the latest record says, so a save shows the question again.
    // That is why latest asks beforehand.
    return {
      Ref_FAQ_ID: String(this.faqID),
      Ref_Domain_ID: this.domainID,
      Ref_Topic_ID: Number(topic),
      Question: Question.trim(),
      Answer: Answer.trim(),
      FAQSearch,
      ...(place !== undefined && { Sequence: place }),
      Active_Flag: true,
    };
  }

  /** The question as it is to be saved; undefined if it is gone, or should stay hidden. */
  private async latest(): Promise<FaqRecord | undefined> {
    const opened = this.stored.value();
    if (!this.faqID) return opened;
    const latest = await this.page.run('modifyFAQload', () => ask(this.loadQuestion()));
    // Only a question that was on when opened and is off now needs the dialog. One that was
    // already off when opened is saved without asking.
    const isNewlyOff = isOff(latest?.Active_Flag) && !isOff(opened.Active_Flag);
    const options = { button: 'SAVE' };
    const mayShow = !isNewlyOff || (await this.dialogs.confirm('FAQ_SHOWN_AGAIN', options));
    return mayShow && latest ? latest : undefined;
  }

  private async save(): Promise<void> {
    const latest = await this.latest();
    if (!latest) return;
    const word = this.faqID ? 'Updated' : 'Added';
    const done = {
      type: 'success',
      keep: true,
      text: `Question and Answer ${word} Sucessfully`,
    } as const;
    // This runs only after latest has settled the dialog and found the question. findTicked is
    // awaited before the request is made, so if it fails, nothing is sent.
    const save = async () => {
      const { topics: before } = readQuestion(this.stored.value());
      const topics = this.faqService.getTopicList({ domainID: this.domainID });
      await findTicked(this.form.topics().value(), before, topics, this.topics);
      const reply = await firstValueFrom(this.faqService.addmodifyFAQ(this.recordOver(latest)));
      // Replies with either spelling count as saved and show the same text; others are shown as
      // errors and leave the page where it is.
      const isSaved = this.page.tell(reply, {
        '*sucessfully*': done,
        '*successfully*': done,
        '*': { type: 'error' },
      });
      // This comes after a refusal as well as after a success.
      window.scrollTo({ top: 0 });
      return isSaved;
    };
    const adding = !this.faqID && this;
    if (await this.page.run(this.faqID ? 'modifyFAQ' : 'addFAQ', save, { adding }))
      await this.finish();
  }

  private async finish(): Promise<void> {
    // The page stays open for a while after the save. With the form emptied, another click on save
    // meets the required fields and does not add the question twice.
    if (!this.faqID) {
      this.form().reset({
        Question: '',
        Answer: '',
        FAQSearch: '',
        Sequence: '',
        topics: new Set<string>(),
      });
    }
    this.page.log({
      module: 'ADDQUESTION',
      section: 'ADMINFAQ',
      action: 'ADDQUESTION',
      message: this.faqID ? 'MODIFYQUESTIONANSWER' : 'ADDQUESTIONANSWER',
      result: this.faqID ? 'MODIFYFAQCLICKEDSUCCESSFUL' : 'ADDFAQCLICKEDSUCCESSFUL',
    });
    // The alerts are cleared only on leaving, so that the success message can be read during the
    // wait.
    await leaveAfter(this.page, 3000, () => {
      this._base._alertService.clear();
      return this.redirectToFAQList();
    });
  }

  private loadQuestion() {
    // The reply is a list, of which the first entry counts. An empty one throws, so that no blank
    // form opens under the id of a question that is gone.
    return this.faqService.getFAQDetailsByID(this.domainID, this.faqID).pipe(
      map(([question]) => {
        if (!question) throw new NotThere(`No question ${this.faqID}`);
        return { ...newQuestion, ...question };
      }),
    );
  }
}

/** Whether the text is empty and has no picture. */
function isEmpty(html: string): boolean {
  // Tags alone do not count as content: a paragraph with nothing but a no-break space is empty,
  // since trim removes that too, while one with a picture is not.
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  return !body.textContent.trim() && !body.querySelector('img');
}
