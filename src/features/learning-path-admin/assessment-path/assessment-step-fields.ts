import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  model,
  output,
} from '@angular/core';
import {
  form,
  FormField,
  type FormValueControl,
  type ValidationError,
} from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { faultOf, type FileRule } from '#core/file-rule';
import { injectSay } from '#core/say';
import type { QuestionBankRow } from '#protocol/assessments/question-banks';
import { closureConditions, scoreDisplays } from '#protocol/learning-path-admin/assessment-paths';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FileField } from '#ui/file-field/file-field';
import { type FaultFocus, focusPart } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { QuestionSelection } from '#ui/question-selection/question-selection';
import { type AssessmentStep, freshStep } from './assessment-path-form';

const bannerRule: FileRule = {
  moduleName: 'LEARNINGPATH',
  types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif'],
  otherType: 'Please select valid image.',
  bytes: {
    most: 2_000_000,
    message: "Selected image size can't be greater than the defined size.",
  },
  pixels: {
    exactly: { width: 309, height: 173 },
    message: 'Selected Learning Path image is not valid.',
  },
};

/** One assessment of a path: a line, unless it is the one that is open. */
@Component({
  selector: 'app-assessment-step-fields',
  templateUrl: './assessment-step-fields.html',
  styleUrl: '../path-editor/step-fields.css',
  imports: [
    ChoiceField,
    FileField,
    FormField,
    FormRow,
    NumbersDirective,
    QuestionSelection,
    TranslatePipe,
  ],
  host: { '[attr.id]': 'null' }, // it stands at the body
})
export class AssessmentStepFields implements FormValueControl<AssessmentStep> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly say = injectSay();

  readonly id = input.required<string>();
  /** From 1; 0 for the only one. */
  readonly number = input.required<number>();
  readonly banks = input.required<readonly QuestionBankRow[]>();
  readonly isDrawn = input.required<boolean>();
  readonly repeats = input.required<boolean>();
  /** Questions of the other steps, by id, with the place of these from 0. */
  readonly taken = input.required<ReadonlyMap<string, number>>();
  readonly isOpen = input.required<boolean>();
  readonly errors = input<readonly ValidationError[]>([]);
  /** Whether somebody has tried to save: before that nobody hears what is missing. */
  readonly touched = input(false);
  readonly value = model<AssessmentStep>(freshStep());
  /** Whether the step wants to be the open one. */
  readonly opened = output<boolean>();

  protected readonly fields = form(this.value);
  protected readonly bannerRule = bannerRule;
  protected readonly closureConditions = closureConditions;
  protected readonly scoreDisplays = scoreDisplays
    .slice(1)
    .map(({ scoreDisplayID, scoreDisplayName }) => ({
      id: scoreDisplayID,
      text: this.say(scoreDisplayName),
    }));
  protected readonly of = computed(() =>
    this.number() ? ` of Assessment no. ${this.number()}` : '',
  );
  protected readonly bankMissing = computed(
    () =>
      `Please select question bank${this.number() ? ` for assessment no ${this.number()}` : ''}.`,
  );
  protected readonly isFaulty = computed(() => this.touched() && this.errors().length > 0);
  /** What the closed step holds. */
  protected readonly line = computed(() => {
    const { passignScore, questions } = this.value();
    if (!questions.banks.size) return this.say('STILL_TO_CHOOSE');
    const counted = this.isDrawn()
      ? questions.total
        ? this.say('RANDOM_QUESTIONS', { count: questions.total })
        : this.say('QUESTIONS_BY_SECTIONS', { count: questions.sections.length })
      : this.say('FIXED_QUESTIONS', { count: questions.questions.length });
    const passed = passignScore && this.say('PASSED_FROM', { percent: passignScore });
    return [counted, passed].filter(Boolean).join(' · ');
  });

  /** Leads to what is missing, also when the step was closed. */
  focus({ fault }: FaultFocus = {}): void {
    this.opened.emit(true);
    const focus = () => focusPart(this.host.querySelector('.step-body'), fault);
    afterNextRender({ write: focus }, { injector: this.injector });
  }

  protected change(change: Partial<AssessmentStep>): void {
    this.value.update((step) => ({ ...step, ...change }));
  }

  protected takeBanner({ name }: File): void {
    this.change({ bannerName: name });
    window.scrollTo({ top: 0 });
  }

  /** What only the server refuses leaves the old banner as it was. */
  protected async refuse(file: File): Promise<void> {
    this.change({ bannerFault: (await faultOf(file, bannerRule)) ?? '' });
  }

  protected tickCondition(isOn: boolean, name?: string): void {
    const { conditions } = this.value();
    this.change({
      conditions: closureConditions.filter((one) =>
        name === undefined || one === name ? isOn : conditions.includes(one),
      ),
    });
  }
}
