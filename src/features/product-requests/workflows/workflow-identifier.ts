import type { WorkflowRecord } from '#protocol/product-requests/administration';

const start = 'WKF_';

/** The identifier made of a workflow's typed name; null for none. */
export function workflowIdentifier(text: string): string | null {
  return text ? `${start}${text.toUpperCase().replaceAll(' ', '_')}` : null;
}

/** What the panel shows of a workflow: its identifier without the fixed beginning. */
export function readWorkflow(row: WorkflowRecord | null) {
  return {
    workflowName: row?.WorkflowName ?? '',
    workflowIdentifier: (row?.WorkflowIdentifier ?? '').replace(start, ''),
  };
}
