import { map, type Observable } from 'rxjs';
import type { LearningInterventionGroupService } from '#data/learning-paths/learning-intervention-group.service';
import type { TrainingBatchSearchRow } from '#protocol/classroom/batches';
import { isOff, isOn } from '#protocol/is-on';
import { pathSearch } from '#protocol/learning-path-admin/learning-paths';
import { numberOf } from '#protocol/number-of';

export interface NamedIntervention {
  readonly id: number;
  readonly name: string;
  /** Whether it is inactive, so that learners don't see it, but still on offer. */
  readonly isInactive?: boolean;
}

/** A kind of learning that can be assigned together with others. */
export interface InterventionKind {
  readonly kind: 'course' | 'assessment' | 'path' | 'document' | 'batch';
  /** The text key for its name. */
  readonly title: string;
  /** Its code in requests for new groups. The next one is for changed groups. */
  readonly code: string;
  readonly changedCode: string;
  /** Whether it only shows, and can't be chosen. */
  readonly isForShow?: boolean;
  readonly load: (
    service: LearningInterventionGroupService,
    domainID: number,
  ) => Observable<readonly NamedIntervention[]>;
}

const named =
  <Row>(
    id: keyof Row,
    name: keyof Row,
    active?: keyof Row,
    saysNo = (flag: unknown) => !isOn(flag),
  ) =>
  (rows: readonly Row[] | null): readonly NamedIntervention[] =>
    (rows ?? []).map((row) => ({
      id: numberOf(row[id] as number),
      name: String(row[name] ?? ''),
      isInactive: active !== undefined && saysNo(row[active]),
    }));

const inUse = (all: readonly NamedIntervention[]) => all.filter(({ isInactive }) => !isInactive);

/** The kinds of learning. Inactive things aren't on offer, except paths. */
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
      // The service may leave the flag out.
      service
        .getLearningPathList(pathSearch(id))
        .pipe(map(named('ID', 'Name', 'Active_Flag', isOff))),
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

/** A batch by the number and name that people know. */
function namedBatch({ BatchID, TrainingBatchID, TrainingName }: TrainingBatchSearchRow) {
  const words = [BatchID, TrainingName].filter(Boolean);
  return { id: numberOf(TrainingBatchID), name: words.join(' · ') };
}

export type InterventionKindName = InterventionKind['kind'];

/** A chosen thing. Those of different kinds may have the same id. */
export interface Intervention extends NamedIntervention {
  readonly kind: InterventionKindName;
}

export const interventionKey = ({ id, kind }: Pick<Intervention, 'id' | 'kind'>) => `${kind} ${id}`;

/** The kind with this code, which servers write in two ways. */
export function kindOfCode(code = '') {
  const plain = code.toUpperCase().replace(/[^A-Z]/g, '');
  return interventionKinds.find((one) => one.code === plain);
}
