/*
 * Edits whom an audience includes and leaves out, shows the people who would result, and saves the
 * definition. The form counts as ready only when the masters, the authorities and the stored
 * definition have loaded. Trying and saving both begin with check, which validates the form and
 * counts ticked values that no master offers; written then turns both sides into a request. A save
 * first stores a changed name through the function in saveOpen, then reads the stored definition
 * again and merges it with the entered one, using the opened one as their common starting point.
 */
import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { form, submit } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, firstValueFrom, map, type Observable, of } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Entered, untaken } from '#core/leaving';
import { load } from '#core/load';
import { repeatable } from '#core/refusal';
import { AudienceManagementService } from '#data/audiences/audience-management.service';
import type { DefinitionRequest } from '#protocol/audiences/audiences';
import {
  audienceFilterString,
  audienceMastersString,
  type AudienceSide,
  emptySide,
  readSide,
} from '#protocol/audiences/definition';
import { AudienceMembers } from '#ui/audience-members/audience-members';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { showFirstFault } from '#ui/form-row/first-fault';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { AudienceChoices } from './audience-choices';
import { AudienceSideFields } from './audience-side-fields';

/** One side as a save sends it. Lists that two people have typed into keep what both have added. */
function sideOverLatest(
  entered: AudienceSide,
  opened: AudienceSide,
  latest: AudienceSide,
): AudienceSide {
  // Merging entry by entry is needed only where both texts have moved away from the opened one. If
  // just one of them has changed, the merge of whole fields below settles it.
  const shared = (['names', 'emails', 'typedCodes'] as const).filter(
    (name) => entered[name] !== opened[name] && latest[name] !== opened[name],
  );
  // Returning an empty array for a blank entry makes flatMap drop it: "Ann, ,Bob" gives Ann and
  // Bob. The set also removes duplicates.
  const listsOf = (side: AudienceSide) =>
    Object.fromEntries(
      shared.map((name) => [
        name,
        new Set(side[name].split(',').flatMap((text) => text.trim() || [])),
      ]),
    );
  // If Anna,Ben was opened, Ben,Dora entered and Anna,Ben,Carl stored meanwhile, the result is
  // Ben, Carl and Dora: Anna was taken out here, and Carl was added elsewhere.
  const lists = overLatest(listsOf(entered), listsOf(opened), listsOf(latest));
  const texts = Object.entries(lists).map(([name, all]) => [name, [...all].join()] as const);
  // The merged lists must be spread last, to replace what the merge of whole fields chose for the
  // same names.
  return { ...overLatest(entered, opened, latest), ...Object.fromEntries(texts) };
}

/**
 * Serves as the value before loading, as the definition of a new audience and as what a reset puts
 * into the form.
 */
const nobody = { included: emptySide, excluded: emptySide };

/** The form that says whom an audience includes, and whom it leaves out. */
@Component({
  selector: 'app-audience-definition',
  templateUrl: './audience-definition.html',
  styles: `
    @layer page {
      :host {
        display: block;
        margin-block-start: var(--s4);
      }
      fieldset:disabled app-audience-side-fields {
        opacity: 0.5;
      }
    }
  `,
  imports: [AudienceMembers, AudienceSideFields, LoadFailed, TranslatePipe, Waiting],
})
export class AudienceDefinition {
  private readonly audienceService = inject(AudienceManagementService);
  private readonly alertService = inject(AlertService);
  private readonly choices = inject(AudienceChoices);
  private readonly dialogs = inject(ConfirmDialogService);
  protected readonly list = inject(FormHost);

  /** The audience's code; "" until its name is saved. */
  readonly code = input.required<string>();
  /** Whether the audience has no stored definition yet. */
  readonly isNew = input(false);
  /**
   * Saves a changed name, which would be lost with the form. Resolves with whether that succeeded.
   */
  readonly saveOpen = input.required<() => Promise<boolean>>();

  protected readonly page = computed(() => this.list.page());
  protected readonly masters = this.choices.masters;
  protected readonly authorities = this.choices.authorities;
  /**
   * A new audience has nothing to fetch, so it gets the empty definition without a request.
   */
  protected readonly stored = load(
    'unlogged',
    () => (this.isNew() ? of(nobody) : this.loadStored()),
    nobody,
  );
  protected readonly parts = [this.masters, this.authorities, this.stored];
  protected readonly hasFailed = computed(() => this.parts.some((part) => part.error()));
  /** Whether everything has loaded. An incomplete form would remove people from the audience. */
  protected readonly isReady = computed(() => this.parts.every((part) => part.isReady()));

  /**
   * Edits go into the linked signal and leave stored untouched, because a save needs the opened
   * definition to tell what was changed here. A new stored value starts the form afresh.
   */
  protected readonly form = form(linkedSignal(() => this.stored.value()));
  /**
   * The function gives a falsy result unless the user may edit, everything has loaded and the
   * audience has a code, so a half-loaded form offers nothing to compare.
   */
  protected readonly entered = new Entered(
    () =>
      this.page().can('edit') &&
      this.isReady() &&
      this.code() && [this.form().value(), untaken(this.form)],
  );
  protected readonly tried = signal<Observable<readonly object[]> | undefined>(undefined);

  /** Shows the people who would belong to the audience. */
  protected async getAudienceListView(): Promise<void> {
    // Only undefined stops a trial. A count of 0 is a valid answer, and values that would be lost
    // don't matter until a save.
    if ((await this.check()) === undefined) return;
    this.alertService.clear();
    const body = { ...this.written('tried'), flag: 'ALL' };
    this.tried.set(this.audienceService.getTargetAudienceList(body));
  }

  protected async addAudienceFilter(): Promise<void> {
    const count = await this.check();
    if (count === undefined) return;
    // The question appears only if at least one value would be lost.
    const isMeant =
      count === 0 ||
      (await this.dialogs.confirm('AUDIENCE_LOSES_VALUES', { params: { count }, button: 'SAVE' }));
    // The name goes first, and a refusal ends the save before the definition is sent. The first
    // call reads the input signal, the second runs the function it holds.
    if (!isMeant || !(await this.saveOpen()())) return;
    // Read once, so that the merge, the choice of request and the message agree even if the input
    // changes meanwhile.
    const isNew = this.isNew();
    // Nothing in here runs before somebody subscribes, and another subscription runs it all again,
    // with a newly read definition to merge into.
    const request = defer(async () => {
      const [entered, opened] = [this.form().value(), this.stored.value()];
      // A new audience, or an empty answer, falls back to the opened definition. No list then
      // counts as changed by others.
      const latest = (isNew ? undefined : await ask(this.loadStored())) ?? opened;
      const sides = {
        included: sideOverLatest(entered.included, opened.included, latest.included),
        excluded: sideOverLatest(entered.excluded, opened.excluded, latest.excluded),
      };
      // Called for its effect, not its count: it may replace the masters, from which written
      // builds its strings on the next line.
      await this.lostValues(sides); // what colleagues have ticked may be new
      const body = this.written('saved', sides);
      return firstValueFrom(
        isNew
          ? this.audienceService.addAudienceFlilter(body)
          : this.audienceService.updateAudienceFlilter(body),
      );
    });
    const text = isNew ? 'TARGETAUDIENCEADDED' : 'TARGETAUDIENCEUPDATED';
    await this.list.save('addAudienceFlilter', request, { '*': { type: 'success', text } });
  }

  /**
   * Empties the form but sends nothing. The opened definition stays in stored, so a later save
   * still recognises the emptied fields as changes.
   */
  protected async resetfilter(): Promise<void> {
    const isSure =
      !this.entered.isUnsaved() ||
      (await this.dialogs.confirm('EMPTY_FORM_SURE', { button: 'AUDIENCE_RESET' }));
    if (!isSure) return;
    this.alertService.clear();
    this.choices.reload();
    this.form().value.set(nobody);
  }

  constructor() {
    // The choices are provided by the list's component and outlive this form, so a reload begun
    // here can still finish.
    inject(DestroyRef).onDestroy(() => this.choices.reload()); // for the next audience
  }

  /** Resolves with how many chosen values would be lost; undefined if the form can't be sent. */
  private async check(): Promise<number | undefined> {
    const definition = this.form;
    // The action does nothing, since submit is wanted for touching the fields and telling whether
    // they are valid. The real request is sent later by the callers.
    const isRight = await submit(definition, { action: () => Promise.resolve() });
    if (isRight) {
      return this.page().run('bindMasterData', () => this.lostValues(definition().value()));
    }
    showFirstFault(definition);
    return undefined;
  }

  /**
   * How many chosen values a save would lose, since no user master has them. The masters are loaded
   * anew before one counts, for somebody may just have added it.
   */
  private async lostValues({ included, excluded }: typeof nobody): Promise<number> {
    // A value ticked on both sides is counted twice.
    const ticked = [...included.ticked, ...excluded.ticked];
    const count = () => {
      const masters = this.masters.value();
      // Ticked ids are strings, so the numbers from the masters must become strings before they
      // can match.
      const offered = new Set(
        masters.flatMap((one) => one.FilterCol.map(({ MasterDataID }) => String(MasterDataID))),
      );
      return ticked.filter((id) => !offered.has(id)).length;
    };
    // If the loaded masters know every ticked value, no request is made.
    if (!count()) return 0;
    const { domainID, id } = this.page().visitor;
    const request = ask(this.audienceService.getMasterData(domainID, id));
    // Setting the shared masters lets the fields and written see the new values too. An empty
    // answer becomes an empty list, and all ticked values then count as lost.
    this.masters.set((await repeatable(request)) ?? []);
    return count();
  }

  /**
   * The sides default to what the form holds, which suits a trial; a save passes the merged sides
   * instead.
   */
  private written(
    as: 'saved' | 'tried',
    { included, excluded } = this.form().value(),
  ): DefinitionRequest {
    const masters = ({ ticked }: AudienceSide) =>
      audienceMastersString(this.masters.value(), ticked, as);
    return {
      Ref_Domain_ID: this.page().visitor.domainID,
      AudienceMaster_Code: this.code(),
      StrFilters: audienceFilterString(included),
      StrMasters: masters(included),
      StrFiltersExc: audienceFilterString(excluded),
      StrMastersExc: masters(excluded),
      CreatedBy: this.page().visitor.userCode,
    };
  }

  /**
   * The tables alternate between the sides: Table and Table2 describe the people included, Table1
   * and Table3 those left out.
   */
  private loadStored() {
    return this.audienceService
      .getAudienceFilterList(this.page().visitor.domainID, this.code())
      .pipe(
        map((stored) => ({
          included: readSide(stored?.Table, stored?.Table2),
          excluded: readSide(stored?.Table1, stored?.Table3),
        })),
      );
  }
}
