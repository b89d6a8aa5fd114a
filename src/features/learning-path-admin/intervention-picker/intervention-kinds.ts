import { map, type Observable } from 'rxjs';
import type { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import type { TrainingBatchSearchRow } from '#protocol/classroom/batches';
import { isOn } from '#protocol/is-on';
import { pathSearch } from '#protocol/learning-path-admin/learning-paths';
import { numberOf } from '#protocol/number-of';

export interface NamedIntervention {
  readonly id: number;
  readonly name: string;
  /** Whether it is offered though learners don't see it. */
  readonly isInactive?: boolean;
}

/** A kind of things to learn that are assigned together. */
export interface InterventionKind {
  readonly kind: 'course' | 'assessment' | 'path' | 'document' | 'batch';
  /** What people call it, as a text key. */
  readonly title: string;
  /** How it is called when it joins a new group, and when a group changes. */
  readonly code: string;
  readonly changedCode: string;
  /** Whether it can be looked at only. */
  readonly isForShow?: boolean;
  readonly load: (
    service: LearningInterventionGroupService,
    domainID: number,
  ) => Observable<readonly NamedIntervention[]>;
}

const named =
  <Row>(id: keyof Row, name: keyof Row, active?: keyof Row) =>
  (rows: readonly Row[] | null): readonly NamedIntervention[] =>
    (rows ?? []).map((row) => ({
      id: numberOf(row[id] as number),
      name: String(row[name] ?? ''),
      isInactive: active !== undefined && !isOn(row[active]),
    }));

const inUse = (all: readonly NamedIntervention[]) => all.filter(({ isInactive }) => !isInactive);

/** What is switched off isn't offered, except paths. */
export const interventionKinds: readonly InterventionKind[] = [
  {
    kind: 'course',
    title: 'COURSES',
    code: 'ELEARN',
    changedCode: 'E-LEARN',
    load: (service, id) =>
      service
        .getCourseList(id)
        .pipe(map(named('ref_Course_ID', 'courseName', 'isActive')), map(inUse)),
  },
  {
    kind: 'assessment',
    title: 'ASSESSMENTS',
    code: 'ASSESSMENT',
    changedCode: 'ASSESSMENT',
    load: (service, id) =>
      service
        .getAssessmentList(id, '', '', 'Active', 'ALL', '', '')
        .pipe(map(named('assessmentID', 'name'))),
  },
  {
    kind: 'path',
    title: 'LEARNING_PATHS',
    code: 'LEARNINGPATH',
    changedCode: 'LEARNING PATH',
    load: (service, id) =>
      service.getLearningPathList(pathSearch(id)).pipe(map(named('ID', 'Name', 'Active_Flag'))),
  },
  {
    kind: 'document',
    title: 'DOCUMENTS',
    code: 'DOCUMENT',
    changedCode: 'DOCUMENT',
    load: (service, id) =>
      service
        .getDocumentList(id)
        .pipe(map(named('Ref_Document_ID', 'Document_Name', 'Active_Flag')), map(inUse)),
  },
  {
    kind: 'batch',
    title: 'TRAINING_BATCHES',
    code: 'TRAININGBATCH',
    changedCode: 'TRAINING BATCH',
    isForShow: true,
    load: (service, id) =>
      service
        .getTmsList(id, '', '', '', '', '', '', '', '', 0)
        .pipe(map((rows) => (rows ?? []).map(namedBatch))),
  },
];

/** People know batches by a code of their own. */
function namedBatch({ BatchID, TrainingBatchID, TrainingName }: TrainingBatchSearchRow) {
  const words = [BatchID, TrainingName].filter(Boolean);
  return { id: numberOf(TrainingBatchID), name: words.join(' · ') };
}

export type InterventionKindName = InterventionKind['kind'];

/** Something that is picked. Ids alone may be those of several kinds. */
export interface Intervention extends NamedIntervention {
  readonly kind: InterventionKindName;
}

export const interventionKey = ({ id, kind }: Pick<Intervention, 'id' | 'kind'>) => `${kind} ${id}`;

/** Servers spell the codes in two ways. */
export function kindOfCode(code = '') {
  const plain = code.toUpperCase().replace(/[^A-Z]/g, '');
  return interventionKinds.find((one) => one.code === plain);
}
