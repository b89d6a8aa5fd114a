/*
 * Holds the quick filters for batches and emits them as one `BatchCriteria` when the user
 * searches. The form writes into a kept signal and the ticked user masters into another, so both
 * survive a visit to another page. A search goes through `submit`, which calls `tell` only for a
 * valid form; `tell` then joins form, ticks and fixed statuses. The lists to choose from are
 * loaded separately, and a search doesn't need them to be there.
 */
import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { kept } from '#core/kept';
import { load, type Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { trainingTypes } from '#protocol/classroom/batches';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { RangeField } from '#ui/day-field/range-field';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { MasterPicker } from '#ui/master-picker/master-picker';
import { ticksIn } from '#ui/master-picker/narrow-masters';
import { AddModifyTrainingService } from '../add-modify-training.service';
import { choicesBy } from '../batch-editor/batch-lists';
import { TrainingBatchSearchService } from '../training-batch-search.service';
import { type BatchCriteria, batchStatuses, everyBatch } from './batch-criteria';

/**
 * Compared with names in upper case, so "City" and "CITY" both match.
 */
const places = new Set(['COUNTRY', 'STATE', 'CITY']);

/** The filters for batches. Those that are seldom needed show by "More filters". */
@Component({
  selector: 'app-batch-filters',
  templateUrl: './batch-filters.html',
  imports: [ChoiceField, FormField, FormRow, LoadFailed, MasterPicker, RangeField, TranslatePipe],
})
export class BatchFilters {
  private readonly alerts = inject(AlertService);
  private readonly masterService = inject(AddModifyTrainingService);
  private readonly say = injectSay();
  private readonly searchService = inject(TrainingBatchSearchService);

  readonly page = input.required<PageVisit>();
  /** The statuses to search for, joined by ","; "" if the user can choose them. */
  readonly batchStatus = input('');
  /** Whether country, state and city are the only user masters on offer. */
  readonly onlyPlaces = input(false, { transform: booleanAttribute });
  readonly asked = output<BatchCriteria>();

  /**
   * Edits go straight into the kept criteria. The action runs on `submit` if the form has no
   * errors.
   */
  protected readonly form = form(kept('batch-criteria', everyBatch), {
    submission: { action: () => this.tell() },
  });
  /**
   * Ids of the ticked values of all masters together. They aren't part of the form, so clearing
   * and sending have to treat them separately.
   */
  protected readonly ticked = kept<ReadonlySet<string>>('batch-masters', new Set());

  protected readonly searchByList = this.choices({
    USERCODE: 'SEARCH_USER_CODE',
    USERNAME: 'SEARCH_USER_NAME',
  });
  /** What the trainer's field looks for. */
  protected readonly sought = computed(() => {
    const searchBy = this.form.searchBy().value();
    return this.searchByList.find(({ id }) => id === searchBy)?.text ?? '';
  });
  protected readonly statusList = batchStatuses.map((id) => ({
    id,
    text: this.say(`BATCH_STATUS_${id}`),
  }));
  protected readonly mandatoryList = this.choices({
    ALL: 'ALL',
    '1': 'MANDATORY_ONLY',
    '0': 'VOLUNTARY_ONLY',
  });
  protected readonly trainingTypeList: readonly Choice[] = [
    { id: trainingTypes.classroom, text: this.say('TRAINING_IN_CLASSROOM') },
    { id: trainingTypes.online, text: this.say('TRAINING_ONLINE') },
  ];
  protected readonly batchTypeList = this.choices({
    ALL: 'ALL',
    Internal: 'VENUE_INTERNAL',
    External: 'VENUE_EXTERNAL',
  });

  protected readonly masters: Loaded<readonly MasterFilterGroup[]> = load<
    readonly MasterFilterGroup[]
  >(
    place('bindMasterData'),
    () => {
      const { domainID, id } = this.page().visitor;
      // `venues` is declared further down. That works because it is read inside this function and
      // not while the fields are being set.
      return this.mayFollow(this.venues)
        ? this.searchService.getMasterData(domainID, id)
        : undefined;
    },
    [],
    { retries: 2 },
  );
  protected readonly categories = this.list('getCategoryList', (of) =>
    this.masterService.getSetCategoryList('GET', of).pipe(map(choicesBy('categoryID'))),
  );
  /**
   * The list before is passed as a value, so `categories` must be declared above `trainings`, and
   * `trainings` above `venues`.
   */
  protected readonly trainings = this.list(
    'getTrainingList',
    (of) => this.masterService.getSetTrainingList('GET', of).pipe(map(choicesBy('trainingID'))),
    this.categories,
  );
  protected readonly venues = this.list(
    'getVenueList',
    (of) => this.masterService.getSetVenueList('GET', of).pipe(map(choicesBy('venueDetailID'))),
    this.trainings,
  );
  /**
   * Without `onlyPlaces` the names aren't looked at and all masters are offered.
   */
  protected readonly offeredMasters = computed(() =>
    this.masters
      .value()
      .filter(({ KeyName }) => !this.onlyPlaces() || places.has(KeyName.toUpperCase())),
  );

  /** How many of the hidden filters are in use. */
  protected readonly used = computed(() => {
    const { batchType, categories, isMandatory, statuses, trainings, trainingType, venues } =
      this.form().value();
    // The training type is a string, whose length is 0 when nothing is chosen, so it can be tested
    // like the lists.
    const lists = [categories, trainings, venues, statuses, trainingType].filter(
      ({ length }) => length,
    );
    // These two have no empty value; "ALL" means that they don't narrow the search.
    const choices = [batchType, isMandatory].filter((choice) => choice !== 'ALL');
    // A master counts once, however many of its values are ticked.
    const masters = this.offeredMasters().filter((one) => ticksIn(one, this.ticked()).length);
    return lists.length + choices.length + masters.length;
  });

  /**
   * Starts a search. An earlier alert is cleared first, so it doesn't stay above the results of a
   * search that works.
   */
  protected async getTrainingBatchList(): Promise<void> {
    this.alerts.clear();
    // True means that the criteria were emitted. Everything below deals with a form that was
    // refused.
    if (await submit(this.form)) return;
    const isBackwards = this.form.period().errors()[0]?.kind === 'backwards';
    // Days in the wrong order get an alert of their own, besides the fault shown at the first
    // wrong field.
    if (isBackwards) this.alerts.error('TRAININGFROMCANTGRATETO');
    showFirstFault(this.form);
  }

  /** Clears the filters. The results and their ticks stay. */
  protected clearAll(): void {
    // The form's reset doesn't reach the ticked masters, which is why they are emptied on their
    // own.
    this.form().reset(everyBatch);
    this.ticked.set(new Set());
  }

  /**
   * Emits the criteria. Once the masters are loaded, only ticks that belong to an offered master
   * are sent; before that, or after a failure, all kept ticks go along, so a search on the way
   * back isn't wider than the one before.
   */
  private tell(): Promise<void> {
    const criteria = this.form().value();
    const ticked = this.ticked();
    this.asked.emit({
      ...criteria,
      statuses: this.batchStatus() ? [this.batchStatus()] : inOrder(criteria.statuses),
      // Whoever comes back may search before the masters are there.
      masters: this.masters.isReady()
        ? this.offeredMasters().flatMap((master) => ticksIn(master, ticked))
        : [...ticked],
    });
    return Promise.resolve();
  }

  /**
   * Whether a list may load now. In the picker all load at once, elsewhere each waits for the one
   * before.
   */
  private mayFollow(before: Loaded<unknown> | undefined): boolean {
    return !before || !this.onlyPlaces() || ['ready', 'failed'].includes(before.status());
  }

  /**
   * Creates the loader for one list of choices. `before` is the list that precedes it, and the
   * first one has none. Each list is retried twice.
   */
  private list(
    name: string,
    request: (of: { readonly domainID: number }) => Observable<Choice[]>,
    before?: Loaded<unknown>,
  ) {
    const ask = () => {
      const { domainID } = this.page().visitor;
      // Undefined means that there is nothing to ask for yet.
      return this.mayFollow(before) ? request({ domainID }) : undefined;
    };
    return load<readonly Choice[]>(place(name), ask, [], { retries: 2 });
  }

  private choices(texts: Readonly<Record<string, string>>): readonly Choice[] {
    return Object.entries(texts).map(([id, text]) => ({ id, text: this.say(text) }));
  }
}

const place = (operation: string) => ['Training List', 'TrainingListComponent', operation] as const;

/**
 * Filters the fixed list and not the chosen one, so the order of clicking is lost: Expired, then
 * Available gives Available, Expired. Values that aren't in `batchStatuses` drop out.
 */
const inOrder = (statuses: readonly unknown[]) =>
  batchStatuses.filter((status) => statuses.includes(status));
