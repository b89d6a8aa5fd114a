/*
 * Builds the trainings that a tenant starts with, all dated relative to today so that the demo
 * never grows old. Each training begins as a short plan, and batchOf turns it into a full batch by
 * looking up its people, working out its dates and filling in defaults. The written plans show
 * particular situations, others tops them up with plain ones, and running adds one that is counted
 * in hours instead of days.
 */
import type {
  Answer,
  DemoBatch,
  DemoSession,
  Participant,
} from '#demo-server/subjects/classroom/batches';
import type { Tenant } from '#demo-server/world';
import type { AgendaAssessment } from '#protocol/classroom/agenda';

/**
 * Participants: their codes, their own answer, their manager's, and the sessions that they
 * attended.
 */
type Guests = readonly (readonly [
  codes: string,
  user: Answer,
  manager: Answer,
  attended?: number,
])[];

interface Plan {
  /**
   * Has to be unique, since session ids and codes derive from it. Taken besides the written plans
   * are 16 for the running training, numbers from 100 and from 200 for the further ones, and from
   * 1000 for the archive.
   */
  readonly id: number;
  readonly name: string;
  readonly description?: string;
  readonly venue: string;
  /** For each session the number of days from today, and its hours. */
  readonly sessions: readonly (readonly [day: number, from: number, to: number])[];
  /**
   * Codes in one entry are separated by spaces and share the same answers.
   */
  readonly guests?: Guests;
  /** How many other employees take part. */
  readonly crowd?: number;
  /**
   * 20 if missing.
   */
  readonly seats?: number;
  /**
   * User codes separated by spaces; veteran if missing.
   */
  readonly trainers?: string;
  /**
   * Laid over the finished batch at the end, so it wins over every default.
   */
  readonly more?: Partial<DemoBatch>;
}

/**
 * The first argument ties the assessment to a session by its derived id: 701 is the first session
 * of batch 7, and 702 the second.
 */
const assessment = (TimingID: number, AssessmentID: number, AssessmentName: string) =>
  ({
    TimingID,
    TopicID: 11,
    AssessmentID,
    AssessmentName,
  }) satisfies AgendaAssessment;

/**
 * Whether a document is for trainers hangs on its name starting with "Notes", so renaming one can
 * show it to learners or hide it.
 */
const documents = [
  ['Signals for crane drivers', 'media/crane-signals.pdf'],
  ['How to use an extinguisher', 'media/extinguishers.mp4'],
  ['Radio discipline', 'media/radio-discipline.mp3'],
  ['The yard from above', 'assets/demo/yard.png'],
  ['Call signs', 'media/call-signs.xlsx'],
  ['Ways out', 'media/ways-out.pptx'],
  ['Notes for the trainer', 'media/shift-handover.docx'],
].map(([name = '', path = '']) => ({ name, path, isForTrainers: name.startsWith('Notes') }));

/** The trainings with different content to look at. */
const plans: readonly Plan[] = [
  {
    id: 7,
    name: 'First aid refresher',
    description: 'Wounds, burns and breath: what helps until the ambulance is there.',
    venue: 'Gatehouse, room 2',
    sessions: [
      [2, 9, 16],
      [3, 9, 12],
    ],
    guests: [['learner admin E00001 E00002', 'Accepted', 'Accepted']],
    trainers: 'manager',
    more: {
      feedbackOn: 'FULL', // learners are asked only when the trainer starts it
      formID: 5,
      texts: {
        pre_requisistes:
          '<p>Wear clothes in which you can kneel, and bring your old certificate.</p>',
        travel: '<p>Bus 12 stops at the gatehouse. Cars stay on the <b>north</b> car park.</p>',
      },
      documents,
      preAssess: [
        assessment(0, 61, 'Loads, the final questions'),
        assessment(701, 62, 'Radio alphabet'),
      ],
      postAssess: [assessment(702, 63, 'Fire classes')],
    },
  },
  {
    id: 8,
    name: 'Radio discipline',
    venue: 'Online',
    sessions: [[5, 16, 17]],
    guests: [['learner admin', 'NoResponse', 'Accepted']],
  },
  {
    id: 12,
    name: 'Lashing loads',
    venue: 'Quay, berth 4',
    sessions: [[12, 8, 12]],
    guests: [['learner admin', 'Accepted', 'Rejected']],
    trainers: 'manager',
    more: { postAssess: [assessment(0, 61, 'Loads, the final questions')] },
  },
  {
    id: 13,
    name: 'Ice on the quay',
    venue: 'Online',
    sessions: [[19, 13, 14]],
    guests: [['learner admin', 'Accepted', 'NoResponse']],
  },
  {
    id: 9,
    name: 'Crane signals',
    description: 'One seat is left, and three want it.',
    venue: 'Quay, berth 2',
    sessions: [[34, 8, 15]],
    guests: [['learner E00001 E00002', 'Accepted', 'NoResponse']],
    crowd: 11,
    seats: 12,
  },
  {
    id: 10,
    name: 'Fire drill',
    venue: 'Yard, gate 1',
    sessions: [[-6, 10, 11]],
    guests: [['learner admin', 'Rejected', 'Accepted']],
  },
  {
    id: 11,
    name: 'Winter service',
    venue: 'Yard, gate 1',
    sessions: [[-30, 13, 15]],
    guests: [['learner admin', 'Cancelled', 'Cancelled']],
  },
  {
    id: 14,
    name: 'Rescue at height',
    venue: 'Training tower, ground floor',
    sessions: [
      [-9, 8, 12],
      [-8, 8, 12],
      [-7, 8, 12],
    ],
    guests: [['learner E00001', 'Accepted', 'Accepted', 2]],
    more: { feedbackOn: 'FULL', formID: 5 },
  },
  {
    id: 15,
    name: 'Terminal induction',
    venue: 'Canteen, back room',
    sessions: [[1, 9, 10]],
    guests: [['learner', 'Accepted', 'Accepted']],
    crowd: 300,
    seats: 400,
  },
  {
    id: 31,
    name: 'First day on the quay',
    venue: 'Gatehouse, room 1',
    sessions: [[-20, 9, 12]],
    guests: [['deputy', 'Accepted', 'Accepted', 1]],
  },
  {
    id: 17,
    name: 'Ladders and stairs',
    venue: 'Training tower, ground floor',
    sessions: [[-2, 9, 12]],
    guests: [['deputy', 'Accepted', 'Accepted', 1]],
    more: { formID: 5 },
  },
];

/**
 * Separated by bars because the venues contain commas.
 */
const names =
  'Stacking plans|Night shift handover|Spills and leaks|Forklift renewal|Customs papers';
const venues = 'Gatehouse, room 2|Quay, berth 4|Online|Training tower, ground floor';

/**
 * Starts again at the end of the list. Number 104 gives the fifth of five names, as 104 % 5 is 4,
 * and the first of four venues.
 */
const pick = (list: string, i: number) => list.split('|')[i % list.split('|').length] ?? '';

/** Further trainings, so that 25 lie before today and 25 after it. */
function others(): Plan[] {
  // Counts the written plans whose first session lies ahead, which are 6 of 11. So 19 are added
  // after today and 20 before it, and both sides reach 25. A new plan shifts these numbers by
  // itself.
  const after = plans.filter(({ sessions }) => Number(sessions[0]?.[0]) > 0).length;
  const plan = (id: number, day: number, attended: number): Plan => ({
    id,
    name: pick(names, id),
    venue: pick(venues, id),
    sessions: [[day, 9 + (id % 5), 11 + (id % 5)]],
    guests: [['learner admin deputy E00001', 'Accepted', 'Accepted', attended]],
  });
  // Coming ones lie three days apart from day 4 on, past ones four days apart from day -3 back.
  // Every second past one counts as attended, so both cases are on show.
  return [
    ...Array.from({ length: 25 - after }, (_, i) => plan(100 + i, 4 + i * 3, 0)),
    ...Array.from({ length: 25 - plans.length + after }, (_, i) =>
      plan(200 + i, -3 - i * 4, i % 2),
    ),
  ];
}

/** Trainings that only administrators see: one without sessions, and a cancelled one. */
const unseen: readonly Plan[] = [
  { id: 18, name: 'Crane signals', venue: '', sessions: [], trainers: '' },
  { id: 19, name: 'Fire drill', venue: 'Online', sessions: [[8, 10, 11]], more: { isOff: true } },
];

/** Trainings of past years, which only the largest tenant has. */
const archive = (tenant: Tenant): Plan[] =>
  Array.from({ length: tenant.kind === 'external' ? 1950 : 0 }, (_, i) => ({
    id: 1000 + i,
    name: pick(names, i),
    venue: pick(venues, i),
    sessions: [[-100 - i, 9, 12]],
    trainers: '',
  }));

/**
 * People are looked up in the tenant's accounts and staff at this moment, so both have to be
 * filled before.
 */
export function demoBatches(tenant: Tenant): DemoBatch[] {
  const all = [...plans, ...others(), ...unseen, ...archive(tenant)];
  return [...all.map((plan) => batchOf(tenant, plan)), running(tenant)];
}

function batchOf(tenant: Tenant, plan: Plan): DemoBatch {
  const { crowd = 0, guests = [], id, name, seats = 20, trainers = 'veteran', venue } = plan;
  const sessions = plan.sessions.map(([day, from, to], i) => {
    const at = (hour: number) => {
      const today = new Date();
      // Days beyond the month's end or before its start roll over into the neighbouring month.
      // Setting the local hour keeps 9 o'clock at 9 even across a clock change.
      return new Date(today.getFullYear(), today.getMonth(), today.getDate() + day, hour);
    };
    return sessionOf(id, i + 1, venue, at(from), at(to));
  });
  // Marks the first sessions as present, as many as attended says. Batch 14 has 2 of 3, and
  // because its feedbackOn is FULL, isFeedbackOpen stays false until feedback is started. Each
  // call makes its own attendance map, so participants never share one.
  const comes = (user: Answer, manager: Answer, attended = 0): Participant => ({
    user,
    manager,
    reason: '',
    attendance: new Map(sessions.slice(0, attended).map(({ timingID }) => [timingID, 'Present'])),
  });
  // The first ones report to the manager.
  const others = crowd ? tenant.staff.slice(2, crowd + 2) : [];
  // The crowd follows the guests, and the later entry for an id wins in the map. The spread of
  // more is shallow: its texts and lists are the same objects for every tenant, so replace them
  // and don't change them in place.
  return {
    id,
    name,
    description: plan.description ?? '',
    seats,
    feedbackOn: 'PARTIAL',
    isFeedbackStarted: false,
    formID: 0,
    sessions,
    trainers: new Map(idsOf(tenant, trainers).map((one) => [one, 'Accepted'])),
    participants: new Map([
      ...guests.flatMap(([codes, ...answers]) =>
        idsOf(tenant, codes).map((one) => [one, comes(...answers)] as const),
      ),
      ...others.map(({ person }) => [person.id, comes('Accepted', 'Accepted')] as const),
    ]),
    preAssess: [],
    postAssess: [],
    documents: [],
    ...plan.more,
  };
}

function idsOf(tenant: Tenant, codes: string): number[] {
  const wanted = codes.split(' ');
  // The staff are searched only if the text contains E0, so a staff member whose code lacks it
  // isn't found. Unknown codes are left out silently, and the result follows the order of the
  // people, not of the codes.
  const people = codes.includes('E0') ? [...tenant.accounts, ...tenant.staff] : tenant.accounts;
  return people.flatMap(({ person }) => (wanted.includes(person.UserCode) ? person.id : []));
}

function sessionOf(batch: number, n: number, venue: string, start: Date, end: Date): DemoSession {
  // Session 1 of batch 7 gets the id 701 and the code S-3fky, the same at each start. The hundred
  // leaves room for 99 sessions before ids run into those of the next batch.
  return {
    timingID: batch * 100 + n,
    name: `Session ${n}`,
    start,
    end,
    venue,
    code: `S-${(batch * 7919 + n * 104_729).toString(36)}`,
    ...(venue !== 'Online' && { place: { latitude: 52.0705, longitude: 4.3007 } }),
  };
}

/** A training that is on now, whenever the demo starts. */
function running(tenant: Tenant): DemoBatch {
  const hour = 3_600_000;
  // Began an hour ago and lasts seven more, so its code can be scanned straight away. The
  // fallbacks below only satisfy the types.
  const [start, end] = [-1, 7].map((hours) => new Date(Date.now() + hours * hour));
  // Has no sessions, because a plan can express only days and full hours. The real one replaces
  // the empty list at the end, and its batch number has to match this id.
  const plan = { id: 16, name: 'Yard walk', venue: 'Yard, gate 3', sessions: [] };
  const guests: Guests = [['learner admin E00001', 'Accepted', 'Accepted']];
  const batch = batchOf(tenant, { ...plan, guests });
  const session = sessionOf(16, 1, plan.venue, start ?? new Date(), end ?? new Date());
  return { ...batch, sessions: [session] };
}
