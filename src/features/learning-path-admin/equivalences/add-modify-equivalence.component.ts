/*
 * Edits which modules count for which others, and saves the result as flat pairs. On creation the
 * component takes over the rows that the list left in the common service and derives the starting
 * ticks from them. The pairs signal combines both pickers with those rows; a submit sends its
 * value, for an update after a merge with what the server holds by then. That merge needs the
 * pairs of the last successful save as its starting point, so each such save replaces them.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { form } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
import { isRefused } from '#protocol/says-no';
import { EditForm } from '#ui/edit-form/edit-form';
import { EquivalenceApproachComponent } from '#ui/equivalence-approach/equivalence-approach.component';
import { ModulePicker } from '#ui/module-picker/module-picker';
import { readPicked } from '#ui/module-picker/picked-modules';
import {
  equivalencePairs,
  handedOver,
  moduleOf,
  pairsOverLatest,
  storedPairs,
  withCodes,
} from './equivalence-pairs';
import { EquivalenceService } from './equivalence.service';

/** The form that sets the equivalents of several modules at once. */
@Component({
  selector: 'app-admin-equivalencemodule',
  templateUrl: './add-modify-equivalence.component.html',
  styles: `
    @layer page {
      section {
        padding-block: var(--s3);
        border-top: 1px solid var(--line);
      }
      h2 {
        margin-bottom: var(--s2);
        font: var(--type-heading);
      }
      [also] {
        order: 1; /* behind the buttons */
      }
    }
  `,
  imports: [EditForm, EquivalenceApproachComponent, ModulePicker, TranslatePipe],
})
export class AddModifyEquivalenceComponent extends BaseComponent {
  private readonly service = inject(EquivalenceService);
  private readonly modules = viewChild.required<ModulePicker>('modules');
  protected readonly approach = viewChild.required(EquivalenceApproachComponent);

  protected readonly page = openPage('addequivalence', {
    component: 'addmodifyequivalence.component',
  });
  /** The equivalences that were chosen in the list; none if the user comes by the menu. */
  protected readonly _iEquivalenceModel = this.takeOver();
  /**
   * Fixed when the page opens: saving new pairs doesn't turn the page into an update, so a second
   * save also sends what was entered without a merge.
   */
  protected readonly isUpdate = this._iEquivalenceModel.equivalence.length > 0;
  protected readonly picked = signal(
    readPicked(this._iEquivalenceModel.equivalence, 'moduleCode', 'moduleID'),
  );
  protected readonly isReady = computed(
    () => this.modules().isReady() && this.approach().isReady(),
  );
  protected readonly equivalents = computed(() => this.approach().state());
  /**
   * The rows taken over go in beside the two pickers, because stored documents are in neither
   * picker and a save would otherwise drop them.
   */
  protected readonly pairs = computed(() =>
    equivalencePairs(
      this.page.visitor.domainID,
      this.modules().modules(),
      this.approach().getModuleFilter(),
      this._iEquivalenceModel.equivalence,
    ),
  );
  /** The pairs that the form began with, or has saved since. */
  private opened = storedPairs(this.page.visitor.domainID, this._iEquivalenceModel.equivalence);
  /** Whether a save was refused, so that the form marks missing values. */
  protected readonly isRefused = signal(false);
  /**
   * The model is empty since the values live in the pickers; the form only supplies the
   * submission.
   */
  protected readonly form = form(signal({}), {
    submission: { action: () => this.submitEquivalence() },
  });

  private takeOver(): { readonly equivalence: readonly EquivalenceRow[] } {
    const { iequivalence } = this._base._commonService;
    const equivalence = withCodes(iequivalence.equivalence as readonly EquivalenceRow[]);
    // Emptied once read, so that a later visit by the menu begins without the rows of an earlier
    // one.
    this._base._commonService.iequivalence = { equivalence: [] };
    return { equivalence };
  }

  protected leave(): void {
    void this._base._navigation.leaveFor(['equivalencelist']);
  }

  private async submitEquivalence(): Promise<void> {
    const entered = this.pairs();
    const alerts = this._base._alertService;
    // Set on each submit, so that a later one with pairs takes the marks away again.
    this.isRefused.set(!entered.length);
    if (!entered.length) alerts.error('EQUIVALENCESELECT', true);
    else {
      const save = async () => {
        const equivalence = this.isUpdate ? await this.overLatest(entered) : entered;
        const reply = await firstValueFrom(this.service.equivalence({ equivalence }));
        // A reply may come without an error and still be a refusal. The starting point for the
        // next merge then stays as it was.
        if (isRefused(reply)) {
          alerts.error('SOMETHING_WENT_WRONG', true);
          return;
        }
        // Keeps the entered pairs, not the merged ones. Colleagues' additions don't show in this
        // form; if they were kept here, the next save would take them for pairs that the user has
        // removed.
        this.opened = entered;
        alerts.success(this.isUpdate ? 'EQUIVALANCEUPDATESUCCESS' : 'EQUIVALANCESUCCESS', true);
      };
      await this.page.run('submitEquivalence()', save, { adding: !this.isUpdate && this });
    }
    window.scrollTo({ top: 0 });
  }

  private async overLatest(entered: readonly EquivalenceRow[]): Promise<readonly EquivalenceRow[]> {
    const { domainID } = this.page.visitor;
    const [own = {}] = this._iEquivalenceModel.equivalence;
    const rows = await ask(this.service.equivalenceList({ equivalence: { domainId: domainID } }));
    // Code and id are compared together, since a course and an assessment may both have the id
    // 101.
    const row = rows?.find((one) => moduleOf(one) === moduleOf(own));
    // Without a stored row there is nothing to merge with, so what was entered goes out whole.
    if (!row) return entered;
    const latest = storedPairs(domainID, withCodes(handedOver(domainID, row)));
    const pairs = pairsOverLatest(entered, this.opened, latest);
    return pairs.length ? pairs : entered; // nothing would change nothing
  }
}
