/*
 * Turns typed words, ticked masters and joining days into search parameters and emits them when
 * they change. The form and the ticks feed `criteria`, and an effect compares its text with the
 * one told last. Criteria that aren't valid are held back without being noted as told, so they go
 * out as soon as they become valid. Ticks count only once the masters are loaded, since their ids
 * are gathered from those.
 */
import {
  booleanAttribute,
  Component,
  computed,
  effect,
  inject,
  input,
  model,
  output,
  untracked,
} from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { AudienceUserFilterService } from '#data/audiences/audience-user-filter.service';
import { searchDay, type UserSearchParams } from '#protocol/audiences/user-search';
import { DayField } from '../day-field/day-field';
import { FormRow } from '../form-row/form-row';
import { LoadFailed } from '../load-failed/load-failed';
import { Waiting } from '../load-failed/waiting';
import { MasterPicker } from '../master-picker/master-picker';
import { openMasters } from '../master-picker/masters-page';
import { ticksIn } from '../master-picker/narrow-masters';

/**
 * Where the form starts. The casts widen the literals, so that the model's type also admits
 * 'UserCode' and the other flags.
 */
export const noCriteria = {
  searchBy: 'UserName' as 'UserName' | 'UserCode',
  searchParam: '',
  statusFlag: '' as UserSearchParams['Flag'],
  fromDate: '',
  toDate: '',
};

/** The criteria of a search for users. Emits each change, unless a range of days runs backwards. */
@Component({
  selector: 'app-globalfilter',
  templateUrl: './audience-user-filter.component.html',
  styles: `
    @layer page {
      .fields:not(:empty) {
        margin-bottom: var(--s3);
      }
    }
  `,
  imports: [DayField, FormField, FormRow, LoadFailed, MasterPicker, TranslatePipe, Waiting],
})
export class AudienceUserFilterComponent extends BaseComponent {
  private readonly filterService = inject(AudienceUserFilterService);

  readonly isMasterVisible = input(false, { transform: booleanAttribute });
  readonly isDOJVisible = input(false, { transform: booleanAttribute });
  readonly isUserCrVisible = input(false, { transform: booleanAttribute });
  // A page may keep these three for the way back.
  readonly typed = model(noCriteria);
  readonly ticked = model<ReadonlySet<string>>(new Set());
  readonly open = model<ReadonlySet<string>>(new Set());
  readonly selectSearchParams = output<UserSearchParams>();

  private readonly page = openMasters();
  protected readonly masters = load(
    ['Audience Management', 'AudeinceManagement', 'bindMasterData'],
    () => {
      const { domainID, id } = this.page.visitor;
      return this.filterService.getMasterData(domainID, id);
    },
    [],
    { retries: 2 },
  );
  /**
   * Each day requires the other: with both empty the range is left out, and with one alone the
   * form is invalid.
   */
  protected readonly form = form(this.typed, (field) => {
    required(field.fromDate, {
      when: ({ valueOf }) => valueOf(field.toDate) !== '',
      message: 'JOINED_FROM_MISSING',
    });
    required(field.toDate, {
      when: ({ valueOf }) => valueOf(field.fromDate) !== '',
      message: 'JOINED_TO_MISSING',
    });
  });
  /**
   * Days are compared as text, which works because the year comes first: "2021-03-01" sorts before
   * "2021-03-10". The same day twice is a valid range, and a missing day is left to the `required`
   * rules.
   */
  private readonly isBackwards = computed(() => {
    const { fromDate, toDate } = this.form().value();
    return fromDate !== '' && toDate !== '' && toDate < fromDate;
  });
  /** Whether ticks that were kept still wait for their masters. */
  private readonly isEarly = computed(() => this.masters.isLoading() && this.ticked().size > 0);
  /** Whether somebody can be looked for by the criteria. */
  readonly isValid = computed(() => this.form().valid() && !this.isBackwards() && !this.isEarly());

  /**
   * `ids` follows the order of the masters, not of the clicks, and is joined by commas, as in
   * "101,102,701". Until the masters are loaded, kept ticks add nothing to it, which is why
   * `isEarly` holds the search back.
   */
  readonly criteria = computed((): UserSearchParams => {
    const { searchBy, searchParam, statusFlag, fromDate, toDate } = this.form().value();
    const ids = this.masters.value().flatMap((master) => ticksIn(master, this.ticked()));
    return {
      SearchBy: searchBy,
      SearchParam: searchParam,
      MasterData: ids.join(),
      FromDate: searchDay(fromDate),
      ToDate: searchDay(toDate),
      Flag: statusFlag,
    };
  });
  /**
   * What was told last, as text. It is taken before the parent's bindings arrive, so it stands for
   * empty criteria: a fresh filter emits nothing, while criteria that a page has kept differ from
   * it and are emitted.
   */
  private told = JSON.stringify(this.criteria());
  private toldBackwards = false;

  constructor() {
    super();
    // Both reads only register what to follow. `isValid` is needed too, since it can turn true
    // while the criteria stay the same, as when loading ends. The rest is untracked, so signals
    // touched on the way don't run it again.
    effect(() => {
      this.criteria();
      this.isValid();
      untracked(() => this.processSearchParams());
    });
  }

  private processSearchParams(): void {
    const criteria = this.criteria();
    const text = JSON.stringify(criteria);
    const wasBackwards = this.toldBackwards;
    this.toldBackwards = this.isBackwards();
    // Stands before the comparison below, because putting a day right may lead back to the
    // criteria told last. Returning there would otherwise leave the alert standing.
    if (wasBackwards && !this.toldBackwards) this._base._alertService.clear();
    if (text === this.told) return;
    const { fromDate, toDate } = this.form;
    // With one day given, the empty one counts as touched, so that its error can show although
    // nobody has been in that field.
    if (fromDate().value() || toDate().value()) {
      for (const day of [fromDate(), toDate()]) if (!day.value()) day.markAsTouched();
    }
    if (this.isBackwards()) this._base._alertService.error('DOJFRMCANTGREATTO');
    // Leaves `told` alone, so the next valid criteria are compared with what the parent really
    // knows.
    if (!this.isValid()) return;
    this.told = text;
    this._base._alertService.clear();
    this.selectSearchParams.emit(criteria);
  }
}
