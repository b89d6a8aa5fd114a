import {
  checkElementIsAvailabe,
  type TrainingTemplate,
  type TrainingTemplateBlock,
  type TrainingTemplateRow,
} from '#protocol/classroom/templates';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { formSwitches } from './form-switches';

/** Sections that are switched off if none of their fields is on. */
const wholeSections = ['Enroll', 'Nominate', 'Certificate', 'Feedback Form'];

/** The form's values for a stored template. */
export function readTemplate(row: TrainingTemplateRow): TrainingTemplate {
  const { block, description, isDefault, templateID, templateName, templateType } = row;
  return {
    templateID: numberOf(templateID),
    templateName,
    templateType,
    ...(description !== undefined && { description }),
    isDefault: isOn(isDefault),
    domainID: 0,
    block: (block ?? []).map((one) => ({
      ...one,
      blockId: numberOf(one.blockId),
      blockFlag: isOn(one.blockFlag),
      filed: (one.filed ?? []).map((field) => ({
        ...field,
        filedId: numberOf(field.filedId),
        filedFlag: isOn(field.filedFlag),
      })),
    })),
  };
}

/** Switches a field on or off. If the template lacks the section or field, they are added. */
export function setAvailability(
  template: TrainingTemplate,
  blockName: string,
  filedName: string,
): TrainingTemplate {
  const turned = (block: TrainingTemplateBlock): TrainingTemplateBlock => ({
    ...block,
    filed: block.filed.some((field) => field.filedName === filedName)
      ? block.filed.map((field) =>
          field.filedName === filedName ? { ...field, filedFlag: !field.filedFlag } : field,
        )
      : [...block.filed, { filedId: 0, filedName, filedFlag: true }],
  });
  const isKnown = template.block.some((block) => block.blockName === blockName);
  const added = { blockId: 0, blockName, blockFlag: true, filed: [] };
  const block = isKnown ? template.block : [...template.block, added];
  return {
    ...template,
    block: block.map((one) => (one.blockName === blockName ? turned(one) : one)),
  };
}

/** The template as colleagues have left it, with what was changed in the form. */
export function templateOver(
  entered: TrainingTemplate,
  opened: TrainingTemplate,
  latest: TrainingTemplate,
): TrainingTemplate {
  const isRenamed = entered.templateName !== opened.templateName;
  const { templateName } = isRenamed ? entered : latest;
  return formSwitches
    .flatMap(({ fields }) => fields)
    .filter(({ block, field }) => {
      const [own, before, now] = [entered, opened, latest].map((template) =>
        checkElementIsAvailabe(template, block, field),
      );
      return own !== before && own !== now;
    })
    .reduce((template, { block, field }) => setAvailability(template, block, field), {
      ...latest,
      templateName,
    });
}

/** The template as it is saved. */
export function templateRecord(template: TrainingTemplate, domainID: number): TrainingTemplate {
  const block = template.block.map((one) => ({
    ...one,
    blockFlag:
      !wholeSections.includes(one.blockName) || one.filed.some(({ filedFlag }) => filedFlag),
  }));
  return { ...template, domainID, block };
}

/** A copy of the template. */
export function copyOf(template: TrainingTemplate): TrainingTemplate {
  return {
    ...template,
    templateID: 0,
    isDefault: false,
    block: template.block.map((block) => ({
      ...block,
      blockId: 0,
      filed: block.filed.map((field) => ({ ...field, filedId: 0 })),
    })),
  };
}

/** The name up to the first "|". */
export const cutName = (name: string) => name.split('|')[0] ?? '';
