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
 * A long form that shows one level at a time, with its progress. A template `#more` stands below
 * the fields of each level, whose number it gets in `let-level`.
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
  /** The stages of the form; without any, only its levels show. */
  readonly stages = input<readonly Stage[]>([]);
  readonly values = model<LevelValues>({});
  /** The text on the last level's button. Without it, the form can't be sent. */
  readonly button = input('');
  /** Called when the last level's button was pressed. */
  readonly sent = output();

  protected readonly more = contentChild<TemplateRef<unknown>>('more');
  protected readonly key = valueKey;
  /**
   * The levels that were opened, by number. They stay in the page, since their fields keep invalid
   * days.
   */
  protected readonly opened = linkedSignal<number, readonly number[]>({
    source: () => this.steps().currentLevel(),
    computation: (current, before) => [...new Set([...(before?.value ?? []), current])],
  });
  private readonly days = viewChildren(DayField);
  private readonly wrong = computed(() => this.days().find((day) => !day.isReadable()));
  /** The stages that the form reaches. One with five levels, for example, lacks the fourth. */
  protected readonly shownStages = computed(() =>
    this.stages()
      .filter(({ first }) => first <= this.levels().length)
      .map((stage) => ({ ...stage, levels: this.levelsOf(stage) })),
  );
  protected readonly stageAt = computed(() => {
    const level = this.steps().currentLevel();
    return this.shownStages().findIndex(({ first, last }) => first <= level && level <= last);
  });

  /** Whether phones show the list of levels. It closes when a level is chosen. */
  protected readonly isListed = linkedSignal({
    source: () => this.steps().currentLevel(),
    computation: () => false,
  });

  constructor() {
    // A level that opens shows from its top.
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

  /** The fields of a level that can only be read, or those that can be filled in. */
  protected fieldsOf({ fields, isDisable }: Level, areFacts: boolean): readonly LevelField[] {
    return fields.filter(({ kind }) => (isDisable || kind === 'fact') === areFacts);
  }

  private levelsOf({ first, last }: Stage) {
    const numbers = this.levels().map((_, i) => i + 1);
    return numbers.filter(
      (one) => one >= first && one <= last && !this.steps().hideStageArray().has(one),
    );
  }

  /** Whether the level was reached before, so that it can be opened. */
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

  /** Whether a typed day is invalid, so that the values lack it. */
  isHalf(): boolean {
    return this.wrong() !== undefined;
  }

  /**
   * Sends the form, unless a typed day is invalid. That is shown instead, or it would count as
   * empty.
   */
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
