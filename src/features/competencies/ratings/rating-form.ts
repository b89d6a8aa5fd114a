/*
 * Loads one person's competencies, lets levels be chosen and submits them. Whether `member` is set
 * decides nearly everything: whose code is used, which proficiency field is written and which
 * submit flag closes the form. Choices go into both `chosen` and the shared drafts, so a form that
 * is opened anew can restore them. Submitting saves the levels first and then marks the rating as
 * submitted; after that the loaded record is updated in place, which makes isSubmitted true and
 * ends the editing.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { of } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { load } from '#core/load';
import { ModalService } from '#core/modal.service';
import type { PageVisit } from '#core/open-page';
import { whenDone } from '#core/when-done';
import type { TeamMemberRow, UserCompetencyRecord } from '#protocol/competencies/ratings';
import { isOn } from '#protocol/is-on';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { EmptyState } from '#ui/empty-state/empty-state';
import { Lock } from '#ui/form-row/lock';
import { Waiting } from '#ui/load-failed/waiting';
import { Tally } from '#ui/progress/progress';
import { type RatingField, ratingRow, storedLevels } from './rating-rows';
import { type RatingOfUser, UserCompetencyService } from './user-competency.service';

/** Chosen levels by competency, for each rated person by his code. */
export type Drafts = Map<string, ReadonlyMap<string, string>>;

/** The form that rates a person's competencies. Each person has a form of his own. */
@Component({
  selector: 'app-rating-form',
  templateUrl: './rating-form.html',
  styleUrl: './rating-form.css',
  imports: [EmptyState, Lock, NzButtonModule, Tally, TranslatePipe, Waiting],
})
export class RatingForm {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly modalService = inject(ModalService);
  private readonly service = inject(UserCompetencyService);
  private readonly session = inject(AppSessionObject);

  readonly page = input.required<PageVisit>();
  /** The team member whom a manager rates; undefined if the user rates himself. */
  readonly member = input<TeamMemberRow>();
  /** Whether the rating can only be read. */
  readonly isViewMode = input(false);
  /** Chosen levels, which are kept when the form closes, until they are submitted. */
  readonly drafts = input.required<Drafts>();
  readonly left = output();

  protected readonly userCompetencyData = load<UserCompetencyRecord>(
    ['lnacp', 'lnacp', 'getUser_Competencies'],
    // Some sign-ins don't send the code, and the service refuses an empty one.
    () => (this.userCode() ? this.service.getUser_Competencies(this.who()) : of({})),
    {},
  );
  private readonly competencies = computed(
    () => this.userCompetencyData.value().Competencies ?? [],
  );
  private readonly field = computed<RatingField>(() =>
    this.member() ? 'Manager_Proficiency_Code' : 'Self_Proficiency_Code',
  );
  /** The chosen levels by competency. */
  protected readonly chosen = linkedSignal((): ReadonlyMap<string, string> => {
    const draft = this.drafts().get(this.userCode()) ?? [];
    // Later entries win in a Map, so a draft overrides the stored level: stored P-1 and draft P-3
    // give P-3. The drafts are a plain Map, so changing them doesn't recompute this; a new record,
    // person or field does.
    return new Map([...storedLevels(this.competencies(), this.field()), ...draft]);
  });
  protected readonly ProficiencySelectedArray = computed(() => [...this.chosen().keys()]);
  protected readonly rows = computed(() => this.competencies().map(ratingRow));
  /** How many competencies have levels to choose from. */
  protected readonly count = computed(
    () => this.rows().filter(({ levels }) => levels.length).length,
  );

  protected readonly isSubmitted = computed(() => this.isClosed(this.userCompetencyData.value()));
  protected readonly isOpen = computed(() => !this.isViewMode() && !this.isSubmitted());
  /** The columns with the levels that the user and his manager have chosen. */
  protected readonly told = computed(() => {
    const own = { field: 'Self_Proficiency_Code', title: 'RATING_OWN' } as const;
    const managers = { field: 'Manager_Proficiency_Code', title: 'RATING_MANAGERS' } as const;
    // A manager sees both columns in any case, as the member object is truthy. A user sees his
    // manager's levels only once the manager has submitted them.
    const isJudged = this.member() ?? isOn(this.userCompetencyData.value().Is_Manager_Submit);
    const all = isJudged ? [own, managers] : [own];
    // While the form is open, the column being edited is left out. A manager who is rating thus
    // sees only the member's own levels, and both columns after submitting.
    return this.isOpen() ? all.filter(({ field }) => field !== this.field()) : all;
  });

  protected insertProCode(competency: string, level: string): void {
    // A signal notifies only when its value is another object, so the map is copied rather than
    // changed.
    this.chosen.update((chosen) => new Map(chosen).set(competency, level));
    // The draft is the whole map, with the stored levels in it, and not just this one change.
    this.drafts().set(this.userCode(), this.chosen());
  }

  protected async AddUser_Competencies(): Promise<void> {
    const isAgreed = await this.dialogs.confirm('RATING_SUBMIT_QUESTION', {
      about: 'RATING_SUBMIT_ABOUT',
      button: 'RATING_SUBMIT',
    });
    if (!isAgreed) return;
    // `rated` keeps every competency, because it later replaces the loaded list. Only those with a
    // chosen level are sent: with 13 competencies, one of them without levels, 12 go out.
    const rated = this.competencies().map((competency) => {
      const level = this.chosen().get(competency.Competency_Code);
      return level ? { ...competency, [this.field()]: level } : competency;
    });
    const userCompetency = rated.filter(({ Competency_Code }) =>
      this.chosen().has(Competency_Code),
    );
    const rating = {
      ...this.who(),
      Manager_Competency_Master_Mapping_Code: this.member() ? this.ownCode() : null,
    };
    await this.page().run('AddUser_Competencies', async () => {
      const saved = { ...rating, Stage_Code: '', userCompetency };
      // The levels must be saved before the rating is submitted. If either call fails, the rating
      // may still have been submitted, so showClosed looks before the error is passed on. The
      // draft is deleted only after success or by showClosed, so after any other failure the
      // choices remain for another try.
      try {
        await whenDone(this.service.AddUser_Competencies(saved));
        await this.UserCompetenciesSubmit(rating);
      } catch (error) {
        if (await this.showClosed()) return;
        throw error;
      }
      this.drafts().delete(this.userCode());
      const flag = this.member() ? 'Is_Manager_Submit' : 'Is_User_Submit';
      const record = this.userCompetencyData.value();
      // Spares a second load: `rated` already holds the new levels, and the flag closes the form.
      this.userCompetencyData.set({ ...record, Competencies: rated, [flag]: true });
    });
  }

  /**
   * Shows the submitted rating, if it was submitted after all, here without an answer or elsewhere.
   * It can't be changed then.
   */
  private async showClosed(): Promise<boolean> {
    // If this query fails as well, nothing is known about the rating, so the result is false and
    // the caller throws its first error.
    const record = await ask(this.service.getUser_Competencies(this.who())).catch(() => null);
    if (!record || !this.isClosed(record)) return false;
    const stored = storedLevels(record.Competencies ?? [], this.field());
    // Only the levels chosen here are compared. If A was chosen as P-3 and is stored as P-3, the
    // user is told of success; if it is stored as P-1, someone submitted other levels, and the
    // message says that the rating is closed.
    const isSame = [...this.chosen()].every(([code, level]) => stored.get(code) === level);
    this.drafts().delete(this.userCode());
    this.userCompetencyData.set(record);
    if (isSame) void this.modalService.success('RATING_SUBMITTED');
    else void this.modalService.error('RATING_CLOSED');
    return true;
  }

  private isClosed({ Is_Manager_Submit, Is_User_Submit }: UserCompetencyRecord): boolean {
    // The two flags are independent, so a manager can still rate a member whose own rating is
    // closed.
    return isOn(this.member() ? Is_Manager_Submit : Is_User_Submit);
  }

  private async UserCompetenciesSubmit(rating: RatingOfUser): Promise<void> {
    const request = this.service.UserCompetenciesSubmit({ ...rating, Is_Submit: true });
    // A failure isn't caught here, so it reaches the catch in AddUser_Competencies. An empty reply
    // text falls back to the general message.
    const text = replyText(await whenDone(request));
    void this.modalService.success(text || 'RATING_SUBMITTED');
  }

  private who() {
    return {
      Ref_Domain_ID: Number(this.session.text(enAppSession.domainID)),
      user_Competency_Master_Mapping_Code: this.userCode(),
    };
  }

  private userCode(): string {
    // With ?? an empty member code stays empty instead of turning into the user's own code. The
    // load then gives an empty record without asking the service.
    return this.member()?.UCCM_Code ?? this.ownCode();
  }

  private ownCode(): string {
    return this.session.text(enAppSession.UCMMCode);
  }
}
