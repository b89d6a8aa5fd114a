/*
 * Lets administrators list and save workflows, switch them on and off, and map them to forms. A
 * workflow takes effect in steps: `save` gives it a code, `saveMapping` uses that code to tie it
 * to a form, and once it is active, new enquiries can use its form. All handlers work on the
 * arrays in the tenant's store, from which the enquiries read, too. Bad input is answered with
 * `Status: 0`; nothing is thrown here.
 */
import { newCode } from '#demo-server/subjects/product-requests/codes';
import { requestsOf } from '#demo-server/subjects/product-requests/store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import type {
  WorkflowListReply,
  WorkflowMapping,
  WorkflowMappingReply,
  WorkflowRecord,
  WorkflowReply,
  WorkflowTypeReply,
} from '#protocol/product-requests/administration';
import { workflow } from '#protocol/product-requests/paths';

const pages = [page('requests/workflow', 'Product requests', 'Workflows')];
const [refused, done] = [{ Status: 0 }, { Status: 1 }] as const;

/**
 * `save` accepts only the type codes in this list.
 */
const types = [
  { WorkflowTypeCode: 'WFT1', WorkflowTypeName: 'Product enquiry' },
  { WorkflowTypeCode: 'WFT2', WorkflowTypeName: 'Due diligence' },
];

function recordIn({ body }: Call): WorkflowRecord {
  return (body as { readonly objWorkflow: WorkflowRecord }).objWorkflow;
}

/** Saves a workflow. A new one is inactive, and fields that are null stay as they were. */
function save(call: Call): WorkflowReply {
  const { workflows } = requestsOf(call.tenant);
  const sent = recordIn(call);
  // Name and identifier are required for an update as well, not just for a new workflow.
  const isNameless = !sent.WorkflowName || !sent.WorkflowIdentifier;
  if (isNameless || !types.some((one) => one.WorkflowTypeCode === sent.WorkflowTypeCode)) {
    return refused;
  }
  const at = workflows.findIndex((one) => one.WorkflowCode === sent.WorkflowCode);
  // No code means a new workflow, but a code that matches nothing is refused instead of being
  // added.
  if (sent.WorkflowCode && at < 0) return refused;
  // For a new workflow `at` is -1, and reading that index gives undefined, which the lines below
  // take as the sign to create one.
  const before = workflows[at];
  // Only `IsActive` falls back to the stored value; the other fields are taken as sent. With `??`,
  // an explicit false still switches the workflow off.
  const objWorkflow: WorkflowRecord = {
    ...sent,
    WorkflowCode: before?.WorkflowCode ?? newCode('WKF'),
    IsActive: sent.IsActive ?? before?.IsActive ?? false,
  };
  // An update keeps its position, which matters because enquiries take the last active workflow
  // with a mapping as the newest.
  if (before) workflows[at] = objWorkflow;
  else workflows.push(objWorkflow);
  return { ...done, objWorkflow };
}

function saveMapping({ body, tenant }: Call): WorkflowReply {
  const { forms, mappings, workflows } = requestsOf(tenant);
  const { objWorkflowMappingInfo: sent } = body as {
    readonly objWorkflowMappingInfo: WorkflowMapping;
  };
  // `WorkflowOn` holds the code of a form. Both ends of the mapping must exist before it is
  // stored.
  const isKnown =
    forms.some(({ FormCode }) => FormCode === sent.WorkflowOn) &&
    workflows.some(({ WorkflowCode }) => WorkflowCode === sent.WorkflowCode);
  if (!isKnown) return refused;
  // Always adds a mapping with a new code, which overrides one in the request.
  mappings.push({ ...sent, WorkflowMappingCode: newCode('WFM') });
  return done;
}

function turn(call: Call): WorkflowReply {
  const { workflows } = requestsOf(call.tenant);
  const { IsActive, WorkflowCode } = recordIn(call);
  const at = workflows.findIndex((one) => one.WorkflowCode === WorkflowCode);
  const before = workflows[at];
  if (!before) return refused;
  // Takes nothing but `IsActive` from the request, so a partial record can't overwrite the name or
  // type. If it is null or missing, the state stays as it was.
  workflows[at] = { ...before, IsActive: IsActive ?? before.IsActive };
  return done;
}

export const workflowSubject: Subject = {
  pages,
  administrators: {
    [`POST ${workflow.WorkflowTypeList}`]: (): WorkflowTypeReply => ({
      objWorkflowTypeInfoList: types,
    }),
    [`POST ${workflow.WorkflowList}`]: onPages('view', pages, ({ tenant }): WorkflowListReply => ({
      objWorkflowList: requestsOf(tenant).workflows,
    })),
    [`POST ${workflow.WorkflowMappingList}`]: onPages(
      'view',
      pages,
      ({ tenant }): WorkflowMappingReply => ({
        objWorkflowMappingList: requestsOf(tenant).mappings,
      }),
    ),
    [`POST ${workflow.AddModifyWorkflow}`]: onPages('edit', pages, save),
    [`POST ${workflow.SaveWorkflowMapping}`]: onPages('edit', pages, saveMapping),
    [`POST ${workflow.ActivateDeactivateWorkflow}`]: onPages('edit', pages, turn),
    // Conditions and actions aren't kept in the store, so this request and the next three are
    // answered with empty lists.
    [`POST ${workflow.WorkflowConditionTypeList}`]: () => ({
      objWorkflowConditionTypeInfoList: [],
    }),
    [`POST ${workflow.WorkflowActionTypeList}`]: () => ({ objWorkflowActionTypeInfoList: [] }),
    [`POST ${workflow.GetWorkflowActions}`]: () => ({ objWorkflowActionList: [] }),
    [`POST ${workflow.GetWorkflowConditions}`]: () => ({ objWorkflowConditionList: [] }),
  },
};
