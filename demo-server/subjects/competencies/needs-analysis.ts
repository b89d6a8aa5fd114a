/*
 * Answers the requests of the needs analysis: which trainings belong to which competencies, and
 * which trainings each role needs. Trainings come from the classroom masters, competencies and
 * colors from the framework, and roles from the user master "Designation", so this code stores
 * only the pairs of role and training. Those pairs live in the set of roleTrainingsOf, which
 * mapRoles extends and roleTrainings reads. The subject at the end ties the handlers to paths and
 * puts those for administrators behind the rights of a page.
 */
import { perTenant } from '#demo-server/memory';
import { everybody } from '#demo-server/subjects/classroom/batches';
import {
  deleteTrainingNames,
  saveTraining,
  trainingNamesOf,
} from '#demo-server/subjects/classroom/masters';
import { frameworkOf } from '#demo-server/subjects/competencies/framework';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { maySee, onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { mastersOf } from '#demo-server/subjects/users/masters';
import type { Call, Subject, Tenant } from '#demo-server/world';
import type { Outcome } from '#protocol/classroom/masters';
import type {
  NeededTrainingRecord,
  RoleHolder,
  RoleRow,
  RoleTrainingRecord,
  RoleTrainingRow,
  TrainingRow,
} from '#protocol/competencies/needs-analysis';
import { LNA } from '#protocol/competencies/paths';
import { numberOf } from '#protocol/number-of';

/**
 * Each group of pages guards its own requests, so the right to edit trainings doesn't include
 * mapping them to roles.
 */
const pages = {
  trainings: [page('lna/trainings', 'Competencies', 'Trainings by competencies')],
  roles: [page('lna/roletraining', 'Competencies', 'Trainings for roles')],
};
const both = [...pages.trainings, ...pages.roles];

/**
 * The trainings of the needs analysis: all for its administrators, for others those that can be
 * requested.
 */
function trainingRows(call: Call): TrainingRow[] {
  const { tenant } = call;
  const { competencies, types } = frameworkOf(tenant);
  // Indexed by code, so that each training finds its competencies without a search through the
  // list.
  const known = new Map(competencies.map((one) => [one.Competency_Code, one]));
  const colors = new Map(types.map((type) => [type.Competency_Type_Code, type.Color ?? '']));
  // The right to see either page is enough to get the full list, including inactive trainings and
  // those that aren't meant for the needs analysis.
  const keepsThem = maySee(both, call);
  const offered = trainingNamesOf(tenant).filter(
    ({ isActive, isForNeeds }) => keepsThem || (isActive && isForNeeds),
  );
  // The ids are one text with commas. Splitting an empty text gives one empty part, which
  // filter(Boolean) drops, so such a training gets an empty list. An id that the framework doesn't
  // know is shown as its own name, without a color.
  return offered.map((one) => ({
    trainingID: one.id,
    trainingName: one.name,
    description: one.description,
    categoryID: one.categoryID,
    competencyTypeCode: one.competencyTypeCode,
    IsActive: one.isActive,
    applicableForLNA: one.isForNeeds,
    competency: one.competencyIDs
      .split(',')
      .filter(Boolean)
      .map((competencyCode) => ({
        competencyCode,
        competencyName: known.get(competencyCode)?.Competency_Name ?? competencyCode,
        competencyColor: colors.get(known.get(competencyCode)?.Competency_Type_Code ?? '') ?? '',
      })),
  }));
}

function keepTraining({ body, tenant }: Call): Outcome[] {
  const sent = body as NeededTrainingRecord;
  const name = sent.name.trim();
  // A name of spaces alone counts as empty. This returns before saveTraining, so nothing is
  // changed.
  if (!name || !sent.competencyIDs) return [{ response: 'Nothing was saved' }];
  // The optional fields get a 0 or an empty text, so saveTraining receives a value for each of
  // them.
  const response = saveTraining(tenant, {
    id: numberOf(sent.trainingID),
    name,
    categoryID: numberOf(sent.categoryID ?? 0),
    competencyIDs: sent.competencyIDs,
    competencyTypeCode: sent.competencyTypeCode ?? '',
    description: sent.description ?? '',
    isActive: sent.isActive,
    isForNeeds: sent.applicableForLNA,
  });
  return [{ response }];
}

/** The roles in the company, which are the values of the user master "Designation". */
export function rolesOf(tenant: Tenant): RoleRow[] {
  // Without that user master there are no roles, and the result is an empty list.
  const designations = mastersOf(tenant).find(({ KeyName }) => KeyName === 'Designation');
  return (designations?.FilterCol ?? []).map(({ MasterDataID, MasterDataName }) => ({
    roleID: MasterDataID,
    roleName: MasterDataName,
  }));
}

/**
 * Gives the name of the designation, not its id, and an empty text if the person has none. Callers
 * match it with roleName.
 */
export const designationOf = ({ person }: Tenant['accounts'][number]) =>
  person.UserMasters.find(({ UserMaster_Name }) => UserMaster_Name === 'Designation')
    ?.UserMasterData_Name ?? '';

/**
 * Without a UserCode it lists all roles, otherwise only the role that this user holds. An unknown
 * code finds nobody and so gives an empty list.
 */
function roleRows({ query, tenant }: Call): RoleRow[] {
  const code = query.get('UserCode');
  const own = everybody(tenant)
    .filter(({ person }) => person.UserCode === code)
    .map(designationOf);
  return rolesOf(tenant).filter(({ roleName }) => !code || own.includes(roleName));
}

function roleHolders({ query, tenant }: Call): RoleHolder[] {
  // Stays undefined if the parameter is missing, and then equals no text, so nobody is found.
  const wanted = query.get('UserCodeOrEmail')?.trim().toLowerCase();
  // The code or the address must match as a whole, in any case; parts of them find nothing.
  return everybody(tenant)
    .filter(({ person }) =>
      [person.UserCode, person.Email].some((text) => text.toLowerCase() === wanted),
    )
    .map((account) => ({
      userCode: account.person.UserCode,
      userName: `${account.person.FirstName} ${account.person.LastName}`,
      emailID: account.person.Email,
      designation: designationOf(account),
    }));
}

/** The trainings that each role needs, as pairs of ids. */
export const roleTrainingsOf = perTenant((tenant): Set<string> => {
  const trainings = trainingNamesOf(tenant);
  // The keys are names of designations, the values names of trainings. Both must match the other
  // masters exactly to be found.
  const plans = { 'Crane operator': 'Lifting, part-time', Planner: 'Berth plans' };
  const pairs = Object.entries(plans).map(([role, training]) => {
    const { roleID = 0 } = rolesOf(tenant).find(({ roleName }) => roleName === role) ?? {};
    // A pair is "roleID trainingID", with a space between. A name that wasn't found gives 0, and
    // roleTrainings leaves a pair out if either id is unknown.
    return `${roleID} ${trainings.find(({ name }) => name === training)?.id ?? 0}`;
  });
  return new Set(pairs);
});

function roleTrainings({ tenant }: Call): RoleTrainingRow[] {
  // The keys are texts, because the ids that are cut out of a pair are texts too.
  const roles = new Map(rolesOf(tenant).map((role) => [String(role.roleID), role]));
  const trainings = new Map(trainingNamesOf(tenant).map((one) => [String(one.id), one]));
  return [...roleTrainingsOf(tenant)].flatMap((pair) => {
    const [roleID = '', trainingID = ''] = pair.split(' ');
    const [role, training] = [roles.get(roleID), trainings.get(trainingID)];
    // Pairs stay in the set when their training or role is deleted, so they are skipped here;
    // flatMap drops the empty array.
    if (!role || !training) return [];
    return { ...role, trainingID: training.id, trainingName: training.name };
  });
}

/**
 * Adds pairs and removes none, so earlier trainings of a role stay.
 */
function mapRoles({ body, tenant }: Call): string {
  const { RolesIDs, TrainingIDs } = body as RoleTrainingRecord;
  const [roles, trainings] = [RolesIDs.split(','), TrainingIDs.split(',')];
  const known = {
    roles: rolesOf(tenant).map(({ roleID }) => String(roleID)),
    trainings: trainingNamesOf(tenant).map(({ id }) => String(id)),
  };
  // All ids are checked before the first pair is added, so one unknown id leaves the set
  // unchanged. An empty text splits into one empty id, which is unknown as well.
  const areKnown =
    roles.every((id) => known.roles.includes(id)) &&
    trainings.every((id) => known.trainings.includes(id));
  if (!areKnown) return 'Training not found';
  const mapped = roleTrainingsOf(tenant);
  // Pairs each role with each training: roles "1,2" and trainings "5,6" give "1 5", "1 6", "2 5"
  // and "2 6". The set ignores pairs that it already has.
  for (const role of roles) for (const training of trainings) mapped.add(`${role} ${training}`);
  return 'Training Assing successfully!!';
}

/**
 * Any user may ask for the list of trainings, since trainingRows itself narrows it by the caller's
 * rights.
 */
export const needsAnalysis: Subject = {
  pages: both,
  users: { [`GET ${LNA.GetTrainingList}`]: trainingRows },
  administrators: {
    [`POST ${LNA.PostTraining}`]: onPages('edit', pages.trainings, keepTraining),
    [`POST ${LNA.DeleteTraining}`]: onPages('delete', pages.trainings, deleteTrainingNames),
    [`GET ${LNA.GettRole}`]: onPages('view', pages.roles, roleRows),
    [`GET ${LNA.GetUserDetails}`]: onPages('view', pages.roles, roleHolders),
    [`GET ${LNA.GetAssignedTrainingList}`]: onPages('view', pages.roles, roleTrainings),
    [`POST ${LNA.PostRoleTraining}`]: onPages('edit', pages.roles, mapRoles),
  },
};
