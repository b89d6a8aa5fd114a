import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  contentChild,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  output,
  type TemplateRef,
  viewChildren,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import type { Progress } from '#data/courses/status';
import { DayField } from '#ui/day-field/day-field';
import { FormRow } from '#ui/form-row/form-row';
import { Mark } from '#ui/progress/progress';
import { CountryField } from './country-field';
import type { LevelSteps, Stage } from './level-steps';
import { type Level, type LevelField, type LevelValues, valueKey } from './levels';

/**
 * A long form, level by level, with how far one has come. A template `#more` stands below the
 * fields of each level, whose number it gets in `let-level`.
 */
@Component({
  selector: 'app-level-form',
  templateUrl: './level-form.html',
  styleUrl: './level-form.css',
  imports: [CountryField, DayField, FormRow, Mark, NgTemplateOutlet, NzIconModule, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
})
export class LevelForm {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly steps = input.required<LevelSteps>();
  readonly levels = input.required<readonly Level[]>();
  /** Without any, the levels alone say where one is. */
  readonly stages = input<readonly Stage[]>([]);
  readonly values = model<LevelValues>({});
  /** The word of the last level's button; without it the form only leads through its levels. */
  readonly button = input('');
  /** The last level's button was pressed. */
  readonly sent = output();

  protected readonly more = contentChild<TemplateRef<unknown>>('more');
  protected readonly key = valueKey;
  /** The levels where one has been, by number: a day that can't be read yet stays in its field. */
  protected readonly opened = linkedSignal<number, readonly number[]>({
    source: () => this.steps().currentLevel(),
    computation: (current, before) => [...new Set([...(before?.value ?? []), current])],
  });
  private readonly days = viewChildren(DayField);
  private readonly wrong = computed(() => this.days().find((day) => !day.isReadable()));
  /** Those that aren't reached, such as the fourth of a form with five levels, don't show. */
  protected readonly shownStages = computed(() =>
    this.stages()
      .filter(({ first }) => first <= this.levels().length)
      .map((stage) => ({ ...stage, levels: this.levelsOf(stage) })),
  );
  protected readonly stageAt = computed(() => {
    const level = this.steps().currentLevel();
    return this.shownStages().findIndex(({ first, last }) => first <= level && level <= last);
  });

  /** Whether a phone shows all levels; it doesn't once somebody has chosen one. */
  protected readonly isListed = linkedSignal({
    source: () => this.steps().currentLevel(),
    computation: () => false,
  });

  constructor() {
    // Whoever opens another level begins at its top.
    let before: number | undefined;
    afterRenderEffect({
      write: () => {
        const level = this.steps().currentLevel();
        const title = this.host.querySelector<HTMLElement>('.level:not([hidden]) h2');
        if (before !== undefined && before !== level) title?.focus();
        before = level;
      },
    });
  }

  /** What can only be read, or what is entered. */
  protected fieldsOf({ fields, isDisable }: Level, areFacts: boolean): readonly LevelField[] {
    return fields.filter(({ kind }) => (isDisable || kind === 'fact') === areFacts);
  }

  private levelsOf({ first, last }: Stage) {
    const numbers = this.levels().map((_, i) => i + 1);
    return numbers.filter(
      (one) => one >= first && one <= last && !this.steps().hideStageArray().has(one),
    );
  }

  /** Whether one has been there, so that it can be opened again. */
  protected isReached(level: number): boolean {
    return level <= this.steps().progressActive();
  }

  protected progressOf(level: number): Progress {
    if (this.steps().isComplete(level)) return 'done';
    return level === this.steps().currentLevel() ? 'begun' : 'open';
  }

  protected stageProgress({ levels }: { readonly levels: readonly number[] }): Progress {
    const all = levels.map((level) => this.progressOf(level));
    if (all.every((one) => one === 'done')) return 'done';
    return all.some((one) => one !== 'open') ? 'begun' : 'open';
  }

  /** Whether a day was typed that can't be read: the values don't have it. */
  isHalf(): boolean {
    return this.wrong() !== undefined;
  }

  /** A day that can't be read is no missing one: it is shown instead. */
  protected send(): void {
    const wrong = this.wrong();
    if (!wrong) {
      this.sent.emit();
      return;
    }
    this.steps().changeLevel(Number(/\d+/.exec(wrong.id())));
    afterNextRender({ write: () => wrong.focus() }, { injector: this.injector });
  }

  protected put(key: string, value: string): void {
    this.values.update((values) => ({ ...values, [key]: value }));
  }
}
