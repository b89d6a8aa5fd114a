import { computed, signal } from '@angular/core';

/** A group of successive levels. */
export interface Stage {
  /** Its text key. */
  readonly name: string;
  readonly first: number;
  readonly last: number;
}

export interface LevelRules {
  readonly totalLevel: number;
  /** Whether a step on from an earlier level sets the progress back to there. */
  readonly fallsBack?: boolean;
  /** Whether `next` stops at the progress. */
  readonly stopsAtProgress?: boolean;
  /** The last level that is open from the start; 1 by default. */
  readonly reached?: number;
  /** Whether all levels were completed before, and are only read now. */
  readonly wasSubmitted?: boolean;
  /** Whether the form counts as submitted at first. If this is given, a step on ends that. */
  readonly startsSubmitted?: boolean;
}

/** The levels of a form: which one shows, which were reached, and which are hidden. */
export class LevelSteps {
  private readonly level = signal(1);
  private readonly progress = signal(1);
  private readonly hidden = signal<ReadonlySet<number>>(new Set());
  private readonly completed = signal<ReadonlySet<number>>(new Set());
  private readonly direction = signal<'right' | 'left' | null>(null);
  private readonly isSent = signal(false);

  readonly currentLevel = this.level.asReadonly();
  /** The last level that was reached; one more than there are after the form was submitted. */
  readonly progressActive = this.progress.asReadonly();
  readonly hideStageArray = this.hidden.asReadonly();
  /** The direction of the last step, for the transition. */
  readonly isTransition = this.direction.asReadonly();
  readonly submitted = this.isSent.asReadonly();
  readonly isLast = computed(() => this.availableLevel('next') === undefined);

  constructor(readonly rules: LevelRules) {
    const { reached = 1, startsSubmitted = false, totalLevel, wasSubmitted } = rules;
    this.isSent.set(startsSubmitted);
    this.progress.set(wasSubmitted ? totalLevel : reached);
    if (wasSubmitted)
      this.completed.set(new Set(Array.from({ length: totalLevel }, (_, i) => i + 1)));
  }

  isComplete(level: number): boolean {
    return this.completed().has(level);
  }

  /** The next level in this direction that isn't hidden; undefined if there is none. */
  availableLevel(direction: string): number | undefined {
    const step = direction === 'next' ? 1 : -1;
    for (
      let level = this.level() + step;
      level >= 1 && level <= this.rules.totalLevel;
      level += step
    )
      if (!this.hidden().has(level)) return level;
    return undefined;
  }

  isPreviousDisable(): boolean {
    return this.level() <= 1;
  }

  isNextDisable(): boolean {
    return this.level() >= this.progress();
  }

  next(): void {
    this.direction.set('right');
    if (this.rules.stopsAtProgress && this.isNextDisable()) return;
    this.level.update((level) => this.availableLevel('next') ?? level);
  }

  previous(): void {
    this.direction.set('left');
    this.level.update((level) => this.availableLevel('previous') ?? level);
  }

  /** Completes the level, and opens the next one. */
  continue(): void {
    if (this.rules.startsSubmitted !== undefined) this.isSent.set(false);
    this.complete();
    const after = this.availableLevel('next');
    if (after !== undefined && this.progress() < this.rules.totalLevel) {
      this.progress.update((before) => (this.rules.fallsBack ? after : Math.max(before, after)));
    }
    this.next();
  }

  submitFormData(): void {
    this.isSent.set(true);
    this.complete();
    this.progress.update((before) => Math.min(before, this.rules.totalLevel) + 1);
  }

  changeLevel(level: number): void {
    this.level.set(Math.min(Math.max(1, level), this.rules.totalLevel));
  }

  /** Hides or shows levels, which are given as "3,4". */
  hideLevel(isHidden: boolean, levels: string): void {
    const hidden = new Set(this.hidden());
    for (const level of levels.split(',')) hidden[isHidden ? 'add' : 'delete'](parseInt(level));
    this.hidden.set(hidden);
  }

  private complete(): void {
    this.completed.update((all) => new Set(all).add(this.level()));
  }
}
