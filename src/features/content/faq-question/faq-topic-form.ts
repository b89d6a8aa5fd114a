/*
 * Adds a topic, or changes that of the question, with the same fields for both. own is the topic
 * in the form: it follows the input, is replaced after a save, and gives the texts and the ticked
 * parent. send notes which of the two is meant and submits; save then puts a change over the
 * topic's latest state, or looks for the parent of a new one, before it sends the record. The
 * reply brings the topics, which go out through saved even if the save was refused.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { Entered } from '#core/leaving';
import type { Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { NotThere, repeatable } from '#core/refusal';
import type { PageLog } from '#core/reply-table';
import type { FaqTopicDetails, FaqTopicRecord } from '#protocol/content/faq';
import { overLatest } from '#ui/edit-form/over-latest';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import type { PickRow } from '#ui/pick-tree/pick-rows';
import { PickTree } from '#ui/pick-tree/pick-tree';
import { findAbove } from '#ui/pick-tree/topic-rows';
import { FaqAdminService } from '../faq-admin.service';
import { topicsIn } from '../faq-topic-rows';

const place = { module: 'ADDFAQQUESTION', section: 'ADMINFAQ' };
const added: PageLog = {
  ...place,
  action: 'ADDFAQTOPIC',
  message: 'ADDTOPIC',
  result: 'ADDTOPICCLICKEDSUCCESSFUL',
};
const changed: PageLog = {
  ...place,
  action: 'MODIFYTOPIC',
  message: 'MODIFYTOPIC',
  result: 'MODIFYTOPICCLICKEDSUCCESSFUL',
};

const textsOf = (topic?: FaqTopicDetails) => ({
  name: topic?.FAQTopicName ?? '',
  description: topic?.FAQTopicDesc ?? '',
});

/** The form for a new topic, or for that of the question. */
@Component({
  selector: 'app-faq-topic-form',
  templateUrl: './faq-topic-form.html',
  imports: [FormField, FormRow, PickTree, TranslatePipe],
})
export class FaqTopicForm {
  private readonly faqService = inject(FaqAdminService);

  readonly page = input.required<PageVisit>();
  readonly topics = input.required<Loaded<readonly PickRow[]>>();
  /** The question's topic. */
  readonly topic = input<FaqTopicDetails>();
  /** Called with all topics after a save. */
  readonly saved = output<readonly FaqTopicRecord[]>();

  /** The topic in the form; undefined after a new one was added. */
  protected readonly own = linkedSignal(() => this.topic());
  /**
   * The question's own topic is ticked at first: with topic 7 a new one goes under 7 unless
   * something else is chosen. An empty set stands for the top.
   */
  protected readonly parent = linkedSignal<number | string | undefined, ReadonlySet<string>>({
    source: () => this.own()?.FAQRefTopicID,
    computation: (id) => new Set(id === undefined ? [] : [String(id)]),
  });
  /**
   * Both kinds of save share one submission, whose action gets no argument, so the choice is kept
   * here.
   */
  private readonly isChange = signal(false);
  protected readonly form = form(
    linkedSignal(() => textsOf(this.own())),
    (field) => needed(field.name, 'TOPIC_NAME_MISSING'),
    { submission: { action: () => this.save(), onInvalid: showFirstFault } },
  );
  protected readonly canSave = computed(() => this.page().can('edit') && !this.page().busy());

  /**
   * The parent is not a field of the form, so it is named beside the texts.
   */
  private readonly entered = new Entered(() => [this.form().value(), this.parent()]);

  protected send(isChange: boolean): void {
    // Has to be set before submit, since save reads it.
    this.isChange.set(isChange);
    void this.entered.send(() => submit(this.form));
  }

  /** The texts as they are to be saved, over what colleagues have made of the topic since. */
  private async latest(own: FaqTopicDetails): Promise<ReturnType<typeof textsOf>> {
    const id = own.FAQRefTopicID;
    const request = this.faqService.getTopicByTopic_ID(this.page().visitor.domainID, id);
    // A reply that is missing or empty leaves latest undefined, and the topic counts as gone.
    const [latest] = (await repeatable(ask(request))) ?? [];
    if (!latest) throw new NotThere(`No topic ${id}`);
    return overLatest(this.form().value(), textsOf(own), textsOf(latest));
  }

  private async save(): Promise<void> {
    // Parent and topic are taken once, before the request, so that the record, the log and the
    // steps afterwards agree even if the signals change meanwhile. Without a ticked parent the id
    // is 0.
    const [parentID = 0] = this.parent();
    const own = this.isChange() ? this.own() : undefined;
    const { domainID } = this.page().visitor;
    const save = async () => {
      if (!own) await findAbove(parentID, this.faqService.getTopicList({ domainID }));
      const { name, description } = own ? await this.latest(own) : this.form().value();
      // A change sends its topicID and no parent, so it does not move the topic. A new one has
      // topicID 0 and the chosen parent.
      const record: FaqTopicRecord = {
        domainID,
        name: name.trim(),
        description,
        image: '',
        ...(own ? { topicID: own.FAQRefTopicID } : { topicID: 0, parentID: Number(parentID) }),
      };
      // The method that loads the topics also saves one when it is given a full record, and
      // answers with the topics.
      const topics = await firstValueFrom(this.faqService.getTopicList(record));
      const isSaved = this.page().tell(topics, {
        field: 'response',
        words: {
          '': { type: 'error' },
          '*': { type: 'success', keep: own !== undefined, log: own ? changed : added },
        },
      });
      // The name may be in use by a topic that this list lacks.
      if (topicsIn(topics).length) this.saved.emit(topics);
      // A refused save ends here, after its topics have gone out, and the texts stay in the form.
      if (!isSaved) return;
      // The next change begins with what is saved now.
      this.own.set(own && { ...own, FAQTopicName: name.trim(), FAQTopicDesc: description });
      if (own) return;
      // Needed although own was just set to undefined: when a second topic is added in a row, own
      // was undefined already, so the signals linked to it would not start afresh.
      this.form().reset({ name: '', description: '' });
      this.parent.set(new Set());
    };
    await this.page().run(own ? 'modifyTopic' : 'saveAddTopic', save, { adding: !own && this });
  }
}
