/*
 * Checks the entries of a learning path and returns the faults as plain data, which the editor
 * attaches to its fields. The name and the path's own reference come first, then each step with
 * its choices before its reference. The conditions on offer decide whether a step can be closed;
 * they are matched by name, regardless of case and outer spaces.
 */
import type { LearningPathCondition } from '#protocol/learning-path-admin/path-records';
import type { PathForm, PathStep, Reference } from './path-form';
import { kindOf, stepKinds } from './step-kinds';

export interface PathFault {
  readonly field: 'name' | 'reference' | 'steps';
  /** The place of the faulty step, from 0. */
  readonly step?: number;
  /** The faulty control in the step. */
  readonly part?: StepPart;
  readonly message: string;
}

/** The controls of a step, named by the ends of their ids. */
export type StepPart = 'address' | 'closure' | 'document' | 'kind' | 'object' | 'topic';

const { assessment, course, path, training } = stepKinds;

/**
 * Only the row's type is trimmed and put in capitals, so a kind's code has to be in capitals to
 * match. An unknown module has no code and gets an empty list.
 */
export const offeredTo = <Row extends LearningPathCondition>(
  module: number,
  conditions: readonly Row[],
): Row[] => {
  const code = kindOf(module)?.code;
  return conditions.filter(({ ConditionsType }) => ConditionsType.trim().toUpperCase() === code);
};

/**
 * An empty text gives one empty part, not an empty list.
 */
const partsOf = (condition: string) =>
  condition.split(',').map((name) => name.trim().toLowerCase());

/** The conditions in a stored text that are still on offer. */
export function tickedIn(
  condition: string,
  offered: readonly LearningPathCondition[],
): readonly string[] {
  // The result has the spelling and order of the offer: with Passed and Viewed on offer, 'viewed,
  // PASSED' gives Passed, Viewed. Names no longer offered drop out.
  const parts = new Set(partsOf(condition));
  return offered
    .map(({ Conditions }) => Conditions)
    .filter((name) => parts.has(name.trim().toLowerCase()));
}

export const isWebAddress = (text: string): boolean =>
  /^https?:\/\/[^\s/]/i.test(text.trim()) && URL.canParse(text.trim());

function referenceFault({ documentID, isDocument, isOn, url }: Reference): string {
  // What is left in a reference that is switched off doesn't count.
  if (!isOn) return '';
  if (isDocument) return documentID ? '' : 'Please select reference document';
  return isWebAddress(url) ? '' : 'Please enter valid reference URL';
}

/** The faults of a step, without those of its reference. */
function choiceFaults(
  { condition, module, objectID, topicID }: PathStep,
  conditions: readonly LearningPathCondition[] | undefined,
  closesPathsByShare: boolean,
): (readonly [StepPart, string])[] {
  const kind = kindOf(module);
  // The remaining checks depend on the kind, so this is the only choice fault of such a step.
  if (!kind) return [['kind', 'module']];
  const isOfTopic = kind === course || kind === assessment;
  const names: Readonly<Record<number, string>> = {
    [course.id]: 'course',
    [assessment.id]: 'assessment',
    [training.id]: 'training',
  };
  const offered = offeredTo(module, conditions ?? []);
  // If 'Passed' is stored and only 'Completed' is offered, the closure is missing. If nothing is
  // offered, even a blank text is accepted.
  const isOpenEnded =
    !conditions || (kind === path && closesPathsByShare)
      ? !condition.trim()
      : offered.length > 0 && !tickedIn(condition, offered).length;
  // A course or assessment without a topic gets the topic fault alone, since its object is chosen
  // after that.
  const isObjectMissing = (!isOfTopic || topicID) && !objectID;
  return [
    ...(isOfTopic && !topicID ? [['topic', 'topic'] as const] : []),
    ...(isObjectMissing ? [['object', names[module] ?? 'learning path'] as const] : []),
    ...(isOpenEnded ? [['closure', 'closure condition'] as const] : []),
  ];
}

/**
 * The faults of the whole form, in the order of its fields. Until the conditions are loaded, those
 * of stored steps count.
 */
export function pathFaults(
  { name, reference, steps }: PathForm,
  conditions: readonly LearningPathCondition[] | undefined,
  closesPathsByShare: boolean,
): PathFault[] {
  const faults: PathFault[] = [];
  if (!name.trim()) faults.push({ field: 'name', message: 'Please enter learning path name.' });
  const wrong = referenceFault(reference);
  if (wrong) faults.push({ field: 'reference', message: `${wrong}.` });
  for (const [step, one] of steps.entries()) {
    // Places count from 0 in the fault and from 1 in the message: the second step has step 1 and
    // 'for step no 2'.
    const add = (part: StepPart, text: string) =>
      faults.push({ field: 'steps', step, part, message: `${text} for step no ${step + 1}` });
    for (const [part, what] of choiceFaults(one, conditions, closesPathsByShare)) {
      add(part, `Please select ${what}`);
    }
    const ofReference = referenceFault(one.reference);
    if (ofReference) add(one.reference.isDocument ? 'document' : 'address', ofReference);
  }
  return faults;
}
