import type { Observable } from 'rxjs';
import type {
  BlendedLearningPathRecord,
  StoredLearningPath,
} from '#protocol/learning-path-admin/path-records';
import type { ListSource } from './editor-list';
import type { PathForm } from './path-form';
import type { RecordContext } from './path-record';
import type { StepKind } from './step-kinds';

/** The differences between the two editors of paths. */
export interface PathPlan extends ListSource {
  /** The editor's name in the event log. */
  readonly section: string;
  /** The address of the list to which it leads back. */
  readonly list: string;
  readonly isB2C: boolean;
  readonly modules: readonly StepKind[];
  /** Values of a new path that differ from the usual ones. */
  readonly start: Partial<PathForm>;
  /** Whether paths and steps can have references, and steps a new assessment. */
  readonly hasReferences: boolean;
  /** Whether steps can be moved. */
  readonly movesSteps: boolean;
  /** Whether a path within the path is completed by a share of it. */
  readonly closesPathsByShare: boolean;
  /** Whether the editor sets equivalents of the path. */
  readonly hasEquivalents: boolean;
  readonly read: (id: number) => Observable<StoredLearningPath | null>;
  readonly save: (record: BlendedLearningPathRecord) => Observable<unknown>;
  /**
   * Adds the fields that only this editor's records have. `lastType` is the type in the stored
   * record.
   */
  readonly complete: (
    record: BlendedLearningPathRecord,
    form: PathForm,
    context: RecordContext,
    lastType: string,
  ) => BlendedLearningPathRecord;
}
