import type { FlatDataRow } from '../data/bom-cal-helper';
import type { Answers, SelectionPlan } from '../selection/stepwise-selection';

const is = (value: string | undefined, word: string) => value?.toLowerCase() === word;

/**
 * Whether the question for design elements is left out. Only inner drawers of some lines have
 * these.
 */
function hasNoDesign(
  field: string,
  { DrawerType }: Answers,
  rows: readonly FlatDataRow[],
): boolean {
  if (field !== 'DesignElement') return false;
  return !is(DrawerType, 'inner') || !rows.some((row) => row['DesignElement']);
}

/**
 * Whether the height excludes design elements: the lowest inner drawers and the highest others have
 * none.
 */
function hasNoDesignAtHeight(field: string, { DrawerType, Height }: Answers): boolean {
  return field === 'DesignElement' && is(Height, is(DrawerType, 'inner') ? 'm' : 'd');
}

const rest = ['Weight', 'Finish', 'NominalLength'];
const withoutDesign: SelectionPlan = {
  fields: ['Functionality', 'DrawerType', 'Height', ...rest],
};
const plans: Readonly<Record<string, SelectionPlan>> = {
  DASQUE: {
    fields: ['Functionality', 'DrawerType', 'Height', 'DesignElement', ...rest],
    isPassedOver: hasNoDesignAtHeight,
  },
  KMRVEX: withoutDesign,
  BREVOK: withoutDesign,
};
const usual: SelectionPlan = {
  fields: ['DrawerType', 'DesignElement', 'Height', ...rest],
  isPassedOver: hasNoDesign,
};

/** The questions for a line of drawers, in their order. */
export const boxQuestions = (line: string): SelectionPlan => plans[line] ?? usual;
