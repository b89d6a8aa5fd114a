import { computed, signal } from '@angular/core';

/** Neighbouring levels under one name. */
export interface Stage {
  /** Its text key. */
  readonly name: string;
  readonly first: number;
  readonly last: number;
}

export interface LevelRules {
  readonly totalLevel: number;
  /** Whether continuing from an earlier level takes back how far one has come. */
  readonly fallsBack?: boolean;
  /** Whether `next` leads no further than one has come. */
  readonly stopsAtProgress?: boolean;
  /** How far one may go from the start; 1 unless given. */
  readonly reached?: number;
  /** Whether all levels were completed before, and are only looked at again. */
  readonly wasSubmitted?: boolean;
  /** Whether it counts as submitted at the start. Where this is told, continuing ends it, too. */
  readonly startsSubmitted?: boolean;
}

/** Numbered levels: which one shows, how far one may go, and which are left out. */
export class LevelSteps {
  private readonly level = signal(1);
  private readonly progress = signal(1);
  private readonly hidden = signal<ReadonlySet<number>>(new Set());
  private readonly completed = signal<ReadonlySet<number>>(new Set());
  private readonly direction = signal<'right' | 'left' | null>(null);
  private readonly isSent = signal(false);

  readonly currentLevel = this.level.asReadonly();
  /** The furthest level that one may go forward to; beyond the last one after submitting. */
  readonly progressActive = this.progress.asReadonly();
  readonly hideStageArray = this.hidden.asReadonly();
  /** The way of the last move. */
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

  /** The nearest level that isn't hidden; undefined when there is none. */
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

  /** Completes the level and leads to the one after it. */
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

  /** Hides or shows levels, named as "3,4". */
  hideLevel(isHidden: boolean, levels: string): void {
    const hidden = new Set(this.hidden());
    for (const level of levels.split(',')) hidden[isHidden ? 'add' : 'delete'](parseInt(level));
    this.hidden.set(hidden);
  }

  private complete(): void {
    this.completed.update((all) => new Set(all).add(this.level()));
  }
}
