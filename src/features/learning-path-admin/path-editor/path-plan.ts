import type { Observable } from 'rxjs';
import type {
  BlendedLearningPathRecord,
  StoredLearningPath,
} from '#protocol/learning-path-admin/path-records';
import type { PathForm } from './path-form';
import type { ListSource } from './path-lists';
import type { RecordContext } from './path-record';
import type { StepKind } from './step-kinds';

/** What sets one editor of paths apart from the other. */
export interface PathPlan extends ListSource {
  /** What the event log calls it. */
  readonly section: string;
  /** Where its paths are listed. */
  readonly list: string;
  readonly isB2C: boolean;
  readonly modules: readonly StepKind[];
  /** How a new path begins. */
  readonly start: Partial<PathForm>;
  /** Whether paths and steps have something to read beside them, and steps a new assessment. */
  readonly hasReferences: boolean;
  /** Whether steps can change their places. */
  readonly movesSteps: boolean;
  /** Whether a path within the path counts from a share of it on. */
  readonly closesPathsByShare: boolean;
  /** Whether it says what counts for the path. */
  readonly hasEquivalents: boolean;
  readonly read: (id: number) => Observable<StoredLearningPath | null>;
  readonly save: (record: BlendedLearningPathRecord) => Observable<unknown>;
  /** What only this editor's records hold; `lastType` is that of the record before. */
  readonly complete: (
    record: BlendedLearningPathRecord,
    form: PathForm,
    context: RecordContext,
    lastType: string,
  ) => BlendedLearningPathRecord;
}
