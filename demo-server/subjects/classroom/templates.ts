/*
 * Keeps the training templates of each tenant in one array, and answers requests to list, save,
 * activate, deactivate and delete them. Saving and changing go through onPages with the right they
 * need; listing doesn't. Both writers alter the array in place, so the next list request sees the
 * result. A save replies with an empty list when it succeeds and with a message when the name is
 * taken.
 */
import { perTenant } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import type { MasterAction, Outcome } from '#protocol/classroom/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import {
  newTemplate,
  type TrainingTemplate,
  type TrainingTemplateRow,
} from '#protocol/classroom/templates';
import { numberOf } from '#protocol/number-of';

const pages = [
  page('classroomtraining/templatelist', 'Classroom training', 'Training templates'),
  page('classroomtraining/admintemplate', 'Classroom training', 'New training template'),
];

/** Gives ids to the sections and fields of a new template. */
function withIDs(template: TrainingTemplate, templateID: number): TrainingTemplate {
  // Ids are built from positions: section 3 of template 2 gets 203, and its field 4 gets 2034,
  // both counted from 0. They stay distinct while a template has at most 100 sections and a
  // section at most 10 fields.
  const block = template.block.map((one, i) => ({
    ...one,
    blockId: templateID * 100 + i,
    filed: one.filed.map((field, at) => ({ ...field, filedId: (templateID * 100 + i) * 10 + at })),
  }));
  return { ...template, templateID, block };
}

export const templatesOf = perTenant(({ domainID }): TrainingTemplateRow[] => {
  const whole = newTemplate(domainID);
  // Names are compared letter for letter, so 'Travle By' must be spelled as the section itself is.
  const without = (...names: string[]) =>
    whole.block.filter(({ blockName }) => !names.includes(blockName));
  return [
    { ...whole, templateName: 'On the quay', isDefault: true, block: without('Other') },
    { ...whole, templateName: 'With a journey', description: 'For guests from other ports' },
    { ...whole, templateName: 'Short course', block: without('Venue', 'Travle By', 'Agenda') },
  ].map((one, i) => ({ ...withIDs(one, i + 1), active_Flag: one.templateName !== 'Short course' }));
});

function save({ body, tenant }: Call): Outcome[] {
  const sent = body as TrainingTemplate;
  const all = templatesOf(tenant);
  const id = numberOf(sent.templateID);
  const name = sent.templateName.trim().toLowerCase();
  // The template's own row is left out, so it can be saved again under its present name. Case and
  // outer spaces don't make a name different.
  if (all.some((one) => one.templateID !== id && one.templateName.toLowerCase() === name))
    return [{ response: 'Template Name Already Exists' }];
  const place = all.findIndex(({ templateID }) => templateID === id);
  // With ids 1 and 3 the next is 4; the 0 makes it 1 for an empty list.
  const next = Math.max(0, ...all.map(({ templateID }) => templateID)) + 1;
  const known = all[place];
  // An id that isn't in the list is replaced by the next free one. A known template keeps its
  // active flag, whatever was sent.
  const template = { ...withIDs(sent, known ? id : next), active_Flag: known?.active_Flag ?? true };
  if (known) all[place] = template;
  else all.push(template);
  return [];
}

function change({ body, tenant }: Call): string {
  const { Action, templateIDs } = body as {
    readonly Action: MasterAction;
    readonly templateIDs: string;
  };
  const ids = templateIDs.split(',').map(Number);
  const all = templatesOf(tenant);
  const changed = all
    .filter(({ templateID }) => Action !== 'DELETE' || !ids.includes(templateID))
    .map((one) =>
      ids.includes(one.templateID) ? { ...one, active_Flag: Action === 'ACTIVE' } : one,
    );
  // Refills the shared array; assigning a new one to the local name would lose the change.
  all.splice(0, all.length, ...changed);
  return `${Action} SUCCESSFULLY`;
}

export const trainingTemplates: Subject = {
  pages,
  administrators: {
    [`GET ${paths.getTemplateList}`]: ({ query, tenant }) => {
      // A missing parameter becomes 0, which selects all templates.
      const id = Number(query.get('Template_ID'));
      return templatesOf(tenant).filter(({ templateID }) => !id || templateID === id);
    },
    [`POST ${paths.template}`]: onPages('edit', pages, save),
    [`POST ${paths.setActiveDeActiveDeleteTemplate}`]: (call) => {
      const { Action } = call.body as { readonly Action: MasterAction };
      // The right depends on the action in the body, so the handler is wrapped anew for each call.
      return onPages(Action === 'DELETE' ? 'delete' : 'edit', pages, change)(call);
    },
  },
};
