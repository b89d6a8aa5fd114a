/*
 * Turns choices in two drop-downs into records and posts them. A choice goes through choose into
 * pending, which is the model of the form and decides whether it can be saved, and into shown,
 * which holds only what the drop-downs display. Submitting sends the records in pending; those
 * accepted are removed, and the form closes once none is left. A new record may set both kinds at
 * a time, while a stored one keeps a single choice.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { form } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import type { Loaded } from '#core/load';
import { readReply } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { RankConfigurationRecord, RankKind } from '#protocol/community/ranks';
import { numberOf } from '#protocol/number-of';
import { type Choice, type ChoiceID, ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { FormRow } from '#ui/form-row/form-row';
import { RankConfigurationService } from './rank-configuration.service';
import { type PendingRanks, rankKinds, rankReplies, withRank } from './rank-records';

const fields = {
  RankConfigure: { id: 'configuredrop', label: 'RANK_CONFIGURE' },
  RankList: { id: 'ranklist', label: 'RANK_LIST' },
} as const;

/** The form that sets the user master for one or both rankings, or changes a stored one. */
@Component({
  selector: 'app-rank-form',
  template: `
    <app-edit-form
      [title]="record() ? 'CHANGE_RANK_MASTER' : 'NEW_RANK_MASTER'"
      [form]="form"
      [isReady]="isReady()"
    >
      <div class="fields">
        @for (kind of kinds; track kind) {
          <app-form-row [for]="fields[kind].id" [label]="fields[kind].label">
            <app-choice-field
              [id]="fields[kind].id"
              [list]="masters()"
              [value]="shown()[kind] ?? ''"
              (valueChange)="choose(kind, $event)"
            />
          </app-form-row>
        }
        @if (record()) {
          <p class="whole">{{ 'RANK_MOVES' | translate }}</p>
        }
      </div>
    </app-edit-form>
  `,
  imports: [ChoiceField, EditForm, FormRow, TranslatePipe],
})
export class RankForm {
  private readonly alerts = inject(AlertService);
  private readonly list = inject(FormHost);
  private readonly say = injectSay();
  private readonly service = inject(RankConfigurationService);

  /** The stored record; undefined for a new one. */
  readonly record = input<RankConfigurationRecord>();
  readonly masters = input.required<Loaded<readonly Choice[]>>();
  /** Loads the list again, also if the user has gone back to it meanwhile. */
  readonly reload = input.required<() => unknown>();

  protected readonly kinds = rankKinds;
  protected readonly fields = fields;
  /**
   * Only RankList is told apart; another value in a stored record counts as RankConfigure.
   * Undefined means that a new record is being made.
   */
  private readonly ownKind = computed((): RankKind | undefined => {
    const record = this.record();
    return record && (record.ConfigureAndRankList === 'RankList' ? 'RankList' : 'RankConfigure');
  });

  /** The chosen masters that aren't saved yet. */
  private readonly pending = signal<PendingRanks>({});
  protected readonly isReady = computed(() => Object.keys(this.pending()).length > 0);
  /** The ids in the drop-downs. */
  protected readonly shown = linkedSignal((): Readonly<Partial<Record<RankKind, string>>> => {
    // For a stored record of kind RankList with master 3, this starts with '3' under RankList and
    // leaves the other drop-down empty. A change of record starts it anew.
    const kind = this.ownKind();
    return kind ? { [kind]: String(this.record()?.Ref_UserMaster_ID ?? '') } : {};
  });
  protected readonly form = form(this.pending, {
    submission: { action: () => this.addRankConfiguration() },
  });

  protected choose(kind: RankKind, chosen: ChoiceID): void {
    const id = String(chosen);
    const master = this.masters()
      .value()
      .find((one) => String(one.id) === id);
    if (!master) return;
    const stored = this.record();
    // The id of the stored record is kept, so a choice in the other drop-down moves that record to
    // the other kind. It is 0 for a new one, which lets withRank keep the choices for both kinds.
    const record: RankConfigurationRecord = {
      ...(kind === this.ownKind() && { [fields[kind].id]: id }),
      DomainID: this.list.page().visitor.domainID,
      Ref_RankConfigure_ID: numberOf(stored?.Ref_RankConfigure_ID),
      UserMaster: master.text ?? '',
      Ref_UserMaster_ID: Number(master.id),
      ConfigureAndRankList: kind,
    };
    this.pending.update((pending) => withRank(pending, kind, record));
    // The drop-downs aren't bound to fields of the form, so it doesn't notice a choice by itself.
    // Without this mark nobody would be warned before losing it.
    this.form().markAsDirty();
    this.shown.update((shown) => (stored ? { [kind]: id } : { ...shown, [kind]: id }));
  }

  /** Saves all choices at once. Those that the server refuses stay in the form. */
  private async addRankConfiguration(): Promise<void> {
    const page = this.list.page();
    await page.run('addRankConfiguration', async () => {
      const pending = this.pending();
      const kinds = rankKinds.filter((kind) => pending[kind]);
      const sent = kinds.map(async (kind) => {
        const record = pending[kind];
        if (!record) return undefined;
        // A failed request is reported and becomes undefined, so that Promise.all still waits for
        // the other one and its outcome isn't lost.
        return firstValueFrom(this.service.addRankConfiguration(record)).catch((error: unknown) => {
          page.report(error, 'addRankConfiguration');
          return undefined;
        });
      });
      const outcomes = (await Promise.all(sent)).map((reply) => readReply(reply, rankReplies));
      const refused = kinds.filter((_, i) => outcomes[i]?.meaning.type !== 'success');
      // If RankConfigure is accepted and RankList refused, only RankList stays, so the next save
      // doesn't send the accepted record twice.
      this.pending.set(Object.fromEntries(refused.map((kind) => [kind, pending[kind]])));
      const texts = outcomes.map(({ meaning }) => meaning.text ?? '');
      const lines = kinds.map((kind, i) => {
        return `${this.say(fields[kind].label)}: ${this.say(texts[i] ?? '')}`;
      });
      // Equal texts are shown once without labels; different ones are joined, each behind the
      // label of its kind.
      const text = new Set(texts).size > 1 ? lines.join(' ') : (texts[0] ?? '');
      this.alerts[refused.length ? 'error' : 'success'](text, true);
      // One expected reply is enough to load the list again, even if the other choice was refused.
      // The first call reads the input, the second runs the function.
      if (outcomes.some(({ isExpected }) => isExpected)) this.reload()();
      if (!refused.length) this.list.leave();
    });
  }
}
