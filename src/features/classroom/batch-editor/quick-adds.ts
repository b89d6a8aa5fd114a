import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { defer, firstValueFrom, type Observable } from 'rxjs';
import type { Loaded } from '#core/load';
import { type PageLog, readReply, type Replies } from '#core/reply-table';
import { injectSay } from '#core/say';
import { TrainingMasterDataService } from '#data/classroom/training-master-data.service';
import type { CategoryRow, TrainingNameEntry, VenueBookingRow } from '#protocol/classroom/masters';
import { numberOf } from '#protocol/number-of';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { findTicked } from '#ui/pick-tree/topic-rows';
import { QuickAdd, type QuickAddPlan } from '#ui/quick-add/quick-add';
import { AddModifyTrainingService } from '../add-modify-training.service';
import { CategoryForm, categoryForm } from '../categories/category-form';
import { categoryChoices } from '../master-choices';
import { TrainingNameForm, trainingNameForm } from '../training-names/training-name-form';
import { readVenue, venueForm, venueRecord } from '../venues/venue-draft';
import { VenueForm } from '../venues/venue-form';
import { choicesBy } from './batch-lists';
import { BatchPage } from './batch-page';

export const loggedAs = (message: string): PageLog => ({
  module: 'CLASSROOMTRAINING',
  section: 'CLASSROOMTRAINING',
  action: 'CREATECLASSROOMTRAINING',
  message,
});

/** The dialogs that add what the editor's drop-downs lack. After a refusal they stay open. */
@Component({
  selector: 'app-batch-quick-adds',
  templateUrl: './quick-adds.html',
  imports: [CategoryForm, DialogFrame, QuickAdd, TrainingNameForm, VenueForm],
})
export class BatchQuickAdds {
  protected readonly batch = inject(BatchPage);
  private readonly service = inject(AddModifyTrainingService);
  private readonly masters = inject(TrainingMasterDataService);
  private readonly say = injectSay();
  private readonly venue = viewChild(VenueForm);

  private readonly domainID = this.batch.page.visitor.domainID;
  protected readonly lists = this.batch.lists;
  protected readonly fault = signal('');
  /** The list to which something may have been added though no answer came. */
  private unsure?: Loaded<unknown> | undefined;
  /** Identifies the entry in the dialog. Each new one gets another object. */
  private entry = {};
  protected readonly titles = {
    category: 'NEW_CATEGORY',
    trainingName: 'NEW_TRAINING_NAME',
    venue: 'NEW_VENUE',
  } as const;
  protected readonly forms = {
    category: categoryForm(
      () => this.begin({ name: '', abbrivation: '', description: '' }),
      () => this.addCategory(),
    ),
    trainingName: trainingNameForm(
      () => this.begin({ name: '', categoryID: 0, topics: new Set<string>() }),
      () => this.addTrainingName(),
    ),
    venue: venueForm(
      () => this.begin(readVenue()),
      () => this.addVenue(),
    ),
  };
  protected readonly mayHaveMap = computed(() =>
    this.batch.checkElementIsAvailabe('Venue', 'Embaded Venu with Google maps'),
  );

  protected readonly language: QuickAddPlan = {
    title: 'ADD_LANGUAGE',
    name: ['classroomtraining', 'TMSAdminViewComponent', 'addLanguage'],
    failure: 'LANGUAGENOTADDED',
    fields: [
      { name: 'name', label: 'NAME', missing: 'FIELD_MISSING' },
      { name: 'languageCode', label: 'LANGUAGE_CODE', missing: 'FIELD_MISSING' },
    ],
    send: (values) =>
      this.masters.getSetLanguageList('POST', { ...values, domainID: this.domainID }),
    replies: {
      field: 'response',
      words: {
        'Language Name added successfully': {
          type: 'success',
          text: `${this.say('LANGUAGEADDED')} Language Name added successfully`,
          keep: true,
          log: loggedAs('Add Classroom Training Language'),
        },
        '*': { type: 'error', keep: true },
      },
    },
    added: (rows) => this.lists.languageListData.set(choicesBy('languageID')(rows)),
    list: this.lists.languageListData,
  };

  /** Clears the form of a dialog. */
  private begin<Draft>(empty: Draft): Draft {
    this.batch.adding();
    return empty;
  }

  protected close(): void {
    this.fault.set('');
    this.unsure?.reload();
    this.unsure = undefined;
    this.entry = {};
    this.batch.adding.set(undefined);
  }

  private async addCategory(): Promise<void> {
    const category = this.forms.category().value();
    const record = { ...category, name: category.name.trim(), domainID: this.domainID };
    const rows = await this.add<CategoryRow>(
      'addCategory',
      this.lists.categoryListData,
      this.service.getSetCategoryList('POST', record),
      {
        'Category Name added successfully': {
          type: 'success',
          log: loggedAs('Classroom Training Category Added'),
        },
        '*': { type: 'error' },
      },
      'CATEGARYNOTADDED',
    );
    if (rows) this.lists.categoryListData.set(categoryChoices(rows));
  }

  private async addTrainingName(): Promise<void> {
    const { categoryID, name, topics } = this.forms.trainingName().value();
    const record = {
      name: name.trim(),
      categoryID,
      domainID: this.domainID,
      topicID: Number([...topics][0]),
      isActive: true,
    };
    const known = this.service.getSetTopicList('GET', { domainID: this.domainID });
    const request = defer(async () => {
      await findTicked(topics, new Set(), known, this.lists.topicListData);
      return firstValueFrom(this.service.getSetTrainingList('POST', record));
    });
    const rows = await this.add<TrainingNameEntry>(
      'addTrainingName',
      this.lists.linkTrainingList,
      request,
      {
        'Training added successfully!!': {
          type: 'success',
          text: 'Training Name Added Successfully!!',
          keep: true,
        },
        'Training Name Already Exists!!': { type: 'error', keep: true },
        '*': { type: 'error', text: 'Something went wrong!!', keep: true },
      },
      'TRAININGNAMENOTADDED',
    );
    if (rows) this.lists.linkTrainingList.set(choicesBy('trainingID')(rows));
  }

  private async addVenue(): Promise<void> {
    const all = venueRecord(this.forms.venue().value(), {
      venueID: 0,
      venueDetailID: '0',
      domainID: this.domainID,
    });
    const { capacity, company, contactPerson, detailName, email, meters, name, phone } = all;
    const { address, domainID, googleaddress, latitude, longitude, venueType } = all;
    const record = {
      ...{ name, detailName, capacity, contactPerson, company, phone, email, address, meters },
      ...(this.venue()?.hasMap() && { googleaddress, latitude, longitude }),
      ...{ domainID, venueType },
    };
    const rows = await this.add<VenueBookingRow>(
      'addVenue',
      this.lists.venueListData,
      this.service.postSetVenueList(record),
      {
        'Venue added successfully!!': {
          type: 'success',
          keep: true,
          log: loggedAs('Add Venue Of Training'),
        },
        '*': { type: 'error', keep: true },
      },
      'VENUENOTADDED',
    );
    if (!rows) return;
    const rooms = this.lists.venueListDataUnique.value;
    const known = rooms().map(({ id }) => id);
    this.lists.venueListData.set(rows);
    const [added, another] = rooms().filter(({ id }) => !known.includes(id));
    const place = this.batch.form.venueDetail_ID().value;
    if (added && !another && !place()) place.set(numberOf(added.id));
  }

  /**
   * Adds an entry, and returns the whole list with it; undefined if it was refused. The dialog then
   * stays open.
   */
  private async add<Row>(
    name: string,
    list: Loaded<unknown>,
    request: Observable<Row[]>,
    words: Extract<Replies, { readonly words: unknown }>['words'],
    text: string,
  ): Promise<Row[] | undefined> {
    const { page } = this.batch;
    const replies: Replies = { field: 'response', words };
    this.fault.set('');
    const rows = await page.run(
      ['classroomtraining', 'TMSAdminViewComponent', name],
      async () => {
        this.unsure = list;
        const reply = await firstValueFrom(request);
        const { meaning, word } = readReply(reply, replies);
        if (meaning.type === 'success') {
          this.unsure = undefined;
          page.tell(reply, replies);
          return reply;
        }
        this.fault.set(meaning.text ?? (word || 'SOMETHING_WENT_WRONG'));
        return undefined;
      },
      { adding: this.entry, failure: { type: 'error', text } },
    );
    if (rows) this.close();
    return rows;
  }
}
