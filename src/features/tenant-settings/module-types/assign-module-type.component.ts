/*
 * Lets a user choose a tenant and tick its module types and, for one module at a time, its
 * activities. The choices form a chain: the tenant decides the module types, the type the modules,
 * and the module the activities, so a change at one link loads those after it. Both tick lists
 * keep three sets: as loaded, as last stored, and as ticked now. Stored against ticked tells
 * whether something would be lost on leaving. A save loads the list again first, so that ticks set
 * by somebody else meanwhile are kept.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map, type Observable, tap } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import type { ReplyMeaning, ReplyTable } from '#core/reply-table';
import { RuleConditionModuleService } from '#data/audiences/rule-condition-module.service';
import type { PurchasedActivity, PurchasedModuleType } from '#protocol/audiences/rule-modules';
import { isOn } from '#protocol/is-on';
import { listOf } from '#protocol/list-of';
import { numberOf } from '#protocol/number-of';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { overLatest } from '#ui/edit-form/over-latest';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { TickList } from '#ui/tick-list/tick-list';
import { AppRevisionService, AssignModuleTypeService } from './assign-module-type.services';

/**
 * The keys are the server's own replies, not texts for display, so they must stay exactly as the
 * server writes them.
 */
const typeReplies: ReplyTable = {
  'Module Types Assigned Successfully.': {
    type: 'success',
    text: 'MODULETYPESUCCESSFULL',
    keep: true,
  },
};
const activityReplies: ReplyTable = {
  'Activities Assigned Successfully.': { type: 'success', text: 'ACTIVITIESSUCCESSFULL' },
};

const failure: ReplyMeaning = { type: 'error', text: 'SOMETHING_WENT_WRONG', keep: true };

/** The names under which failures are logged. Rules use the same lists, so these are theirs. */
const place = (operation: string) => ['AudienceManagement', 'RuleCondition', operation] as const;

/**
 * Equal sizes and no id missing from the other set mean equal sets. With A, B against A, C the
 * sizes agree, but B is missing, so they differ.
 */
function differ(one: Ticks, other: Ticks): boolean {
  return one.size !== other.size || [...one].some((id) => !other.has(id));
}

type Ticks = ReadonlySet<string>;

/**
 * The empty array makes flatMap drop a row that isn't ticked, while a name goes in as it is.
 */
const typesOn = (rows: readonly PurchasedModuleType[] | null): Ticks =>
  new Set(listOf(rows).flatMap((row) => (isOn(row.IsChecked) ? row.Module_Type : [])));

const activitiesOn = (rows: readonly PurchasedActivity[] | null): Ticks =>
  new Set(listOf(rows).flatMap((row) => (isOn(row.IsChecked) ? row.ActivityPurchase_Code : [])));

/** The ticks as somebody else has left them, with what was changed here. */
const ticksOver = (own: Ticks, before: Ticks, now: Ticks): Ticks =>
  overLatest({ ticks: own }, { ticks: before }, { ticks: now }).ticks;

/** The page that sets which module types and activities a tenant has. */
@Component({
  selector: 'app-assignmoduletype',
  templateUrl: './assign-module-type.component.html',
  imports: [ChoiceField, LoadFailed, TickList, TranslatePipe],
})
export class AssignModuleTypeComponent extends BaseComponent {
  private readonly modules = inject(RuleConditionModuleService);
  private readonly service = inject(AssignModuleTypeService);
  private readonly revisionService = inject(AppRevisionService);

  protected readonly page = openPage('assignmoduletype');
  /**
   * The ids are made numbers so that tenant 2 sorts before tenant 10, and so that the chosen id
   * can be found by strict comparison.
   */
  protected readonly domains = this.page.load(
    'getAllDomainList',
    () =>
      this.told(this.revisionService.getAllDomainList()).pipe(
        map((rows) =>
          listOf(rows)
            .map(({ DomainName, Ref_Domain_ID }) => ({
              id: numberOf(Ref_Domain_ID),
              text: DomainName,
            }))
            .sort((one, other) => one.id - other.id),
        ),
      ),
    [],
  );
  /** The chosen tenant's id; 0 for none. */
  protected readonly domain = signal(0);
  protected readonly domainName = computed(
    () => this.domains.value().find(({ id }) => id === this.domain())?.text ?? '',
  );

  /**
   * Without a tenant, 0, there is no request and the list stays empty.
   */
  protected readonly types = this.page.load(
    'getAssignmentModuleTypePurchase',
    () =>
      this.domain()
        ? this.told(this.service.getAssignmentModuleTypePurchase(this.domain()))
        : undefined,
    [],
  );
  /**
   * A module type has no separate code here; its name is also its id, and is what a save sends.
   */
  protected readonly MTypes = computed(() =>
    this.types.value().map(({ Module_Type }) => ({ id: Module_Type, text: Module_Type })),
  );
  private readonly loadedTypes = computed(() => typesOn(this.types.value()));
  /** The stored types. A save changes them, while ticks that were changed meanwhile stay. */
  private readonly storedTypes = linkedSignal(() => this.loadedTypes());

  /**
   * What is ticked on the page. It can be changed freely, but starts again from the loaded ticks
   * whenever another list arrives.
   */
  protected readonly selectedModuleNames = linkedSignal(() => this.loadedTypes());

  /**
   * The types to choose a module from, which is a separate list from the ones ticked above. Its
   * failures are logged under the names used for rules.
   */
  protected readonly moduleTypes = load(
    place('getModuleTypes'),
    () =>
      this.domain()
        ? this.modules
            .getModTypes(this.domain())
            .pipe(
              map((rows) =>
                listOf(rows).map(({ Module_Type }) => ({ id: Module_Type, text: Module_Type })),
              ),
            )
        : undefined,
    [],
  );
  /**
   * Takes the first type whenever the list changes. For an empty list it becomes an empty text,
   * which stops the chain: no modules are asked for, and so no activities.
   */
  protected readonly moduleType = linkedSignal(() => this.moduleTypes.value()[0]?.id ?? '');
  protected readonly moduleNames = load(
    place('getModuleNames'),
    () =>
      this.moduleType()
        ? this.modules.getModNames(this.domain(), this.moduleType()).pipe(
            map((rows) =>
              listOf(rows).map(({ AssignmentModule_Code, Module_Name }) => ({
                id: AssignmentModule_Code,
                text: Module_Name,
              })),
            ),
          )
        : undefined,
    [],
  );
  /**
   * The first module is chosen in the same way, so its activities load without a click.
   */
  protected readonly assignmentModule_Code = linkedSignal(
    () => this.moduleNames.value()[0]?.id ?? '',
  );
  protected readonly activities = load(
    place('getEventList'),
    () => {
      const code = this.assignmentModule_Code();
      return code ? this.service.getActivityList(this.domain(), code) : undefined;
    },
    [],
  );
  protected readonly events = computed(() =>
    this.activities.value().map(({ ActivityPurchase_Code, ActivityPurchase_Name }) => ({
      id: ActivityPurchase_Code,
      text: ActivityPurchase_Name,
    })),
  );
  /**
   * The same three sets as for the module types, here holding activity codes.
   */
  private readonly loadedActivities = computed(() => activitiesOn(this.activities.value()));
  private readonly storedActivities = linkedSignal(() => this.loadedActivities());

  protected readonly selectedActivityNames = linkedSignal(() => this.loadedActivities());

  /**
   * Compared with the stored ticks, not the loaded ones: a save doesn't load the list again, so
   * saved ticks would still count as open.
   */
  private readonly hasOpenActivities = () =>
    differ(this.selectedActivityNames(), this.storedActivities());
  /**
   * Another module only replaces the activities, so only they are asked about. Another tenant
   * replaces both lists, so open module types count there too.
   */
  protected readonly mayLeaveModule = askBeforeLoss(this.hasOpenActivities);
  protected readonly mayLeaveDomain = askBeforeLoss(
    () => this.hasOpenActivities() || differ(this.selectedModuleNames(), this.storedTypes()),
  );

  protected async assignModuleTypes(): Promise<void> {
    const send = async () => {
      // Taken together before the first wait, because the user can go on ticking or choose another
      // tenant while the requests run.
      const [own, before, domain] = [this.selectedModuleNames(), this.storedTypes(), this.domain()];
      const latest = await ask(this.service.getAssignmentModuleTypePurchase(domain));
      // What was changed here is applied to the list as it is now. If nothing was changed here and
      // somebody else has added B to A, then A and B are sent.
      const types = ticksOver(own, before, typesOn(latest));
      const request = this.service.assignModuleTypes(domain, types);
      const isSaved = this.page.tell(await firstValueFrom(request), typeReplies);
      // After a refusal the stored ticks stay as they were, so the changes still count as unsaved.
      // If another tenant was chosen meanwhile, the sets belong to that one and must not be
      // touched.
      if (!isSaved || domain !== this.domain()) return;
      this.storedTypes.set(types);
      // Keeps ticks that were changed while the save ran, with those at the click as the base. If
      // none were, the ticks simply become what was saved.
      this.selectedModuleNames.update((ticked) => ticksOver(ticked, own, types));
    };
    await this.page.run('assignModuleTypes', send, { failure });
  }

  protected async assignActivities(): Promise<void> {
    const send = async () => {
      const [own, before] = [this.selectedActivityNames(), this.storedActivities()];
      // Activities belong to a tenant and a module, so both are fixed here and both are compared
      // again after the save.
      const [domain, code] = [this.domain(), this.assignmentModule_Code()];
      const latest = await ask(this.service.getActivityList(domain, code));
      const activities = ticksOver(own, before, activitiesOn(latest));
      const request = this.service.assignActivities(domain, code, activities);
      const isSaved = this.page.tell(await firstValueFrom(request), activityReplies);
      if (!isSaved || domain !== this.domain() || code !== this.assignmentModule_Code()) return;
      this.storedActivities.set(activities);
      // As with the module types, ticks made since the click survive and still count as unsaved.
      this.selectedActivityNames.update((ticked) => ticksOver(ticked, own, activities));
    };
    await this.page.run('assignActivities', send, { failure });
  }

  /** A list whose failure also shows at the top of the page. */
  private told<Rows>(request: Observable<Rows>): Observable<Rows> {
    const tell = () => this._base._alertService.error('SOMETHING_WENT_WRONG', true);
    // This only listens: the error goes on to whoever loads the list, which therefore still counts
    // as failed.
    return request.pipe(tap({ error: tell }));
  }
}
