/*
 * Edits one step of a learning path, as a form control whose value is the whole step. The choices
 * build on each other: the kind decides whether a topic is needed, and both decide which objects
 * can be chosen. Edits go through change, which replaces the step, or through turn, which also
 * clears the choices below and remembers them. The computed signals then derive the lists, ticks
 * and texts from the new value.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  output,
  untracked,
} from '@angular/core';
import type { FormValueControl, ValidationError } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { readableDay } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { dayOrder } from '#ui/day-field/day-input';
import { type FaultFocus, focusPart } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { offeredTo, tickedIn } from './path-faults';
import type { PathStep } from './path-form';
import { asChoices, choicesOf, type PathLists } from './path-lists';
import type { PathPlan } from './path-plan';
import { ReferenceFields } from './reference-fields';
import { kindOf, stepKinds } from './step-kinds';

/** The fields of a step. A closed step shows in a single line, but a faulty one stays open. */
@Component({
  selector: 'app-step-fields',
  templateUrl: './step-fields.html',
  styleUrl: './step-fields.css',
  imports: [ChoiceField, FormRow, LoadFailed, ReferenceFields, TranslatePipe],
  host: { '[attr.id]': 'null' }, // the id is on an element within
})
export class StepFields implements FormValueControl<PathStep> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly say = injectSay();
  private readonly dayOrder = dayOrder();

  readonly id = input.required<string>();
  /** The step's number, from 1. */
  readonly number = input.required<number>();
  readonly lists = input.required<PathLists>();
  readonly plan = input.required<PathPlan>();
  /** The numbers of the kinds on offer. */
  readonly modules = input.required<readonly number[]>();
  readonly errors = input<readonly ValidationError[]>([]);
  /** Whether the user has tried to save, so that missing values show. */
  readonly touched = input(false);
  readonly value = model.required<PathStep>();
  /** Called when a new assessment should be made for the step. */
  readonly assessmentWanted = output();

  protected readonly stepKinds = stepKinds;
  protected readonly isFaulty = computed(() => this.touched() && this.errors().length > 0);
  /**
   * Starts open if the step has no kind yet. Later a new fault opens the step, while a fault that
   * is gone leaves it as it was. The kind is read untracked, since it matters just for the start.
   */
  readonly isOpen = linkedSignal<boolean, boolean>({
    source: this.isFaulty,
    computation: (isFaulty, before) =>
      isFaulty || (before?.value ?? !untracked(() => this.value().module)),
  });

  protected readonly kind = computed(() => kindOf(this.value().module));
  /**
   * The step's own kind is added even if it isn't on offer: with 1 and 2 on offer, a step of kind
   * 4 gets 1, 2 and 4. A step without a kind has 0, which kindOf doesn't know, so that drops out.
   */
  protected readonly kinds = computed(() => {
    const offered = [...new Set([...this.modules(), this.value().module])];
    return offered.flatMap((id) => {
      const kind = kindOf(id);
      return kind ? { id, text: this.say(kind.title) } : [];
    });
  });
  protected readonly isOfTopic = computed(() => {
    const { assessment, course } = stepKinds;
    return [course.id, assessment.id].some((id) => id === this.value().module);
  });
  protected readonly topics = computed(() => choicesOf(this.lists().topics, 'topicID', 'name'));
  /**
   * Changes only with the kind or topic. Without this comparison, each edit of the step, such as a
   * tick, would make a new object and look up the choices again.
   */
  private readonly place = computed(
    () => ({ module: this.value().module, topicID: this.value().topicID }),
    { equal: (one, other) => one.module === other.module && one.topicID === other.topicID },
  );
  /** The courses, assessments, trainings or paths that the step can have. */
  protected readonly objects = computed(() => this.lists().objectsOf(this.place()) ?? []);
  /**
   * For a training, objectID is the batch, so the sessions come from that batch's row. Without
   * such a row there are none.
   */
  protected readonly sessions = computed(() =>
    asChoices(this.lists().batches, (rows) => {
      const { objectID } = this.value();
      const batch = rows.find(({ TrainingBatchID }) => numberOf(TrainingBatchID) === objectID);
      return (batch?.batchTiming ?? []).map((one) => ({
        id: numberOf(one.timing_ID),
        text: [one.sessionName, readableDay(one.sessionStartDate ?? '', this.dayOrder)]
          .filter(Boolean)
          .join(', '),
      }));
    }),
  );
  protected readonly offered = computed(() =>
    offeredTo(this.value().module, this.lists().conditions.value()),
  );
  protected readonly conditions = computed(() =>
    this.offered().map(({ Conditions }) => ({ id: Conditions, text: Conditions })),
  );
  protected readonly ticked = computed(
    (): ReadonlySet<string> => new Set(tickedIn(this.value().condition, this.offered())),
  );
  /**
   * Falls back to the stored text if nothing in it is ticked, so that the line doesn't hide it.
   */
  protected readonly conditionText = computed(
    () => [...this.ticked()].join(', ') || this.value().condition,
  );
  /** The name on the line of a closed step. */
  protected readonly objectName = computed(() => {
    const { objectID } = this.value();
    if (!objectID) return this.say('STILL_TO_CHOOSE');
    const objects = this.objects();
    // Without a topic, objects can be a plain empty array, which counts as ready. A loaded list
    // may not be ready yet, and until it is, '…' shows instead of a claim that the object is gone.
    const [choices, isReady] =
      'reload' in objects ? [objects.value(), objects.isReady()] : [objects, true];
    const found = choices.find(({ id }) => id === objectID)?.text;
    return found ?? (isReady ? this.say('NO_LONGER_OFFERED', { id: objectID }) : '…');
  });
  protected readonly objectRow = computed(() => {
    const { assessment, path, training } = stepKinds;
    const rows: Readonly<Record<number, { label: string; none: string }>> = {
      [assessment.id]: { label: 'ASSESSMENT', none: '-- Select Assessment --' },
      [training.id]: { label: 'TRAINING_BATCH', none: '-- Select Training Batch --' },
      [path.id]: { label: 'LEARNINGPATH', none: '-- Select Learning Path --' },
    };
    return rows[this.value().module] ?? { label: 'COURSE', none: '-- Select Course --' };
  });

  /** What was chosen below another kind, topic, batch or tick, by that. */
  private readonly earlier = new Map<string, Partial<PathStep>>();

  /** Opens the step if necessary, and moves the focus to a faulty field. */
  focus({ fault }: FaultFocus = {}): void {
    // Opening comes first, since the fields can take the focus only once they are rendered. The
    // injector is passed because this runs outside an injection context.
    this.isOpen.set(true);
    const focus = () => focusPart(this.host.querySelector('.step-body'), fault);
    afterNextRender({ write: focus }, { injector: this.injector });
  }

  protected change(change: Partial<PathStep>): void {
    this.value.update((step) => ({ ...step, ...change }));
  }

  /**
   * Changes a choice on which others depend. These are cleared, but come back with the earlier
   * choice. Ids of topics and objects mean something only within their kind.
   */
  private turn(
    part: 'isNewAssessment' | 'module' | 'objectID' | 'topicID',
    chosen: boolean | number,
    none: Partial<PathStep>,
  ): void {
    const step = this.value();
    if (chosen === step[part]) return;
    // The kind is part of the key, so that topic 3 of a course and topic 3 of an assessment don't
    // share what was chosen below them.
    const kind = part === 'module' ? '' : step.module;
    const keyOf = (one: boolean | number) => `${part} ${kind} ${one}`;
    const below = Object.keys(none).map((name) => [name, step[name as keyof PathStep]]);
    this.earlier.set(keyOf(step[part]), Object.fromEntries(below) as Partial<PathStep>);
    // The order matters: the cleared values come after the choice, and over them what that choice
    // had earlier, if anything. A course with topic 121 and object 105 that becomes a training
    // gets 0 for both; turned back into a course, it has 121 and 105 again.
    this.change({ [part]: chosen, ...none, ...this.earlier.get(keyOf(chosen)) });
  }

  protected changeStepModuleDDL(module: number): void {
    const none = { topicID: 0, objectID: 0, sessionID: 0, condition: '', isNewAssessment: false };
    this.turn('module', module, none);
  }

  protected changeStepTopicDDL(topicID: number): void {
    this.turn('topicID', topicID, { objectID: 0 });
  }

  protected changeObject(objectID: number): void {
    this.turn('objectID', objectID, { sessionID: 0 });
  }

  /** Ticks one condition, or all. */
  protected tickCondition(isOn: boolean, name?: string): void {
    // Without a name, every offered condition gets the new state; with one, the others keep
    // theirs. The text follows the order of the offer: with Completed and Passed on offer, ticking
    // Passed and then Completed gives 'Completed,Passed'.
    const ticked = this.offered()
      .map(({ Conditions }) => Conditions)
      .filter((one) => (name === undefined || one === name ? isOn : this.ticked().has(one)));
    this.change({ condition: ticked.join() });
  }

  protected linkNewAssessment(isNewAssessment: boolean): void {
    this.turn('isNewAssessment', isNewAssessment, { topicID: 0, objectID: 0 });
  }
}
