import type { Outcome } from '#protocol/classroom/masters';
import { isOn } from '#protocol/is-on';

/** A template says which sections and fields the form of a batch has. */
export interface TrainingTemplate {
  /** 0 for a new one. */
  readonly templateID: number;
  readonly templateName: string;
  readonly templateType: string;
  readonly description?: string;
  /** Whether new batches begin with it. */
  readonly isDefault: boolean;
  readonly domainID: number;
  readonly block: readonly TrainingTemplateBlock[];
}

export interface TrainingTemplateBlock {
  readonly blockId: number;
  readonly blockName: string;
  readonly blockFlag: boolean;
  readonly filed: readonly TrainingTemplateField[];
}

export interface TrainingTemplateField {
  readonly filedId: number;
  readonly filedName: string;
  readonly filedFlag: boolean;
}

/** A stored section. If it has no fields, their list may be missing. */
export interface StoredTemplateBlock extends Omit<TrainingTemplateBlock, 'filed'> {
  readonly filed?: readonly TrainingTemplateField[];
}

/** A template as a row of the list. */
export interface TrainingTemplateRow extends Omit<TrainingTemplate, 'block'>, Outcome {
  readonly active_Flag?: boolean;
  readonly block?: readonly StoredTemplateBlock[];
}

/** All sections that a batch's form can have, with their fields in order. */
export const templateBlocks = {
  'Training Details': [
    'Link With Previous training',
    'Batch Name',
    'Link Assessment',
    'Is Training Mandatory',
    'TrainingBatchType',
  ],
  'Batch Timing Details': ['Attendence Before', 'Attendence After'],
  Enroll: ['Can User Enroll'],
  Nominate: ['Can Manager Nominate'],
  'Seating Capacity': ['No of Waiting Seats', 'Waiting List Rejection DateTime'],
  Certificate: ['Certificate Available'],
  'Feedback Form': [
    'Trainer Feedback Form',
    'Trainee/User Feedback Form',
    'Is Manager Feedback Manddatory',
  ],
  'Send Report': ['Send ReportCC'],
  Agenda: ['Agenda'],
  Objectives: ['Objectives'],
  Prerequisites: ['Prerequisites'],
  Venue: ['Embaded Venu with Google maps'],
  'Travle By': ['Travle By'],
  'Near By Hotel': ['Near By Hotel'],
  Other: ['Other'],
  'Site to Visit': ['Site to Visit'],
  'Shopping Facilities': ['Shopping Facilities'],
  'Training Equipment': ['Training Equipment'],
  'Assign Document To User': ['Assign Document To User'],
  'Assign Document To Trainer': ['Assign Document To Trainer'],
} as const satisfies Readonly<Record<string, readonly string[]>>;

/** A template with all sections and fields. */
export function newTemplate(domainID: number): TrainingTemplate {
  return {
    templateID: 0,
    templateName: '',
    templateType: 'Classroom Training Admin View',
    isDefault: false,
    domainID,
    block: Object.entries<readonly string[]>(templateBlocks).map(([blockName, names]) => ({
      blockId: 0,
      blockName,
      blockFlag: true,
      filed: names.map((filedName) => ({ filedId: 0, filedName, filedFlag: true })),
    })),
  };
}

/**
 * Whether the template has this section, or this field of it. Without a template, forms have them
 * all.
 */
export function checkElementIsAvailabe(
  template: Pick<TrainingTemplateRow, 'block'> | undefined,
  blockName: string,
  fieldName = '',
): boolean {
  if (!template) return true;
  const block = template.block?.find((one) => one.blockName === blockName);
  if (!fieldName) return isOn(block?.blockFlag);
  return isOn(block?.filed?.find((one) => one.filedName === fieldName)?.filedFlag);
}
