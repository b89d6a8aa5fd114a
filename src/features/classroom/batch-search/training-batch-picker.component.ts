import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { CommonService } from '#core/common.service';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { TrainingBatchSearchService } from '../training-batch-search.service';
import { type BatchCriteria, searchArguments } from './batch-criteria';
import { BatchFilters } from './batch-filters';
import { batchSearchLog } from './batch-search-log';
import { BatchGrid, type BatchSearch, nameOf, namesOf, type TickedBatches } from './batch-grid';

/** The search for batches to tick. Actions on these stand inside. */
@Component({
  selector: 'app-training-batch-picker',
  template: `
    <app-batch-filters
      [batchStatus]="batchStatus()"
      [page]="page()"
      (asked)="getTrainingBatchList($event)"
    />
    <app-batch-grid
      [page]="page()"
      [search]="search()"
      [ticked]="ticked()"
      (tickedChange)="tick($event)"
    >
      @if (ticked().size) {
        <span>{{ names() }}</span>
      }
      <ng-content />
    </app-batch-grid>
  `,
  imports: [BatchFilters, BatchGrid],
})
export class TrainingBatchPickerComponent implements OnInit {
  private readonly handed = inject(CommonService);
  private readonly _trainingService = inject(TrainingBatchSearchService);
  private readonly say = injectSay();

  readonly page = input.required<PageVisit>();
  /** The statuses to search for, joined by ",". */
  readonly batchStatus = input('');
  /** Called with the ids of the ticked batches. */
  readonly checkedKeysEmitter = output<readonly string[]>();
  /** Called with the number by which people know the last ticked batch; "" for none. */
  readonly batchID = output<string>();

  protected readonly search = signal<BatchSearch | undefined>(undefined);
  protected readonly ticked = signal<TickedBatches>(new Map());
  protected readonly names = computed(() => namesOf([...this.ticked().values()], this.say));

  /** Writes a log entry for the search, beside that of the page around. */
  ngOnInit(): void {
    const page = this.page();
    page.log(batchSearchLog);
  }

  protected getTrainingBatchList(criteria: BatchCriteria): void {
    const sent = searchArguments(this.page().visitor.domainID, criteria);
    this.search.set({
      ask: () => this._trainingService.getBatchList(...sent),
      scrolls: () => true,
      isPicking: true,
    });
  }

  protected tick(ticked: TickedBatches): void {
    this.ticked.set(ticked);
    for (const [key, row] of ticked) this.handed.batchNames.set(key, nameOf(row));
    const last = [...ticked.values()].at(-1);
    this.checkedKeysEmitter.emit([...ticked.keys()]);
    this.batchID.emit(last ? nameOf(last) : '');
  }
}
