/*
 * Answers the administrators' requests about checklist groups: listing them, proposing and testing
 * names and numbers, saving, deleting and switching them on or off. All handlers work on the
 * tenant's one `groups` array from `requestsOf` and change it in place, so the next request sees
 * the result. Requests that change something reply with a status of 1 or 0 instead of throwing
 * when the group or its values don't fit. `save` repeats the tests for double names and numbers
 * that the client can also ask for beforehand.
 */
import { newCode } from '#demo-server/subjects/product-requests/codes';
import { gateways, requestsOf } from '#demo-server/subjects/product-requests/store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import {
  type ChecklistGroup,
  type ChecklistGroupReply,
  type ChecklistGroupRequest,
  groupSequenceFlag,
} from '#protocol/product-requests/administration';
import type { StatusReply } from '#protocol/product-requests/enquiries';
import { checkListgroup } from '#protocol/product-requests/paths';

const pages = [page('checklistgroups', 'Product requests', 'Checklist groups')];
const [refused, done] = [{ Status: 0 }, { Status: 1 }] as const;

const groupIn = ({ body }: Call) => (body as ChecklistGroupRequest).objChecklistGroup;

/** Whether another group of the tenant has this name or number. */
function isTaken({ tenant }: Call, test: (group: ChecklistGroup) => boolean, but = ''): boolean {
  // `but` leaves out the group that is being saved; otherwise saving it under its present name
  // would count as a double.
  return requestsOf(tenant).groups.some((one) => one.CheckListGroupCode !== but && test(one));
}

/**
 * Case doesn't matter, nor do blanks around the name asked for: " Hinges " is taken if a group is
 * called "hinges".
 */
const named = (name: string) => (group: ChecklistGroup) =>
  group.CheckListGroupName.toLowerCase() === name.trim().toLowerCase();
const numbered = (number: number) => (group: ChecklistGroup) =>
  group.CheckListGroupSequence === number;

/**
 * All checks come before the first change, so a refused request leaves the groups untouched.
 */
function save(call: Call): StatusReply {
  const { groups } = requestsOf(call.tenant);
  const sent = groupIn(call);
  const { CheckListGroupCode: code, CheckListGroupName, CheckListGroupSequence } = sent;
  const isDouble =
    isTaken(call, named(CheckListGroupName), code) ||
    isTaken(call, numbered(CheckListGroupSequence), code);
  const isKnown = gateways.some(({ GatewayCode }) => GatewayCode === sent.GatewayCode);
  if (isDouble || !isKnown || !CheckListGroupName.trim()) return refused;
  const at = groups.findIndex((one) => one.CheckListGroupCode === code);
  // A code that no group has is refused. Without this line, saving a group that was deleted
  // meanwhile would create it again under a new code.
  if (code && at < 0) return refused;
  // The new code and the active flag stand after the spread, so they replace whatever the client
  // sent. For a known group, the fields sent win and missing ones keep their stored values.
  if (at < 0) groups.push({ ...sent, CheckListGroupCode: newCode('CLG'), IsActive: true });
  else groups[at] = { ...groups[at], ...sent };
  return done;
}

/** An action on the group that the request names. */
function onGroup(act: (groups: ChecklistGroup[], at: number, sent: ChecklistGroup) => void) {
  // `act` runs only when the group was found, so `at` is a valid index. It must change the array
  // itself, since its result is ignored.
  return (call: Call): StatusReply => {
    const { groups } = requestsOf(call.tenant);
    const sent = groupIn(call);
    const at = groups.findIndex((one) => one.CheckListGroupCode === sent.CheckListGroupCode);
    if (at < 0) return refused;
    act(groups, at, sent);
    return done;
  };
}

export const checklistGroups: Subject = {
  pages,
  administrators: {
    [`GET ${checkListgroup.getChecklistGroupDetails}`]: onPages(
      'view',
      pages,
      ({ query, tenant }): ChecklistGroupReply => {
        const code = query.get('ChecklistGroupCode');
        const { groups } = requestsOf(tenant);
        // Without a code all groups are listed, and an unknown code gives an empty list.
        // `toSorted` works on a copy, so the stored order stays as it is.
        const objChecklistGroup = groups
          .filter((one) => !code || one.CheckListGroupCode === code)
          .toSorted((one, other) => one.CheckListGroupSequence - other.CheckListGroupSequence);
        return { objChecklistGroup };
      },
    ),
    [`GET ${checkListgroup.getGatewayDetails}`]: () => ({
      objGatewayInfoList: gateways.map(({ GatewayCode, GatewayName }) => ({
        GatewayCode,
        GatewayName,
      })),
    }),
    [`GET ${checkListgroup.getAvailableSequenceNumber}`]: ({ query, tenant }) => {
      const { groups } = requestsOf(tenant);
      const taken =
        query.get('Flag') === groupSequenceFlag
          ? groups.map((one) => one.CheckListGroupSequence)
          : gateways.map((_, i) => i + 1);
      // One more than the highest number: 1, 2 and 5 give 6, so gaps aren't filled. The 0 makes
      // the first number 1 when there are none yet.
      return { SequenceNumber: Math.max(0, ...taken) + 1 };
    },
    // Status 1 means that the name is free. No group is left out here, so a group's own present
    // name counts as taken.
    [`GET ${checkListgroup.validateChecklistGroupName}`]: (call) => ({
      Status: isTaken(call, named(call.query.get('checklistGroupName') ?? '')) ? 0 : 1,
    }),
    [`GET ${checkListgroup.validateChecklistGroupSequence}`]: (call) => ({
      Status: isTaken(call, numbered(Number(call.query.get('SeqNumber')))) ? 0 : 1,
    }),
    [`POST ${checkListgroup.saveChecklistGroup}`]: onPages('edit', pages, save),
    [`POST ${checkListgroup.deleteChecklistGroup}`]: onPages(
      'delete',
      pages,
      onGroup((groups, at) => void groups.splice(at, 1)),
    ),
    [`POST ${checkListgroup.activateDeactivateChecklistGroup}`]: onPages(
      'edit',
      pages,
      onGroup((groups, at, { IsActive }) => {
        const group = groups[at];
        // The flag sent is used; if there is none the stored one stays, and a group without either
        // becomes active.
        if (group) groups[at] = { ...group, IsActive: IsActive ?? group.IsActive ?? true };
      }),
    ),
  },
};
