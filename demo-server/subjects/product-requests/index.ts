/*
 * Gathers the subjects about product requests, from the form builder and workflows to checklist
 * groups, enquiries and compliance, into a single read-only list that other modules can import.
 */
import { checklistGroups } from '#demo-server/subjects/product-requests/checklist-groups';
import { compliance } from '#demo-server/subjects/product-requests/compliance';
import { enquiries } from '#demo-server/subjects/product-requests/enquiries';
import { formBuilder } from '#demo-server/subjects/product-requests/form-builder';
import { workflowSubject } from '#demo-server/subjects/product-requests/workflows';
import type { Subject } from '#demo-server/world';

export const productRequests: readonly Subject[] = [
  formBuilder,
  workflowSubject,
  checklistGroups,
  enquiries,
  compliance,
];
