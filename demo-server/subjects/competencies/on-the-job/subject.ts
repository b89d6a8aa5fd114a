/*
 * Puts the on-the-job training together as one subject by tying request paths to the handlers of
 * forms, assignments, learners and sheets. Administrators import forms, download a sheet for one
 * of them and upload it to assign task groups; users then see and submit what they were assigned.
 */
import { assignTaskGroups } from '#demo-server/subjects/competencies/on-the-job/assignments';
import { formNames, importForms } from '#demo-server/subjects/competencies/on-the-job/forms';
import {
  completedForms,
  formRows,
  keepStatus,
  pendingTasks,
  taskGroups,
} from '#demo-server/subjects/competencies/on-the-job/learners';
import { jobSheets, makeSheet } from '#demo-server/subjects/competencies/on-the-job/sheets';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Subject } from '#demo-server/world';
import { ojt, ojtmodule } from '#protocol/competencies/paths';

/**
 * Importing and assigning have a page each, so the rights for them can be given separately.
 */
const imports = [page('ojt/importforms', 'On-the-job training', 'Import forms')];
/**
 * Viewing this page is enough to download a sheet, while assigning needs the right to edit.
 */
const assignments = [page('ojt/assignforms', 'On-the-job training', 'Assign forms')];

/** Forms by which people learn at work, task by task. */
export const onTheJob: Subject = {
  pages: [...imports, ...assignments],
  administrators: {
    [`POST ${ojt.Forms}`]: onPages('edit', imports, importForms),
    [`GET ${ojt.FormName}`]: formNames, // reports read them, too
    [`GET ${ojt.DownloadAaaignmentExcel}`]: onPages('view', assignments, makeSheet),
    [`POST ${ojt.OJTTaskGroups}`]: onPages('edit', assignments, assignTaskGroups),
  },
  users: {
    [`GET ${ojtmodule.assignedForms}`]: formRows,
    [`GET ${ojtmodule.pendingTaskGraph}`]: pendingTasks,
    [`GET ${ojtmodule.completedFormsGraph}`]: completedForms,
    [`GET ${ojtmodule.AssignedTask}`]: taskGroups,
    [`POST ${ojtmodule.submitTaskStatus}`]: keepStatus,
  },
  beside: jobSheets,
};
