import { booleanAttribute, Component, computed, inject, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { load } from '#core/load';
import { RuleConditionModuleService } from '#data/audiences/rule-condition-module.service';
import { typesWithoutObjects } from '#protocol/audiences/conditions';
import { listOf } from '#protocol/list-of';
import { ChoiceField } from '../choice-field/choice-field';
import { NumbersDirective } from '../fields/numbers.directive';
import { FormRow } from '../form-row/form-row';
import { LoadFailed } from '../load-failed/load-failed';
import { Waiting } from '../load-failed/waiting';
import { type TickChange, TickList } from '../tick-list/tick-list';
import { noObjects, type ObjectChoice, type PickedObjects } from './object-choice';

/** What failures of the lists are logged as. */
export interface PickerLog {
  readonly module: string;
  readonly component: string;
  readonly types: string;
  readonly names: string;
  readonly events: string;
  readonly objects: string;
}

const audienceLog: PickerLog = {
  module: 'AudienceManagement',
  component: 'RuleCondition',
  types: 'getModuleTypes',
  names: 'getModuleNames',
  events: 'getEventList',
  objects: 'getModuleListForRuleCondition',
};

/**
 * Objects of one of the modules that rules know, such as courses. Where the module counts points, a
 * number stands in their place. As long as nobody has chosen, the first type and module show.
 */
@Component({
  selector: 'app-object-picker',
  templateUrl: './object-picker.html',
  styles: `
    @layer page {
      :host {
        display: grid;
        gap: var(--s3);
        margin-block-end: var(--s3);
      }
    }
  `,
  imports: [ChoiceField, FormRow, LoadFailed, NumbersDirective, TickList, TranslatePipe, Waiting],
})
export class ObjectPicker {
  private readonly modules = inject(RuleConditionModuleService);

  readonly domainID = input.required<number>();
  /** Types that aren't on offer, unless the choice has one of them already. */
  readonly withoutTypes = input<readonly string[]>([]);
  /** Whether one of the module's events is chosen too. */
  readonly hasEvents = input(false, { transform: booleanAttribute });
  /** Whether several events can be chosen. All objects count then, unless the user picks some. */
  readonly hasActivities = input(false, { transform: booleanAttribute });
  readonly log = input(audienceLog);
  readonly choice = model<ObjectChoice>(noObjects);

  /** Rules for badges have names of their own for the fields. */
  protected readonly ids = computed(() =>
    this.hasActivities()
      ? { type: 'drp_module_type', module: 'drp_module_name' }
      : { type: 'picked-type', module: 'picked-module' },
  );

  private readonly allTypes = load(
    this.place('types'),
    () =>
      this.modules
        .getModTypes(this.domainID())
        .pipe(map((rows) => listOf(rows).map(({ Module_Type: id }) => ({ id, text: id })))),
    [],
  );
  private readonly offeredTypes = computed(() =>
    this.allTypes
      .value()
      .filter(({ id }) => id === this.choice().type || !this.withoutTypes().includes(id)),
  );
  protected readonly types = { ...this.allTypes, value: this.offeredTypes };
  protected readonly type = computed(
    () => this.choice().type || (this.offeredTypes()[0]?.id ?? ''),
  );

  protected readonly names = load(
    this.place('names'),
    () => {
      const type = this.type();
      return type
        ? this.modules.getModNames(this.domainID(), type).pipe(
            map((rows) =>
              listOf(rows).map((row) => ({
                id: row.AssignmentModule_Code,
                text: row.Module_Name,
              })),
            ),
          )
        : undefined;
    },
    [],
  );
  /** The chosen module, else the first; undefined until its name is known. */
  private readonly module = computed(() => {
    const { module } = this.choice();
    return this.names.value().find(({ id }) => !module || id === module);
  });
  protected readonly moduleCode = computed(() => this.module()?.id ?? this.choice().module);
  private readonly moduleName = computed(() => this.module()?.text ?? '');
  protected readonly isCounted = computed(
    () => this.moduleName() === 'Points' && !this.hasActivities(),
  );
  protected readonly hasObjects = computed(
    () => !this.isCounted() && !typesWithoutObjects.includes(this.type()),
  );

  readonly events = load(
    this.place('events'),
    () =>
      (this.hasEvents() || this.hasActivities()) && this.moduleCode()
        ? this.modules.getEventList(this.domainID(), this.moduleCode()).pipe(
            map((rows) =>
              listOf(rows).map(({ Activity_Code, Activity_Name }) => ({
                id: Activity_Code,
                text: Activity_Name,
              })),
            ),
          )
        : undefined,
    [],
  );
  readonly objects = load(
    this.place('objects'),
    () =>
      this.hasObjects() && this.moduleName()
        ? this.modules.getModuleList(this.domainID(), this.moduleName()).pipe(
            map((rows) =>
              listOf(rows).map(({ Expiry, ID, Name }) => ({
                id: String(ID),
                text: Name,
                isExpired: Boolean(Expiry),
              })),
            ),
          )
        : undefined,
    [],
  );
  protected readonly expired = computed(
    () => new Set(this.objects.value().flatMap(({ id, isExpired }) => (isExpired ? id : []))),
  );
  protected readonly ticked = computed((): ReadonlySet<string> => {
    const { ids, isAll } = this.choice();
    return new Set(isAll ? this.objects.value().map(({ id }) => id) : ids);
  });

  protected readonly activities = computed(() => new Set(this.choice().activities));
  /** The choice before and after another type or module was last chosen. */
  private last?: { readonly before: ObjectChoice; readonly after: ObjectChoice };

  /** Whether all lists have arrived that the choice needs. */
  readonly isReady = computed(() => {
    const hasEvents = this.hasEvents() || this.hasActivities();
    const ofModule = [
      ...(hasEvents ? [this.events] : []),
      ...(this.hasObjects() ? [this.objects] : []),
    ];
    return [this.names, ...(this.moduleName() ? ofModule : [])].every((list) => list.isReady());
  });
  /** What the choice stands for; undefined until all lists have arrived. */
  readonly picked = computed((): PickedObjects | undefined => {
    if (!this.moduleName() || !this.isReady()) return undefined;
    const { amount, event, isAll } = this.choice();
    const known = new Map(this.objects.value().map(({ id, text }) => [id, text ?? '']));
    return {
      type: this.type(),
      moduleCode: this.moduleCode(),
      moduleName: this.moduleName(),
      hasObjects: this.hasObjects(),
      isAll,
      objects: this.isCounted()
        ? [{ id: amount.trim(), name: '' }].filter(({ id }) => Number(id) > 0)
        : [...this.ticked()].map((id) => ({ id, name: known.get(id) ?? id })),
      selectable: known.size - this.expired().size,
      event: this.events.value().find(({ id }) => id === event),
    };
  });

  protected chooseType(type: string): void {
    this.turnTo(type);
  }

  protected chooseModule(module: string): void {
    this.turnTo(this.type(), module);
  }

  protected change(part: Partial<ObjectChoice>): void {
    this.choice.update((choice) => ({
      ...choice,
      type: this.type(),
      module: this.moduleCode(),
      ...part,
    }));
  }

  protected tick({ value }: TickChange): void {
    const objects = this.objects.value();
    const isAll =
      !this.hasActivities() && objects.length > 0 && objects.every(({ id }) => value.has(id));
    this.change({ isAll, ids: isAll ? [] : [...value] });
  }

  /**
   * Empties the choice for another module, or for the first one of another type. Who takes that
   * back at once has his choice again.
   */
  private turnTo(type: string, module = ''): void {
    const before = { ...this.choice(), type: this.type(), module: this.moduleCode() };
    const left = this.last?.after === this.choice() ? this.last.before : undefined;
    const isBack = left?.type === type && (!module || left.module === module);
    const after = isBack ? left : { ...noObjects, isAll: this.hasActivities(), type, module };
    this.last = { before, after };
    this.choice.set(after);
  }

  private place(list: 'types' | 'names' | 'events' | 'objects') {
    return () => {
      const { component, module, [list]: operation } = this.log();
      return [module, component, operation] as const;
    };
  }
}
