import { map, type Observable } from 'rxjs';
import type { EquivalenceApproachService } from '#data/learning-path-admin/equivalence-approach.service';
import type { PickRow } from '../pick-tree/pick-rows';

/** A kind of things that count for one another. */
export interface ModuleKind {
  readonly key: string;
  /** What people call it, as a text key. */
  readonly title: string;
  /** Its code in rows that are built from lists, and where a single module says what counts for it. */
  readonly code: string;
  readonly ownCode: string;
  /** Whether it stands for many modules at once. */
  readonly isGroup?: boolean;
  /** Loads the kind's modules; documents have no list. */
  readonly load?: (
    service: EquivalenceApproachService,
    domainID: number,
  ) => Observable<readonly PickRow[]>;
}

const listed =
  <Row>(id: keyof Row, text: keyof Row, parent?: keyof Row) =>
  (rows: readonly Row[] | null): readonly PickRow[] =>
    (rows ?? []).map((row) => {
      const above = parent ? String(row[parent] ?? '0') : '0';
      return {
        id: String(row[id]),
        text: String(row[text] ?? ''),
        ...(above !== '0' && { parent: above }),
      };
    });

export const moduleKinds: readonly ModuleKind[] = [
  {
    key: 'elearn',
    title: 'COURSES',
    code: 'Elearn',
    ownCode: 'elearn',
    load: (service, id) =>
      service.getElearnCourses(id).pipe(map(listed('ref_CourseID', 'courseName'))),
  },
  {
    key: 'assessment',
    title: 'ASSESSMENTS',
    code: 'Assessment',
    ownCode: 'assessment',
    load: (service, id) => service.getAssessment(id).pipe(map(listed('assessmentID', 'name'))),
  },
  {
    key: 'training',
    title: 'TRAINING_BATCHES',
    code: 'Training',
    ownCode: 'Training',
    load: (service, id) =>
      service.getClassRoomTraining(id).pipe(map(listed('TrainingBatchID', 'BatchID'))),
  },
  {
    key: 'learningpath',
    title: 'LEARNING_PATHS',
    code: 'learningpath',
    ownCode: 'learningpath',
    load: (service, id) => service.getLPName(id).pipe(map(listed('ID', 'Name'))),
  },
  { key: 'documents', title: 'DOCUMENTS', code: 'documents', ownCode: 'documents' },
  {
    key: 'topic',
    title: 'COURSE_TOPICS',
    code: 'topic',
    ownCode: 'topic',
    isGroup: true,
    load: (service, id) => service.getTopic(id).pipe(map(listed('topicID', 'name', 'parentID'))),
  },
  {
    key: 'category',
    title: 'COURSE_CATEGORIES',
    code: 'category',
    ownCode: 'category',
    isGroup: true,
    load: (service, domainID) =>
      service.getCategoryList({ domainID }).pipe(map(listed('categoryID', 'name'))),
  },
  {
    key: 'trainingname',
    title: 'TRAINING_NAMES',
    code: 'trainingname',
    ownCode: 'trainingname',
    isGroup: true,
    load: (service, domainID) =>
      service.getSetTrainingList({ domainID }).pipe(map(listed('trainingID', 'name'))),
  },
];

/** Codes are the same in any case. */
export const kindOf = (code = '') => moduleKinds.find(({ key }) => key === code.toLowerCase());
