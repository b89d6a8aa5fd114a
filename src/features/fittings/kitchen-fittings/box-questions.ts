import type { FlatDataRow } from '../data/bom-cal-helper';
import type { Answers, SelectionPlan } from '../selection/stepwise-selection';

const is = (value: string | undefined, word: string) => value?.toLowerCase() === word;

/** Only inner drawers have design elements, and not in every line. */
function hasNoDesign(
  field: string,
  { DrawerType }: Answers,
  rows: readonly FlatDataRow[],
): boolean {
  if (field !== 'DesignElement') return false;
  return !is(DrawerType, 'inner') || !rows.some((row) => row['DesignElement']);
}

/** The lowest inner drawers and the highest others come without design elements. */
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

/** What a line of drawers asks, and in which order. */
export const boxQuestions = (line: string): SelectionPlan => plans[line] ?? usual;
