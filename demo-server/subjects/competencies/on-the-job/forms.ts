/*
 * Keeps the forms for on-the-job training, each with task groups and their tasks. The demo rows
 * are first brought into the shape of an import and then go through keepForm, the same way that
 * importForms takes. A form is recognized by its name and keeps its code when it changes.
 */
import { perTenant } from '#demo-server/memory';
import { sentIn } from '#demo-server/subjects/classroom/assignment';
import {
  demoForms,
  demoGroups,
  demoTasks,
} from '#demo-server/subjects/competencies/on-the-job/demo-forms';
import type { Call } from '#demo-server/world';
import type { OjtForm, OjtTask, OjtTaskGroup } from '#protocol/competencies/on-the-job';
import type { OjtFormEntry } from '#protocol/reports/filter-lists';

interface JobTask {
  readonly name: string;
  readonly owner: string;
  readonly options: readonly string[];
}

export interface JobTaskGroup {
  readonly name: string;
  readonly objectives: string;
  readonly tasks: readonly JobTask[];
}

/**
 * The code and the name are fixed, since assignments refer to the code and imports to the name. An
 * import may replace the rest.
 */
export interface JobForm {
  readonly code: string;
  readonly name: string;
  description: string;
  groups: readonly JobTaskGroup[];
}

/**
 * Sequences are texts and are compared as numbers, so "10" comes after "2". toSorted returns a new
 * array and leaves the sent rows as they were.
 */
const inOrder = <Row extends { readonly Sequence: string }>(rows: readonly Row[]) =>
  rows.toSorted((one, other) => parseInt(one.Sequence) - parseInt(other.Sequence));

/** The task groups of a form, with their tasks, as the import sends them. */
function groupsOf({ Name, taskGroups }: OjtForm): JobTaskGroup[] {
  // Groups and tasks are picked by name, because the lists may hold those of other forms and
  // groups, as the demo data does.
  return inOrder(taskGroups.filter(({ FormName }) => FormName === Name)).map((group) => ({
    name: group.Name,
    objectives: group.Objectives,
    tasks: inOrder(group.tasks.filter(({ GroupName }) => GroupName === group.Name)).map((task) => ({
      name: task.Name,
      owner: task.Owner ?? '',
      options: task.TaskOptions.split(',').map((option) => option.trim()),
    })),
  }));
}

/** Adds a form, or changes the one with that name. */
function keepForm(forms: JobForm[], sent: OjtForm): 'added' | 'changed' {
  const found = forms.find(({ name }) => name === sent.Name);
  // The sent groups replace the old ones as a whole, so a group that is missing from the import
  // disappears from the form.
  const content = { description: sent.Description ?? '', groups: groupsOf(sent) };
  if (found) Object.assign(found, content);
  else forms.push({ code: `OJT${forms.length + 1}`, name: sent.Name, ...content });
  return found ? 'changed' : 'added';
}

/** The forms for on-the-job training. */
export const jobFormsOf = perTenant(({ domainID }) => {
  // Skips the row of column names. The defaults turn missing cells into empty texts.
  const tasks = demoTasks
    .slice(1)
    .map(([Name = '', GroupName = '', TaskOptions = '', Owner = '', Sequence = '']): OjtTask => ({
      ...{ Name, GroupName, TaskOptions, Owner, Sequence },
    }));
  // Each group gets the full list of tasks here; groupsOf later keeps those that name the group.
  const taskGroups = demoGroups
    .slice(1)
    .map(([Name = '', Objectives = '', FormName = '', Sequence = '']): OjtTaskGroup => ({
      ...{ Name, Objectives, FormName, Sequence, tasks },
    }));
  const forms: JobForm[] = [];
  for (const [Name = '', Description = ''] of demoForms.slice(1)) {
    keepForm(forms, { Name, Description, taskGroups, DomainID: domainID });
  }
  return forms;
});

/**
 * One changed form is enough for "OJTFORMMODIFIED", even if others were added. A name that comes
 * twice in an import is added first and then changed.
 */
export function importForms(call: Call): string {
  const { forms } = sentIn(call, 'OJTForms') as { readonly forms: readonly OjtForm[] };
  const known = jobFormsOf(call.tenant);
  const outcomes = forms.map((form) => keepForm(known, form));
  if (!outcomes.length) return 'NORECORD';
  return outcomes.includes('changed') ? 'OJTFORMMODIFIED' : 'OJTFORMADDED';
}

export const formNames = ({ tenant }: Call): OjtFormEntry[] =>
  jobFormsOf(tenant).map(({ code, name }) => ({ FormCode: code, FormName: name }));
