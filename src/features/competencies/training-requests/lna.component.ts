/*
 * Lets a learner tick trainings and send them as one request, beside the list of earlier requests
 * and their decisions. Two loads feed the page, and the offer is the first list without the
 * undecided names of the second. Ticks are kept among the offered IDs, and only IDs that are both
 * ticked and on offer are sent. Each attempt ends with a reload of the requests, which takes newly
 * requested trainings off the offer.
 */
import { Component, computed, inject, type TemplateRef, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { lastValue } from '#core/last-value';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import type { Replies } from '#core/reply-table';
import { injectSay } from '#core/say';
import { readStatus } from '#data/courses/status';
import {
  isUndecided,
  type RequestedTrainingRow,
  type TrainingRow,
  wishesTaken,
} from '#protocol/competencies/needs-analysis';
import { isOn } from '#protocol/is-on';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import type { GridColumn, LoadedRows } from '#ui/admin-grid/grid-rows';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Lock } from '#ui/form-row/lock';
import { ticksAmong } from '#ui/lists/ticks';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Mark } from '#ui/progress/progress';
import { LnaLearnerService } from './lna-learner.service';

/**
 * Any response but `wishesTaken` falls to `*` and counts as an error. That entry has no text of
 * its own, so the learner reads the server's words.
 */
const replies: Replies = {
  field: 'response',
  words: {
    [wishesTaken]: { type: 'success', text: 'TRAININGS_REQUESTED' },
    '*': { type: 'error' },
  },
};

/** The page on which learners request trainings, and see the decisions. */
@Component({
  selector: 'app-lna',
  templateUrl: './lna.component.html',
  styleUrl: './lna.component.css',
  imports: [AdminGrid, EmptyState, LoadFailed, Lock, Mark, NzButtonModule, TranslatePipe],
})
export class LnaComponent extends BaseComponent {
  private readonly service = inject(LnaLearnerService);
  private readonly taught = viewChild<TemplateRef<unknown>>('taught');

  protected readonly page = openPage('lna');
  private readonly trainings = this.page.load(
    'getTrainingList',
    () => this.service.getTrainingList(this.page.visitor.domainID),
    [],
  );
  protected readonly GetRequestedTraining = this.page.load(
    'getRequestedTraining',
    () => this.service.getRequestedTraining(this.page.visitor.domainID),
    [],
  );
  /**
   * Holds the last list that came, so a failed reload doesn't put undecided trainings back on
   * offer.
   */
  private readonly known = lastValue(this.GetRequestedTraining);
  /** The trainings on offer, without those that were requested and have no decision yet. */
  private readonly offered = computed(() => {
    const requests = this.known() ?? [];
    // The two lists are matched by name, letter for letter, so both have to spell a training
    // alike.
    const waiting = new Set(requests.filter(isUndecided).map(({ TrainingName }) => TrainingName));
    // An undefined flag counts as on through its default. Null doesn't take the default and goes
    // to `isOn` as it is.
    return this.trainings
      .value()
      .filter(
        ({ IsActive = true, applicableForLNA = true, trainingName }) =>
          isOn(IsActive) && isOn(applicableForLNA) && !waiting.has(trainingName),
      );
  });
  protected readonly rows: LoadedRows<TrainingRow> = {
    ...this.trainings,
    value: this.offered,
  };
  protected readonly columns: readonly GridColumn<TrainingRow>[] = [
    { field: 'trainingName', title: 'TRAINING' },
    {
      field: 'competency',
      title: 'COMPETENCIES',
      template: this.taught,
      // A competency without a name shows its code: a "Planning" and a nameless C-23 read
      // "Planning, C-23".
      text: ({ competency = [] }) =>
        competency.map((one) => one.competencyName ?? one.competencyCode).join(', '),
    },
  ];
  /**
   * Made text so that ticks and offer compare alike, since a set that holds "7" doesn't find the
   * number 7.
   */
  private readonly offeredIDs = computed(() =>
    this.offered().map(({ trainingID }) => String(trainingID)),
  );
  protected readonly ticked = ticksAmong(this.offeredIDs);
  /**
   * Goes through the offer and not the ticks, so the IDs keep the offer's order.
   */
  protected readonly wanted = computed(() =>
    this.offeredIDs().filter((id) => this.ticked().has(id)),
  );

  constructor() {
    super();
    askBeforeLoss(() => this.wanted().length > 0);
    const title = injectSay()('TRAINING_WISHES');
    this._base._breadCrumbService.add(title, '/lna', title, 'lna', '', true, true);
  }

  protected stateOf(row: RequestedTrainingRow) {
    if (isUndecided(row)) return { progress: 'open', text: 'TRAINING_UNDECIDED' } as const;
    return readStatus(row.RequestStatus);
  }

  /**
   * Sends all wanted IDs in one request, joined by commas: 12 and 15 give "12,15". After a failure
   * the ticks aren't cleared here, but those of trainings that the reload takes off the offer no
   * longer count.
   */
  protected async postRequestNewTraining(): Promise<void> {
    const ask = async () => {
      const request = { DomainID: this.page.visitor.domainID, TrainingIDs: this.wanted().join() };
      const reply = await firstValueFrom(this.service.postRequestNewTraining(request));
      return this.page.tell(reply, replies);
    };
    // No question before another try, since the list of requests shows what has arrived.
    const isTaken = await this.page.run('postRequestNewTraining', ask, { adding: {} });
    // Loaded in any case: a refused training may have been requested in another window, and a
    // request without an answer may have succeeded.
    this.GetRequestedTraining.reload();
    if (isTaken) this.ticked.set(new Set());
  }
}
