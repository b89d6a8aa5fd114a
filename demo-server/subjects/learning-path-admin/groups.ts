/*
 * Lets administrators list, save, fill, switch and delete groups of learning objects. The handlers
 * work on the tenant's one array of groups and change its objects in place. A group gets its id in
 * `save` and starts out empty, `fill` adds or removes its members, and `change` acts on several
 * groups at once.
 */
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { groupsOf, type Member } from '#demo-server/subjects/learning-path-admin/group-store';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { libraryOf, presentVersion } from '#demo-server/subjects/library/store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject, Tenant } from '#demo-server/world';
import {
  type GroupActionRequest,
  type GroupInterventionRow,
  type GroupMembershipRow,
  type InterventionGroupRecord,
  membershipReplies,
} from '#protocol/learning-path-admin/groups';
import { learningIntervention } from '#protocol/learning-path-admin/paths';

const pages = [
  page('interventions/groups', 'Learning paths', 'Groups'),
  page('interventions/addgroup', 'Learning paths', 'New group'),
];

/**
 * Members hold only a code and an id, so the name comes from the store of their kind. If the
 * object isn't found the name is empty, but the member is still listed.
 */
function nameOf(tenant: Tenant, [code, id]: Member): string {
  switch (code) {
    case 'ELEARN':
      return publishedOf(tenant).courses.get(id)?.seen.name ?? '';
    case 'ASSESSMENT':
      return publishedAssessments(tenant).all.find((one) => one.id === id)?.name ?? '';
    case 'LEARNINGPATH':
      return pathsOf(tenant).get(id)?.name ?? '';
    case 'DOCUMENT': {
      const document = libraryOf(tenant).documents.get(id);
      return (document && presentVersion(document)?.Document_Name) ?? '';
    }
  }
}

/**
 * Gives a row for each member, so a group without members doesn't appear.
 */
function listMembers({ tenant }: Call): GroupMembershipRow[] {
  return groupsOf(tenant).flatMap(({ id, members, name }) =>
    members.map((member) => ({
      LearningInterventionGroupID: id,
      GroupName: name,
      ObjectID: member[1],
      ObjectCode: member[0],
      ObjectName: nameOf(tenant, member),
    })),
  );
}

/** Saves a group. Several may have the same name. */
function save({ body, tenant }: Call): string {
  const sent = body as InterventionGroupRecord;
  const groups = groupsOf(tenant);
  const { active_Flag: isActive, description, name } = sent;
  const known = groups.find(({ id }) => id === sent.learningInterventionGroupID);
  // Only these three fields are overwritten; members and `isLinked` stay.
  if (known) Object.assign(known, { name, description, isActive });
  else {
    // Groups 1 and 2 lead to 3. The 0 covers an empty list, where the first id is 1. An id that
    // was sent but isn't known is not used.
    const id = Math.max(0, ...groups.map((group) => group.id)) + 1;
    groups.push({ id, name, description, isActive, members: [] });
  }
  return 'SUCCESS';
}

/** Adds objects to a group, or removes them. */
function fill({ body, tenant }: Call): string {
  const { LearningIntervention: rows } = body as {
    readonly LearningIntervention: readonly GroupInterventionRow[];
  };
  let reply: string = membershipReplies.LEARNINGINTERVENTIONASSIGN;
  for (const row of rows) {
    const group = groupsOf(tenant).find(({ id }) => id === row.LearningInterventionGroupID);
    // Ends at the first row that fails, while the changes of earlier rows remain.
    if (!group) return membershipReplies.MAPPINGNOTEXISTS;
    // `E-LEARN` becomes `ELEARN`, the form in which the store keeps codes. The case is left as
    // sent.
    const member = [row.ObjectCode.replace(/[- ]/g, ''), row.Ref_Object_ID] as unknown as Member;
    // Members are compared as text, such as `ELEARN,101`, since two arrays are never equal by
    // `===`. Taking out the old entry first means that assigning an object again moves it to the
    // end and doesn't double it.
    const others = group.members.filter((one) => one.join() !== member.join());
    if (row.Action === 'ASSIGN') group.members = [...others, member];
    else {
      if (others.length === group.members.length) return membershipReplies.MAPPINGNOTEXISTS;
      group.members = others;
      // One removal settles the reply, even if later rows assign.
      reply = membershipReplies.LEARNINGINTERVENTIODENASSIGN;
    }
  }
  return reply;
}

/** Acts on groups. Those that users have stay as they are. */
function change({ body, tenant }: Call) {
  const { Action, learningInterventionGroupIDs } = body as GroupActionRequest;
  const ids = learningInterventionGroupIDs.split(',').map(Number);
  const groups = groupsOf(tenant);
  const chosen = groups.filter(({ id }) => ids.includes(id));
  const linked = chosen.filter(({ isLinked }) => isLinked);
  // A single linked group stops the deletion of all that were chosen. Switching groups on or off
  // isn't held back by the link.
  if (Action === 'DELETE' && linked.length) {
    return [{ response: `${linked.map(({ name }) => name).join(', ')} is linked to users` }];
  }
  // `chosen` is an array of its own, so removing groups from the store doesn't make this loop skip
  // any.
  for (const group of chosen) {
    if (Action === 'DELETE') groups.splice(groups.indexOf(group), 1);
    else group.isActive = Action === 'ACTIVE';
  }
  const done = { ACTIVE: 'GROUPACTIVATED', DEACTIVE: 'GROUPDEACTIVATED', DELETE: 'GROUPDELETED' };
  return [{ response: done[Action] }];
}

const isDeletion = ({ body }: Call) => (body as GroupActionRequest).Action === 'DELETE';

export const groups: Subject = {
  pages,
  administrators: {
    [`GET ${learningIntervention.learningInterventionGroupList}`]: listMembers,
    [`POST ${learningIntervention.addlearningInterventionGroup}`]: onPages('edit', pages, save),
    [`POST ${learningIntervention.assignDeaasignInterventions}`]: onPages('edit', pages, fill),
    // The right that is needed depends on the action in the body, so `onPages` is applied for each
    // call and not once at the start.
    [`POST ${learningIntervention.learningInterventionActions}`]: (call) =>
      onPages(isDeletion(call) ? 'delete' : 'edit', pages, change)(call),
  },
};
