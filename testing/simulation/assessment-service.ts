import type { AssessmentRecord } from '#protocol/assessments/assessments';
import type { AssessmentStatusRecord, QuizRecord } from '#protocol/assessments/quiz';
import type { Clock } from './browser';
import { type Sender, Service } from './service';

export const questions = [0, 1, 2];
/** Percent. Every answer is right, so two of them pass. */
const passingScore = 60;

/** What a learner has reached by his latest result. */
interface Reached {
  readonly score: number;
  readonly best: number;
  readonly hasPassed: boolean;
  readonly at: number;
}

/** A result that has lowered the score of somebody who had passed. */
interface Lowering {
  readonly result: string;
  readonly from?: Sender;
  /** When the better one had arrived, and when this one did. */
  readonly since: number;
  readonly at: number;
}

/** A service with a single assessment, whose latest result counts. It remembers what arrives. */
export class AssessmentService extends Service {
  readonly counted: string[] = [];
  readonly results: (readonly [learner: string, result: string])[] = [];
  /** The results without those that came a second time because their answer got lost. */
  private readonly different = new Set<string>();
  /** How many results each learner's path had counted at its last count. */
  readonly inPath: Record<string, number> = {};
  readonly lowerings: Lowering[] = [];
  readonly reached: Record<string, Reached> = {};
  /** Each learner's latest result as it came. */
  private readonly latest: Record<string, string> = {};

  constructor(
    clock: Clock,
    private readonly duration: number,
  ) {
    super(clock);
  }

  override meetsFailures(path: string): boolean {
    return path !== 'assessment';
  }

  protected override take(path: string, signer: string, body: unknown, from?: Sender): unknown {
    if (path === 'assessment') return this.quiz();
    if (path === 'details') return [this.record(signer)];
    if (path === 'attempts') this.counted.push(signer);
    if (path === 'result') this.takeResult(signer, body as AssessmentStatusRecord, from);
    if (path === 'path') this.inPath[signer] = this.resultsOf(signer);
    return {};
  }

  private takeResult(learner: string, result: AssessmentStatusRecord, from?: Sender): void {
    const { now: at } = this.clock;
    const text = `${learner} ${JSON.stringify(result)}`;
    this.results.push([learner, answersIn(result)]);
    this.different.add(text);
    if (text === this.latest[learner]) return; // its answer got lost
    this.latest[learner] = text;
    const score = Math.round((100 * result.score) / result.outOfMark);
    const before = this.reached[learner] ?? { score: 0, best: 0, hasPassed: false, at };
    if (before.hasPassed && score < before.score) {
      const name = `${learner} ${answersIn(result)}`;
      this.lowerings.push({ result: name, from, since: before.at, at });
    }
    this.reached[learner] = {
      score,
      best: Math.max(before.best, score),
      hasPassed: before.hasPassed || score >= passingScore,
      at,
    };
  }

  private record(learner: string): Partial<AssessmentRecord> {
    const { hasPassed = false, score } = this.reached[learner] ?? {};
    return { id: 31, status: hasPassed ? 'Passed' : 'Failed', percentage: score };
  }

  resultsOf(learner: string): number {
    return [...this.different].filter((result) => result.startsWith(`${learner} `)).length;
  }

  private quiz(): QuizRecord {
    return {
      id: 31,
      config: {
        allowBack: true,
        showClock: true,
        duration: this.duration,
        passingScore,
        scoreDisplayType: 'Latest Attempt Score',
      },
      questions: questions.map((id) => ({
        id,
        questionTypeId: 1,
        score: 1,
        options: [{ id: 1, isAnswer: true }, { id: 2 }],
      })),
    };
  }
}

const answersIn = ({ answers }: AssessmentStatusRecord) =>
  JSON.stringify(
    answers.map(({ questionId, selectedOptionID: [one] }) => [questionId, one?.otherValue]),
  );
