/*
 * Handles the trainings that people request themselves and those that their roles call for.
 * Requests are stored together with their decision. Needs that come from roles are worked out anew
 * for each report from the role mappings, and only the decisions on them are stored. The report
 * joins both kinds, and a posted decision goes to the person's latest request if there is one,
 * otherwise to the need from his role. Both stores belong to the object that needsOf gives for a
 * tenant.
 */
import { perTenant } from '#demo-server/memory';
import { everybody } from '#demo-server/subjects/classroom/batches';
import { trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import {
  designationOf,
  rolesOf,
  roleTrainingsOf,
} from '#demo-server/subjects/competencies/needs-analysis';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject, Tenant } from '#demo-server/world';
import { workbook, workbookType } from '#demo-server/workbook';
import type { Outcome } from '#protocol/classroom/masters';
import {
  type LnaReportRow,
  type LnaUploadResultRow,
  type RequestedTrainingRow,
  type TrainingDecision,
  type TrainingDecisions,
  type TrainingWishes,
  wishesTaken,
} from '#protocol/competencies/needs-analysis';
import { LNA } from '#protocol/competencies/paths';

const pages = [page('lna/report', 'Competencies', 'Decide on trainings')];

interface Decision {
  /**
   * It is '0' until somebody decides, then 'Accepted' or 'Rejected'.
   */
  readonly status: string;
  readonly remark: string;
}

interface TrainingRequest {
  readonly userCode: string;
  readonly trainingID: number;
  /**
   * Replaced as a whole when somebody decides, never changed inside.
   */
  decision: Decision;
}

/**
 * Many requests share this one object. That works because deciding puts another object in its
 * place; writing into it would change all open requests at once.
 */
const undecided: Decision = { status: '0', remark: '' };

interface Needs {
  /** The trainings that people have requested, newest last. */
  readonly requests: TrainingRequest[];
  /** Decisions on trainings that people need for their roles, by user and training. */
  readonly decisions: Map<string, Decision>;
}

/**
 * By the name of the training, which has to match the tenant's list exactly.
 */
const seeds: Readonly<Record<string, Decision>> = {
  'Charts and compasses': undecided,
  'Hearing people out': { status: 'Accepted', remark: 'From next month' },
  'Talks before many': { status: 'Rejected', remark: 'Ask again next year' },
};

/**
 * The seeded requests all belong to one learner. A name that the tenant doesn't offer gets the id
 * 0, and requestRows leaves out requests whose training it can't find.
 */
export const needsOf = perTenant((tenant): Needs => {
  const trainings = trainingNamesOf(tenant);
  const requests = Object.entries(seeds).map(([training, decision]) => ({
    userCode: 'learner',
    trainingID: trainings.find(({ name }) => name === training)?.id ?? 0,
    decision,
  }));
  return { requests, decisions: new Map() };
});

/**
 * Gives "learner 12" for training 12. The pairs of roleTrainingsOf look alike but begin with the
 * id of a role, so the two kinds of keys can't be exchanged.
 */
const keyOf = (userCode: string, trainingID: number) => `${userCode} ${trainingID}`;

function requestRows(tenant: Tenant): RequestedTrainingRow[] {
  // Both maps are built once for all rows, which spares a search through the trainings and the
  // people for each request.
  const trainings = new Map(trainingNamesOf(tenant).map(({ id, name }) => [id, name]));
  const people = new Map(everybody(tenant).map(({ person }) => [person.UserCode, person]));
  return needsOf(tenant).requests.flatMap(({ decision, trainingID, userCode }) => {
    const TrainingName = trainings.get(trainingID);
    // The request stays stored and is only left out of the rows. A person who can't be found keeps
    // his row, with an empty name.
    if (!TrainingName) return [];
    return {
      UserCode: userCode,
      UserName: people.get(userCode)?.full_name ?? '',
      TrainingName,
      RequestStatus: decision.status,
      AdminRemark: decision.remark,
    };
  });
}

const ownRequests = ({ account, tenant }: Call) =>
  requestRows(tenant).filter(({ UserCode }) => UserCode === account?.person.UserCode);

/** Requests trainings: all of them or none. Each must be offered, and not be requested already. */
function request({ account, body, tenant }: Call): Outcome[] {
  const userCode = account?.person.UserCode ?? '';
  // "4,7" becomes 4 and 7. Text that isn't a number becomes NaN, which equals no id, so the whole
  // request is turned down below.
  const ids = (body as TrainingWishes).TrainingIDs.split(',').map(Number);
  const { requests } = needsOf(tenant);
  const isOffered = (id: number) =>
    trainingNamesOf(tenant).some((one) => one.id === id && one.isActive && one.isForNeeds);
  if (!ids.every(isOffered)) return [{ response: 'Training not found' }];
  // Only an undecided request stands in the way. After an acceptance or a rejection the same
  // training can be requested again, which adds another entry beside the old one.
  const isOpen = requests.some(
    (one) =>
      one.userCode === userCode && ids.includes(one.trainingID) && one.decision.status === '0',
  );
  if (isOpen) return [{ response: 'Training is requested already' }];
  // New requests have to go to the end, because decide takes the last match as the current one.
  requests.push(...ids.map((trainingID) => ({ userCode, trainingID, decision: undecided })));
  return [{ response: wishesTaken }];
}

/**
 * The trainings that people need for their roles, and those that they have requested, unless
 * refused.
 */
function report({ tenant }: Call): LnaReportRow[] {
  const { decisions } = needsOf(tenant);
  // The ids are turned into text because the pairs below are split from text. With numbers as
  // keys, no lookup would match.
  const trainings = new Map(trainingNamesOf(tenant).map((one) => [String(one.id), one]));
  const roles = new Map(rolesOf(tenant).map(({ roleID, roleName }) => [String(roleID), roleName]));
  // A pair such as "501 12" becomes one row for each person in role 501. If training 12 is gone,
  // the pair gives no rows.
  const mapped = [...roleTrainingsOf(tenant)].flatMap((pair) => {
    const [roleID = '', trainingID = ''] = pair.split(' ');
    const training = trainings.get(trainingID);
    if (!training) return [];
    // People are linked to a role by its name, not its id: their designation has to equal it.
    return everybody(tenant)
      .filter((one) => designationOf(one) === roles.get(roleID))
      .map(({ person }): LnaReportRow => {
        // Nothing is stored for a need until somebody decides, so a missing entry means that it is
        // open.
        const { remark, status } = decisions.get(keyOf(person.UserCode, training.id)) ?? undecided;
        return {
          UserCode: person.UserCode,
          UserName: person.full_name,
          TrainingName: training.name,
          ReportType: 'Assigned',
          RequestStatus: status,
          AdminRemark: remark,
        };
      });
  });
  // Rejected requests are dropped here, while rejected needs from roles stay in the rows above. An
  // open request is reported as 'Self', an accepted one as 'Assigned' like the needs from roles.
  const asked = requestRows(tenant)
    .filter(({ RequestStatus }) => RequestStatus !== 'Rejected')
    .map((row) => ({
      ...row,
      ReportType: row.RequestStatus === '0' ? 'Self' : 'Assigned',
    }));
  return [...mapped, ...asked];
}

function decide(tenant: Tenant, sent: TrainingDecision): LnaUploadResultRow {
  const { TrainingName, UserCode } = sent;
  // Any text with "accept" in it counts, in capitals or not, such as "Accept" or " ACCEPTED ".
  // Everything else is a rejection, so " REJECT " and an empty cell have the same effect.
  const status = /accept/i.test(sent.AdminStatus) ? 'Accepted' : 'Rejected';
  const decision = { status, remark: sent.AdminRemark };
  const training = trainingNamesOf(tenant).find(({ name }) => name === TrainingName);
  const account = everybody(tenant).find(({ person }) => person.UserCode === UserCode);
  if (!training || !account) return { Response: 'User or training not found', TrainingName };
  const { decisions, requests } = needsOf(tenant);
  // Takes the newest request, as somebody may have asked again after a rejection. Older ones keep
  // their decisions.
  const asked = requests.findLast(
    (one) => one.userCode === UserCode && one.trainingID === training.id,
  );
  const role = rolesOf(tenant).find(({ roleName }) => roleName === designationOf(account));
  // Rebuilds the key in the form in which the position sheets add it, role id first.
  const isMapped = roleTrainingsOf(tenant).has(`${role?.roleID ?? 0} ${training.id}`);
  // A request goes before the role: if the training is both requested and mapped, only the request
  // gets the decision, and the row from the role keeps its status.
  if (asked) asked.decision = decision;
  else if (isMapped) decisions.set(keyOf(UserCode, training.id), decision);
  else return { Response: 'NoMappingIsExists', TrainingName };
  // Says that the decision was stored. Rejections get the same text.
  return { Response: 'TrainingAccepted', TrainingName };
}

/**
 * Rows are applied in order, so if two name the same user and training, the later one holds.
 */
const decideAll = ({ body, tenant }: Call) =>
  (body as TrainingDecisions).training.map((row) => decide(tenant, row));

const columns = ['UserCode', 'TrainingName', 'Status', 'Remark'];
const filled = [
  columns,
  ['learner', 'Charts and compasses', 'Accept', 'From next month'],
  ['learner', 'Lifting, part-time', ' REJECT ', 'He knows it already'],
];
const book = (...args: Parameters<typeof workbook>) => ({
  type: workbookType,
  bytes: workbook(...args),
});

export const trainingRequests: Subject = {
  pages,
  users: {
    [`GET ${LNA.GetRequestedTraining}`]: ownRequests,
    [`POST ${LNA.PostRequestNewTraining}`]: request,
  },
  administrators: {
    [`GET ${LNA.GetReporAssingedtData}`]: onPages('view', pages, report),
    [`GET ${LNA.GetReportRequestedData}`]: onPages('view', pages, ({ tenant }) =>
      requestRows(tenant),
    ),
    [`POST ${LNA.PostTrainingAcceptanceExcel}`]: onPages('edit', pages, decideAll),
  },
  beside: {
    'GET /Download/LNADecisions.xlsx': () => book('Decisions', filled),
    /**
     * A sheet to try, with a row without a remark, and an empty row. Its second sheet has no
     * mistakes.
     */
    'GET /Download/LNADecisionMistakes.xlsx': () =>
      book(
        'Mistakes',
        [columns, [], ['learner', 'Charts and compasses', 'Accept', ' ']],
        ['Sound', filled],
      ),
  },
};
