/*
 * Shows the badge of one rule, lets the user replace or remove it, and ties the rule's conditions
 * to the badge's stages. The assigned badge drives the rest: only if it has stages are these and
 * the conditions loaded, and a change of badge empties the chosen stage. Before it replaces or
 * removes a badge or assigns a stage, it loads the latest state, so that questions name what is
 * really lost and no request rests on an outdated badge. Requests go through the page's `run`, and
 * dangerous steps through the confirm dialog.
 */
import { Component, computed, inject, Injector, input, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Entered } from '#core/leaving';
import { load } from '#core/load';
import { NotThere } from '#core/refusal';
import { renewShown, whenBack } from '#core/when-back';
import { whenDone } from '#core/when-done';
import {
  hasStages,
  type RuleBadgeRow,
  type StagedConditionRow,
} from '#protocol/community/badge-rules';
import { listOf } from '#protocol/list-of';
import { replyText } from '#protocol/reply-text';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { type GridColumn, lastingRows } from '#ui/admin-grid/grid-rows';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormHost } from '#ui/edit-form/form-host';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { reloadRows } from '#ui/lists/latest-row';
import { BadgeRuleDataService } from './badge-rule-data.service';
import { injectConditionTexts } from './condition-columns';
import { clicked, done, refused } from './rule-news';

const place = (operation: string) => ['BadgeManagement', 'RuleConfiguration', operation] as const;

const removal = 'Do you wish to remove the assigned Badge?';

/** The badge that a rule awards, and the conditions for each of its stages. */
@Component({
  selector: 'app-rule-badge',
  templateUrl: './rule-badge.html',
  imports: [AdminGrid, ChoiceField, FormRow, LoadFailed, TranslatePipe],
})
export class RuleBadge {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly injector = inject(Injector);
  private readonly list = inject(FormHost);
  private readonly service = inject(BadgeRuleDataService);

  readonly code = input.required<string>();

  protected readonly page = computed(() => this.list.page());
  private readonly domainID = computed(() => this.page().visitor.domainID);
  private readonly key = computed(() => ({
    Ref_Domain_ID: this.domainID(),
    Rule_Code: this.code(),
  }));

  protected readonly assigned = load(
    place('GetBadgeDetails'),
    () => this.service.GetBadgeDetails(this.code(), this.domainID()),
    [],
  );
  /** It lasts when it can't be loaded anew, or a stage that somebody has chosen would be lost. */
  private readonly lasting = lastingRows(this.assigned);
  protected readonly badge = computed((): RuleBadgeRow | undefined => this.lasting.value()[0]);
  protected readonly badges = load(
    place('BadgeList'),
    () =>
      this.service
        .BadgeList(this.domainID())
        .pipe(
          map((rows) => listOf(rows).map((row) => ({ id: row.Badge_Code, text: row.BadgeName }))),
        ),
    [],
  );
  protected readonly chosenBadge = signal('');
  private readonly isBadgeAsked = signal(false);
  /** The fault of a missing badge, which shows until one is chosen. */
  protected readonly badgeFault = computed(() =>
    this.isBadgeAsked() && !this.chosenBadge() ? '*Please select Badges' : '',
  );

  protected readonly hasStages = computed(() => hasStages(this.badge()));
  /**
   * The code of the assigned badge, or an empty text if there is none or it has no stages. Stages,
   * conditions and the chosen stage hang on this value, so loading the same badge again leaves
   * them alone.
   */
  private readonly stagedBadge = computed(() =>
    this.hasStages() ? (this.badge()?.Badge_Code ?? '') : '',
  );
  protected readonly stages = load(
    place('GetBadgeStageList'),
    () => {
      const badge = this.stagedBadge();
      // Without a badge that has stages there is nothing to ask the server, so no request is made.
      return badge
        ? this.service.BadgeStageList(this.domainID(), badge).pipe(
            map((rows) =>
              listOf(rows).map((row) => ({
                id: row.BadgeStageDetails_Code,
                text: row.BadgeStage,
              })),
            ),
          )
        : undefined;
    },
    [],
  );
  protected readonly conditions = lastingRows(
    load(
      place('LoadGridForProg'),
      () =>
        this.stagedBadge()
          ? this.service.RuleCondListForProg(this.domainID(), this.code())
          : undefined,
      [],
    ),
  );
  /**
   * The stages that conditions hold, each once: Bronze, none, Gold, Bronze gives Bronze and Gold.
   * The check for `hasStages` keeps rows left from an earlier badge from being counted for one
   * without stages.
   */
  private readonly usedStages = computed(() => {
    const rows = this.hasStages() ? this.conditions.value() : [];
    return [...new Set(rows.flatMap(({ BadgeStage }) => BadgeStage || []))];
  });
  /**
   * Empties itself when another staged badge takes over, as a stage code belongs to one badge. It
   * outlasts a reload that brings the same badge.
   */
  protected readonly chosenStage = linkedSignal({
    source: this.stagedBadge,
    computation: () => '',
  });
  /**
   * May hold codes of conditions that are gone by now; `tickedCodes` leaves those out, so read
   * that one before sending.
   */
  protected readonly ticked = signal<ReadonlySet<string>>(new Set());
  private readonly isStageAsked = signal(false);
  private readonly entered = new Entered(() => [
    this.chosenBadge(),
    this.chosenStage(),
    this.ticked(),
  ]);
  /** The ticked conditions, in the order of the list. */
  private readonly tickedCodes = computed(() =>
    this.conditions
      .value()
      .map((row) => row.RuleCondition_Code)
      .filter((code) => this.ticked().has(code)),
  );
  /**
   * Stays empty until the user has tried to assign, so an untouched form shows no fault.
   * `AssignBS` therefore has to set `isStageAsked` before it reads this.
   */
  protected readonly stageFault = computed(() => {
    if (!this.isStageAsked()) return '';
    if (!this.tickedCodes().length) return '*Please select at least one Rule Condition';
    return this.chosenStage() ? '' : 'BADGE_NO_STAGE';
  });
  private readonly texts = injectConditionTexts(() => this.conditions.value(), this.domainID);
  protected readonly columns: readonly GridColumn<StagedConditionRow>[] = [
    ...this.texts.columns,
    { field: 'BadgeStage', title: 'BADGE_STAGE' },
  ];
  protected readonly commands: readonly RowCommand<StagedConditionRow>[] = [
    {
      title: 'REMOVE_STAGE',
      icon: 'close',
      // Only a condition that has a stage can lose one.
      isFor: ({ BadgeStage }) => Boolean(BadgeStage),
      act: (row) => this.delBadgeStage(row),
    },
  ];

  constructor() {
    // A colleague may have assigned a badge with stages, which another one would take unasked.
    whenBack(() => renewShown(this.assigned, this.conditions));
  }

  /** Loads the stages' conditions again, since the rule's have changed. */
  reloadStages(): void {
    if (this.hasStages()) this.conditions.reload();
  }

  /** Shows the badge and the conditions' stages as colleagues have left them. */
  private async takeLatest(): Promise<true> {
    // The badge is set before `hasStages` is read, since that decides whether the conditions are
    // loaded at all. If a load fails, the error leaves this method and the caller goes no further.
    // The result is true so that callers can tell a finished load from a run that gave nothing.
    const latest = await ask(this.service.GetBadgeDetails(this.code(), this.domainID()));
    this.assigned.set([...listOf(latest)]);
    if (this.hasStages()) await reloadRows(this.conditions, this.injector);
    return true;
  }

  /**
   * Checks the choice, asks if something would be lost, then sends. With no badge chosen it tells
   * the fault and ends at the lookup, which finds nothing.
   */
  protected async AssignB(): Promise<void> {
    const page = this.page();
    page.log(clicked('ASSIGNBADGE', 'ASSIGNBADGECLICKED'));
    this.isBadgeAsked.set(true);
    const fault = this.badgeFault();
    if (fault) page.tell('', refused(fault));
    const chosen = this.badges.value().find(({ id }) => id === this.chosenBadge());
    if (!chosen || !(await this.mayReplace(chosen.id))) return;
    const assign = async () => {
      const body = { ...this.key(), Badge_Code: chosen.id };
      const BadgeType = replyText(await whenDone(this.service.AssignBadge(body)));
      // Shows the new badge at once from what is known already, without waiting for another load.
      this.assigned.set([{ Badge_Code: chosen.id, BadgeName: chosen.text, BadgeType }]);
      if (!BadgeType) this.assigned.reload(); // the server must say whether the badge has stages
      this.chosenBadge.set('');
      // Reset together with the choice; otherwise the emptied field would show its fault right
      // after a success.
      this.isBadgeAsked.set(false);
      page.tell('', done('Badge assigned successfully!!!'));
    };
    await page.run('AssignB', assign);
  }

  /** The badge with the stages that its conditions have: these go with it. */
  private lossOf({ BadgeName }: RuleBadgeRow): string {
    return [`“${BadgeName}”`, ...this.usedStages()].join(', ');
  }

  /**
   * Asks before another badge takes the stages from the conditions, or the place of one that a
   * colleague has just assigned.
   */
  private async mayReplace(code: string): Promise<boolean> {
    // Must be read before the latest state is loaded, which overwrites it. The comparison below
    // tells from it whether a colleague has changed the badge.
    const seen = this.badge()?.Badge_Code;
    if (!(await this.page().run('AssignB', () => this.takeLatest()))) return false;
    const badge = this.badge();
    // Nothing is lost if the rule has no badge or already has the chosen one.
    if (!badge || badge.Badge_Code === code) return true;
    // The badge that the user saw goes unasked if no condition has a stage of it. With B-BIRD
    // found where none was shown, the codes differ and the question comes, even without stages.
    if (badge.Badge_Code === seen && !this.usedStages().length) return true;
    const options = { about: this.lossOf(badge), button: 'ASSIGN_BADGE', isDanger: true };
    return this.dialogs.confirm(removal, options);
  }

  protected async RemoveBadge(): Promise<void> {
    // Loads first, so that the question names the present badge and its stages, not those seen
    // when the page opened.
    if (!(await this.page().run('RemoveBadge', () => this.takeLatest()))) return;
    const badge = this.badge();
    if (!badge) return; // a colleague has removed it
    const { Badge_Code } = badge;
    // Uses the code that the question was asked about. The badge disappears from the page only
    // when the server has confirmed the removal.
    const remove = async () => {
      await whenDone(this.service.RemoveBadge({ ...this.key(), Badge_Code }));
      this.assigned.set([]);
      return true;
    };
    await this.dialogs.confirm(removal, {
      about: this.lossOf(badge),
      button: 'REMOVE',
      isDanger: true,
      act: () => this.page().run('RemoveBadge', remove),
    });
  }

  /**
   * Checks the entries twice: once as the page shows them, to spare a useless request, and again
   * after the latest state is loaded. Ticks are cleared only after success, so a failed try can be
   * repeated with one click.
   */
  protected async AssignBS(): Promise<void> {
    const page = this.page();
    this.isStageAsked.set(true);
    const fault = this.stageFault();
    if (fault) {
      page.tell('', refused(fault));
      return;
    }
    const assign = async () => {
      await this.takeLatest();
      // The fresh load may have removed the ticked conditions, or replaced the badge and so
      // emptied the stage. Sending would then map a stage to nothing or use one of another badge.
      if (this.stageFault()) throw new NotThere('The badge or the conditions are gone');
      const { Ref_Domain_ID, Rule_Code } = this.key();
      // One request covers all ticked conditions, with their codes joined by commas in the order
      // of the list.
      const map = {
        BadgeStageDetails_Code: this.chosenStage(),
        RuleCondition_Codes: this.tickedCodes().join(),
        Rule_Code,
        Is_Active: 1,
        Is_Deleted: 0,
        Ref_Domain_ID,
      } as const;
      await whenDone(this.service.MapBadgeStageToRCond(map));
      // Without this, the ticks emptied in the next step would at once show as a missing
      // condition.
      this.isStageAsked.set(false);
      this.ticked.set(new Set());
      this.conditions.reload();
      page.tell('', done('Badge Stage assigned to Rule Condition successfully!!!'));
    };
    await this.entered.send(() => page.run('AssignBS', assign));
  }

  private async delBadgeStage(row: StagedConditionRow): Promise<void> {
    const { BadgeStage, RuleCondition_Code } = row;
    const remove = async () => {
      // A row holds only the stage's text, while the request needs its code, so it is looked up
      // among the badge's stages when the removal is confirmed.
      const stage = this.stages.value().find(({ text }) => text === BadgeStage);
      // If no stage has that text, nothing is sent. The result is the negation of what success
      // returns, so the two can be told apart.
      if (!stage) return !this.page().tell('', refused('BADGE_NO_SUCH_STAGE'));
      const { Ref_Domain_ID, Rule_Code } = this.key();
      const request = this.service.RemoveBadgeStage({
        BadgeStageDetails_Code: stage.id,
        RuleCondition_Code,
        Rule_Code,
        Ref_Domain_ID,
      });
      // Loads the conditions again after a failure too, since the server may have removed the
      // stage although its answer was lost.
      await whenDone(request).finally(() => this.conditions.reload());
      return this.page().tell('', done('Badge Stage removed successfully!!!'));
    };
    const question = 'Do you wish to remove the selected Badge Stage against the Rule Condition?';
    await this.dialogs.confirm(question, {
      about: `“${BadgeStage}”: ${this.texts.nameOf(row)}`,
      button: 'REMOVE',
      isDanger: true,
      // The work runs from within the question, and only after the user has agreed.
      act: () => this.page().run('delBadgeStage', remove),
    });
  }
}
