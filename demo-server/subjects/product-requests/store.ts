/*
 * Holds each tenant's product request data and makes the initial set. The order of construction
 * matters: forms come first, because mappings and enquiries are made from them, and workflows come
 * before the mappings that tie them to a form. Handlers change the returned arrays in place, so
 * they depend on `requestsOf` giving the same object for a tenant each time.
 */
import { perTenant } from '#demo-server/memory';
import { newCode } from '#demo-server/subjects/product-requests/codes';
import { demoEnquiries } from '#demo-server/subjects/product-requests/demo-enquiries';
import { demoForms } from '#demo-server/subjects/product-requests/demo-forms';
import type { StoredForm } from '#demo-server/subjects/product-requests/forms';
import type { ChecklistGroup, WorkflowMapping } from '#protocol/product-requests/administration';
import type { WorkflowRecord } from '#protocol/product-requests/administration';

/** The stages of the workflow, with their statuses. */
export const gateways = [
  { GatewayCode: 'GTW1', GatewayName: 'Enquiry', statuses: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10] },
  { GatewayCode: 'GTW2', GatewayName: 'Review', statuses: [11, 12, 13, 14, 19, 20, 21, 22, 23] },
  { GatewayCode: 'GTW3', GatewayName: 'Supplier', statuses: [15, 16, 17, 18, 24, 25, 26] },
  { GatewayCode: 'GTW4', GatewayName: 'Offer', statuses: [27, 28, 29, 30, 31] },
] as const;

/**
 * Four groups share a name, so seven names cover the 25 groups: the last, at index 24, gets
 * "Service".
 */
const groupNames = ['Papers', 'Safety', 'Samples', 'Prices', 'Packaging', 'Transport', 'Service'];

function demoGroups(): ChecklistGroup[] {
  return Array.from({ length: 25 }, (_, i) => {
    // The gateways take turns. Index 5 gives the second gateway and the second name, "Review:
    // safety", and is inactive, since 5 % 6 is 5. The remainder is always a valid index; the
    // fallback only satisfies the type checker.
    const { GatewayCode, GatewayName } = gateways[i % gateways.length] ?? gateways[0];
    const CheckListGroupName = `${GatewayName}: ${(groupNames[Math.floor(i / 4)] ?? '').toLowerCase()}`;
    return {
      CheckListGroupCode: String(i + 1),
      GatewayCode,
      CheckListGroupIdentifier: `CLG_${i + 1}`,
      CheckListGroupSequence: i + 1,
      CheckListGroupName,
      IsActive: i % 6 !== 5,
    };
  });
}

/** All data of a tenant's product requests. */
export const requestsOf = perTenant(({ accounts, domainID }) => {
  const forms: StoredForm[] = demoForms(domainID);
  // The last three of the 24 workflows are active, those at index 21 to 23.
  const workflows = Array.from({ length: 24 }, (_, i): WorkflowRecord => {
    const WorkflowName = i < 23 ? `New product, version ${i + 1}` : 'Without a form';
    const WorkflowIdentifier = `WKF_${WorkflowName.toUpperCase().replaceAll(' ', '_')}`;
    const WorkflowCode = newCode('WKF');
    return {
      WorkflowTypeCode: 'WFT1',
      WorkflowCode,
      WorkflowIdentifier,
      WorkflowName,
      IsActive: i > 20,
    };
  });
  // Leaves out the last workflow, "Without a form", so an active workflow without a mapping exists
  // as well. All others lead to the first form.
  const mappings = workflows.slice(0, 23).map(({ WorkflowCode }): WorkflowMapping => ({
    WorkflowMappingCode: newCode('WFM'),
    WorkflowCode: WorkflowCode ?? '',
    WorkflowOn: forms[0]?.FormCode ?? '',
  }));
  return {
    forms,
    workflows,
    mappings,
    groups: demoGroups(),
    enquiries: demoEnquiries(accounts, forms),
  };
});
