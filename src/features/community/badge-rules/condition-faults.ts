import type { PickedObjects } from '#ui/object-picker/object-choice';

/** A condition as the user has entered it. */
export interface EnteredCondition {
  /** The chosen objects; undefined if the type has no modules. */
  readonly picked: PickedObjects | undefined;
  readonly activities: readonly string[];
  readonly count: string;
  /** Whether the condition is stored already. */
  readonly isStored: boolean;
}

interface ConditionFault {
  readonly field: 'picked' | 'count';
  readonly text: string;
}

/** Whether only the ticked objects count, not all of the module. */
export const namesObjects = ({ hasObjects, isAll, moduleName }: PickedObjects) =>
  hasObjects && !isAll && moduleName !== 'Forum';

/** The first fault in a condition, in the order of the fields. */
export function conditionFault(condition: EnteredCondition): ConditionFault | undefined {
  const { activities, count, isStored, picked } = condition;
  const fault = (field: ConditionFault['field'], text: string) => ({ field, text });
  if (!picked || ['', '0'].includes(picked.moduleCode)) {
    return fault('picked', isStored ? '*Please select Module' : '*Please Select Module');
  }
  const { moduleName: name, objects } = picked;
  if (!activities.length) {
    return fault('picked', '*Please select atleast one activity from the list');
  }
  if (!(Number(count) > 0)) return fault('count', `*Please enter number of ${name}`);
  if (!namesObjects(picked)) return undefined;
  if (!objects.length) return fault('picked', `*Please select atleast one ${name} from the list`);
  const tooFew = `*Count of selected ${name} should be more than or equal to Number of ${name}`;
  return objects.length < Number(count) ? fault('picked', tooFew) : undefined;
}
