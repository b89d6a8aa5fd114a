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
  viewChild,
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

/** The fields of a step. A closed step shows in a single line. */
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
  host: { '[attr.id]': 'null' }, // the id is on an element within
})
export class AssessmentStepFields implements FormValueControl<AssessmentStep> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly say = injectSay();

  readonly id = input.required<string>();
  /** The step's number, from 1; 0 if it is the only one. */
  readonly number = input.required<number>();
  readonly banks = input.required<readonly QuestionBankRow[]>();
  readonly isDrawn = input.required<boolean>();
  readonly repeats = input.required<boolean>();
  /** The questions of the other steps by id, with the step's place from 0. */
  readonly taken = input.required<ReadonlyMap<string, number>>();
  readonly isOpen = input.required<boolean>();
  readonly errors = input<readonly ValidationError[]>([]);
  /** Whether the user has tried to save, so that missing values show. */
  readonly touched = input(false);
  readonly value = model<AssessmentStep>(freshStep());
  /** Called when the step should open or close. */
  readonly opened = output<boolean>();

  private readonly bannerField = viewChild(FileField);
  /** A closed step keeps its fields until a chosen picture has arrived, or that would get lost. */
  protected readonly isBannerSettled = computed(() => this.bannerField()?.isSettled() ?? true);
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
  /** The content of a closed step, in one line. */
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

  /** Opens the step if necessary, and moves the focus to a faulty field. */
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

  /** Shows why a chosen banner is refused, by the rule or on its way. The earlier one stays. */
  protected async refuse(file: File): Promise<void> {
    const bannerFault = (await faultOf(file, bannerRule)) ?? this.say('FILE_REFUSED');
    this.change({ bannerFault });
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
