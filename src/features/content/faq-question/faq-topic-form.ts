import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { Entered } from '#core/leaving';
import type { Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import type { PageLog } from '#core/reply-table';
import type { FaqTopicDetails, FaqTopicRecord } from '#protocol/content/faq';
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
  protected readonly parent = linkedSignal<ReadonlySet<string>>(
    () => new Set(this.own() ? [String(this.own()?.FAQRefTopicID)] : []),
  );
  private readonly isChange = signal(false);
  protected readonly form = form(
    linkedSignal(() => ({
      name: this.own()?.FAQTopicName ?? '',
      description: this.own()?.FAQTopicDesc ?? '',
    })),
    (field) => needed(field.name, 'TOPIC_NAME_MISSING'),
    { submission: { action: () => this.save(), onInvalid: showFirstFault } },
  );
  protected readonly canSave = computed(() => this.page().can('edit') && !this.page().busy());

  private readonly entered = new Entered(() => [this.form().value(), this.parent()]);

  protected send(isChange: boolean): void {
    this.isChange.set(isChange);
    void this.entered.send(() => submit(this.form));
  }

  private async save(): Promise<void> {
    const { name, description } = this.form().value();
    const [parentID] = this.parent();
    const isChange = this.isChange();
    const record: FaqTopicRecord = {
      domainID: this.page().visitor.domainID,
      name: name.trim(),
      description,
      image: '',
      ...(isChange
        ? { topicID: this.own()?.FAQRefTopicID ?? 0 }
        : { topicID: 0, parentID: Number(parentID ?? 0) }),
    };
    const save = async () => {
      const { domainID, parentID: above = 0 } = record;
      await findAbove(above, this.faqService.getTopicList({ domainID }));
      const topics = await firstValueFrom(this.faqService.getTopicList(record));
      const isSaved = this.page().tell(topics, {
        field: 'response',
        words: {
          '': { type: 'error' },
          '*': { type: 'success', keep: isChange, log: isChange ? changed : added },
        },
      });
      // The name may be in use by a topic that this list lacks.
      if (topicsIn(topics).length) this.saved.emit(topics);
      if (!isSaved || isChange) return;
      this.own.set(undefined);
      this.form().reset({ name: '', description: '' });
      this.parent.set(new Set());
    };
    const adding = !isChange && this;
    await this.page().run(isChange ? 'modifyTopic' : 'saveAddTopic', save, { adding });
  }
}
