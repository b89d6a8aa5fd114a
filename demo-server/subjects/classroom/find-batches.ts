/*
 * Searches a tenant's batches for the administrators' list and for the training report, and
 * activates, deactivates or deletes them. Both searches turn the sent filters into rules; `found`
 * then gathers the facts of the batches, keeps those that pass every rule and builds their rows. A
 * filter that was left empty becomes a rule that passes everything. Facts are worked out anew for
 * each search and not stored, so nothing has to be refreshed after a change.
 */
import {
  batchesOf,
  type DemoBatch,
  everybody,
  seatsTaken,
} from '#demo-server/subjects/classroom/batches';
import { categoriesOf, trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { planningPages } from '#demo-server/subjects/classroom/planners';
import { firstType, plansOf } from '#demo-server/subjects/classroom/plans';
import { bookingOf, placeOf, roomsOf } from '#demo-server/subjects/classroom/venues';
import { definitionsOf } from '#demo-server/subjects/users/definitions';
import { mastersOf } from '#demo-server/subjects/users/masters';
import type { Call, Subject, Tenant } from '#demo-server/world';
import {
  newBatch,
  type TrainingBatchData,
  type TrainingBatchSearchRow,
} from '#protocol/classroom/batches';
import {
  type BatchActionRecord,
  type BatchActionReply,
  classroomTrainingModuleKeys as paths,
} from '#protocol/classroom/paths';
import { dayText, yearFirst } from '#protocol/dates';

/** What filters compare of a batch. */
interface Facts {
  readonly batch: DemoBatch;
  readonly plan: TrainingBatchData;
  /**
   * 0 if no training name matches the name of the batch.
   */
  readonly nameID: number;
  readonly categoryID: number;
  readonly venueID: number;
  readonly status: string;
  readonly trainers: readonly { readonly code: string; readonly name: string }[];
  /** The values of its participants in the user masters. */
  readonly masters: ReadonlySet<string>;
}

/** The status of a batch, which follows from its days and answers. */
function statusOf({ isOff, participants, sessions }: DemoBatch): string {
  // The order of these checks matters. A cancelled batch stays cancelled whatever its days say,
  // and a batch without sessions has to leave before `some`, which is false for an empty list and
  // would make it expired.
  if (isOff) return 'Cancelled';
  if (!sessions.length) return 'Configure';
  // One session that ends in the future is enough: with two of three sessions over, the batch is
  // still available.
  if (sessions.some(({ end }) => end.getTime() > Date.now())) return 'Available';
  // Only the number of entries counts, not what they say about the participant.
  const wasGiven = [...participants.values()].some(({ attendance }) => attendance.size);
  return wasGiven ? 'Completed' : 'Expired';
}

/**
 * Builds the lookups once, then reads them for each batch. A batch is tied to its training name by
 * the text of the name, not by an id, so a renamed training must rename its batches, too, as
 * `saveTraining` does.
 */
function factsOf(tenant: Tenant): Facts[] {
  const names = new Map(trainingNamesOf(tenant).map((one) => [one.name, one]));
  const rooms = new Map(roomsOf(tenant).map((room) => [placeOf(room), room.id]));
  const people = new Map(everybody(tenant).map(({ person }) => [person.id, person]));
  // A value may have several parents, and `withParents` climbs them by recursion. They must not
  // form a circle, or it would never end.
  const parentsOf = new Map(definitionsOf(tenant).values.map(({ id, parents }) => [id, parents]));
  /** A value with those above it: who lives in a city lives in its country, too. */
  const withParents = (id: string): string[] => [
    id,
    ...(parentsOf.get(id) ?? []).flatMap(withParents),
  ];
  return batchesOf(tenant).map((batch) => {
    // A batch without a saved plan gets a blank one, so that the rules can read a plan in any
    // case.
    const plan = plansOf(tenant).get(batch.id) ?? {
      ...newBatch,
      language_ID: 1,
      trainingType: firstType(batch),
    };
    const name = names.get(batch.name);
    // Values of the trainers count as well as those of the participants.
    const own = [...batch.participants.keys(), ...batch.trainers.keys()];
    // The category of the plan goes before that of the training name. `??` passes over a missing
    // category only, so a plan with category 0 ends at 1 and doesn't take the one of the name. The
    // venue is that of the first session; without sessions, or with a place that is none of the
    // rooms, it is 0.
    return {
      batch,
      plan,
      nameID: name?.id ?? 0,
      categoryID: (plan.categoryID ?? name?.categoryID) || 1,
      venueID: rooms.get(batch.sessions[0]?.venue ?? '') ?? 0,
      status: statusOf(batch),
      trainers: [...batch.trainers.keys()].flatMap((id) => {
        // Trainers who aren't among the tenant's people are left out, so they appear neither in
        // filters nor in rows.
        const person = people.get(id);
        return person ? { code: person.UserCode, name: person.full_name } : [];
      }),
      masters: new Set(
        own.flatMap((id) =>
          (people.get(id)?.UserMasters ?? []).flatMap((one) =>
            withParents(String(one.Ref_UserMasterData_ID)),
          ),
        ),
      ),
    };
  });
}

/**
 * Writes `BatchID` in the same form that the filter in `search` compares, so what a row shows can
 * be searched for. In `batchTiming` the two ids come after the spread booking and win over fields
 * of the same name.
 */
function rowOf(facts: Facts, categories: ReadonlyMap<number, string>): TrainingBatchSearchRow {
  const { batch, plan, status, trainers } = facts;
  return {
    TrainingBatchID: batch.id,
    BatchID: `B-${batch.id}`,
    TrainingName: batch.name,
    BatchName: batch.name,
    BatchStatus: status,
    VenueName: batch.sessions[0]?.venue ?? '',
    TrainerName: trainers.map(({ name }) => name).join(', '),
    SessionCount: batch.sessions.length,
    Capacity: batch.seats,
    SeatsTaken: seatsTaken(batch),
    IsMandatory: plan.isTrainingMandatory ? 'Yes' : 'No',
    TrainingBatchType: plan.trainingBatchType,
    CategoryName: categories.get(facts.categoryID) ?? '',
    batchTiming: batch.sessions.map((session) => ({
      ...bookingOf(batch, session),
      TrainingBatchID: batch.id,
      timing_ID: session.timingID,
    })),
  };
}

/**
 * One filter, ready to be asked about any batch. What was sent is parsed once, when the rule is
 * made, and not again for each batch.
 */
type Rule = (facts: Facts) => boolean;

/**
 * Anything else, such as a missing field or a list, becomes an empty text, which `oneOf` and
 * `holds` take as no filter.
 */
const textOf = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

const everything: Rule = () => true;

/**
 * Returns whether the batch has one of these ids, joined by ",". Without ids every batch passes.
 */
function oneOf(ids: unknown, own: (facts: Facts) => readonly unknown[]): Rule {
  // "0,4,7" leaves 4 and 7, while "0", "All" or an empty text leaves nothing and so filters
  // nothing. Ids are compared as texts, so numbers and words such as a status work alike.
  const wanted = textOf(ids)
    .split(',')
    .filter((id) => id && id !== '0' && id !== 'All');
  return wanted.length
    ? (facts) => own(facts).some((id) => wanted.includes(String(id)))
    : everything;
}

/**
 * Looks for a part of a text, whatever its case: " b-1 " finds B-1 and B-12. An empty word or "0"
 * filters nothing.
 */
function holds(word: unknown, own: (facts: Facts) => readonly string[]): Rule {
  const wanted = textOf(word).trim().toLowerCase();
  return wanted && wanted !== '0'
    ? (facts) => own(facts).some((text) => text.toLowerCase().includes(wanted))
    : everything;
}

/** Returns whether a session begins between two days, which are included. */
function between(from: string, to: string, side: 'end' | 'start' = 'start'): Rule {
  // Both days are needed: if either comes out empty, every batch passes. They take the same form
  // as the days of the sessions, because the comparison below is one of texts.
  const [first, last] = [yearFirst(from), yearFirst(to)].map((day) => day && dayText(day));
  return first && last
    ? ({ batch }) =>
        batch.sessions.some((session) => {
          // With `side` as "end", the day on which the session ends is compared instead. A single
          // session in the range is enough for the batch.
          const day = dayText(session[side]);
          return day >= first && day <= last;
        })
    : everything;
}

/**
 * Both ends are included: from 2 to 4, a batch with 4 passes and one with 5 doesn't. A missing
 * value gives NaN and an empty one 0; if both ends are like that, every batch passes.
 */
function within(from: unknown, to: unknown, own: (facts: Facts) => number): Rule {
  const [least, most] = [Number(from), Number(to)];
  return least || most ? (facts) => own(facts) >= least && own(facts) <= most : everything;
}

/**
 * Rules are joined by "and", and rows are built only for the batches that are left.
 */
function found(tenant: Tenant, rules: readonly Rule[]): TrainingBatchSearchRow[] {
  const categories = new Map(categoriesOf(tenant).map(({ id, name }) => [id, name]));
  return factsOf(tenant)
    .filter((facts) => rules.every((rule) => rule(facts)))
    .map((facts) => rowOf(facts, categories));
}

/**
 * Assessments before and after the training count alike, whichever session they belong to.
 */
const assessmentsOf = ({ batch }: Facts) =>
  [...batch.preAssess, ...batch.postAssess].map(({ AssessmentID }) => AssessmentID);

function search(call: Call): TrainingBatchSearchRow[] {
  const asked = (name: string) => call.query.get(name) ?? '';
  const byCode = asked('SearchBy') === 'USERCODE';
  // "1" asks for mandatory trainings, "ALL" or nothing for any, and every other value for those
  // that aren't mandatory.
  const mandatory = asked('IsMandatory') || 'ALL';
  const type = asked('TrainingBatchType') || 'ALL';
  // The ticked values of all user masters arrive in one list. It is split by master below, because
  // values of one master are alternatives while different masters must all match: with two cities
  // and one department ticked, a batch needs either city and that department.
  const ids = asked('MasterIDs').split(',');
  return found(call.tenant, [
    ...mastersOf(call.tenant).map(({ FilterCol }) => {
      // If none of this master's values is ticked, the joined text is empty and its rule passes
      // everything.
      const own = new Set(FilterCol.map(({ MasterDataID }) => String(MasterDataID)));
      const ticked = ids.filter((id) => own.has(id));
      return oneOf(ticked.join(), ({ masters }) => [...masters]);
    }),
    oneOf(asked('CategoryIDs'), ({ categoryID }) => [categoryID]),
    oneOf(asked('TrainingIDs'), ({ nameID }) => [nameID]),
    oneOf(asked('VenueIDs'), ({ venueID }) => [venueID]),
    holds(asked('TrainerCodeOrName'), ({ trainers }) =>
      trainers.map(({ code, name }) => (byCode ? code : name)),
    ),
    oneOf(asked('TrainingType'), ({ plan }) => [plan.trainingType]),
    oneOf(asked('AssessIDs'), assessmentsOf),
    holds(asked('BatchID'), ({ batch }) => [`B-${batch.id}`]),
    oneOf(asked('BatchStatus'), ({ status }) => [status]),
    between(asked('FrmDate'), asked('ToDate')),
    ({ plan }) => mandatory === 'ALL' || plan.isTrainingMandatory === (mandatory === '1'),
    ({ plan }) => type === 'ALL' || plan.trainingBatchType === type,
  ]);
}

/** The batches that pass the filters of the training report. */
export function wantedBatches(
  tenant: Tenant,
  sent: Readonly<Record<string, unknown>>,
): TrainingBatchSearchRow[] {
  // A range comes as one text, its two days parted by a hyphen with spaces around it. Hyphens
  // inside a day don't split it. A missing range gives two empty texts, hence no filter.
  const days = (name: string) => {
    const [from = '', to = ''] = textOf(sent[name]).split(' - ');
    return [from, to] as const;
  };
  // Each rule looks at the sessions by itself: one session may meet the range of start days and
  // another the range of end days, and the batch still passes.
  return found(tenant, [
    oneOf(sent['TrainingName'], ({ nameID }) => [nameID]),
    oneOf(sent['TrainingCategory'], ({ categoryID }) => [categoryID]),
    oneOf(sent['VenueDetails'], ({ venueID }) => [venueID]),
    oneOf(sent['Language'], ({ plan }) => [plan.language_ID]),
    oneOf(sent['SelectAssessment'], assessmentsOf),
    oneOf(sent['TrainingStatus'], ({ status }) => [status]),
    oneOf(sent['UserFeedback'], ({ batch }) => [batch.formID]),
    oneOf(sent['ManagerFeedback'], ({ plan }) => plan.managerFeedback.map((one) => one.Ref_ff_ID)),
    oneOf(sent['TrainerFeedback'], ({ plan }) => [plan.trainerFeedbackFormID]),
    oneOf(sent['LibraryDoc'], ({ plan }) =>
      plan.trainingDocuments.map(({ trainingDocumentID }) => trainingDocumentID),
    ),
    holds(sent['BatchName'], ({ batch }) => [batch.name]),
    holds(sent['TrainerName'], ({ trainers }) => trainers.map(({ name }) => name)),
    holds(sent['Agenda'], ({ batch, plan }) => [batch.description, plan.agenda]),
    between(...days('TrainingStartDate')),
    between(...days('TrainingEndDate'), 'end'),
    within(
      sent['TrainingSessionFrom'],
      sent['TrainingSessionTo'],
      ({ batch }) => batch.sessions.length,
    ),
    within(sent['MDFrom'], sent['MDTo'], ({ plan }) => Number(plan.manDay)),
  ]);
}

/**
 * The words for the reply, by action.
 */
const done = { ACTIVE: 'activated', DEACTIVE: 'deactivated', DELETE: 'deleted' } as const;

/** Acts on batches. Calendars and agendas show the change at once. */
function change(call: Call): BatchActionReply[] {
  const { Action, trainingBatchIDs } = call.body as BatchActionRecord;
  const all = batchesOf(call.tenant);
  // Ids are handled one after another, each with a reply of its own, so a batch that is gone
  // doesn't stop the rest. Deleting "4,4" removes batch 4 and then reports that it was deleted
  // before.
  return trainingBatchIDs.split(',').map((id) => {
    const batch = all.find((one) => one.id === Number(id));
    if (!batch) return { response: `Training batch B-${id} was deleted before` };
    // Only deleting takes the batch out of the list. The other actions set a flag on the batch,
    // which `statusOf` reads first.
    if (Action === 'DELETE') all.splice(all.indexOf(batch), 1);
    else batch.isOff = Action === 'DEACTIVE';
    return { response: `Training batch ${done[Action]} successfully` };
  });
}

export const batchSearch: Subject = {
  administrators: {
    [`GET ${paths.trainigList}`]: search,
    [`POST ${paths.filtersTrainingList}`]: ({ body, tenant }) =>
      wantedBatches(tenant, body as Readonly<Record<string, unknown>>),
    // The right depends on the action in the body, so the check is put together for each request
    // and not once at the start.
    [`POST ${paths.deleteActiveDeactive}`]: (call) => {
      const right = (call.body as BatchActionRecord).Action === 'DELETE' ? 'delete' : 'edit';
      return onPages(right, planningPages, change)(call);
    },
  },
};
