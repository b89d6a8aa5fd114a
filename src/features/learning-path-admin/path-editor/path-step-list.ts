import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
} from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import type { AssessmentSaved } from '#protocol/assessments/editor';
import { numberOf } from '#protocol/number-of';
import { NewAssessment } from './new-assessment';
import { newStep, type PathForm, type PathStep } from './path-form';
import type { PathLists } from './path-lists';
import type { PathPlan } from './path-plan';
import { StepFields } from './step-fields';
import { stepKinds } from './step-kinds';

/** The list of a path's steps, which can be moved. */
@Component({
  selector: 'app-path-step-list',
  templateUrl: './path-step-list.html',
  styleUrl: './path-step-list.css',
  imports: [FormField, NewAssessment, NzIconModule, StepFields, TranslatePipe],
})
export class PathStepList {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly questionDialog = inject(ConfirmDialogService);

  readonly form = input.required<FieldTree<PathForm>>();
  readonly lists = input.required<PathLists>();
  readonly plan = input.required<PathPlan>();

  /**
   * The steps with their fields. Each has a key, since a field of a removed step can't be read any
   * more.
   */
  protected readonly steps = computed(() =>
    this.form()
      .steps()
      .value()
      .flatMap(({ key }, at) => {
        const field = this.form().steps[at];
        return field ? [{ key, field }] : [];
      }),
  );
  /** The place of the dragged step. */
  protected readonly dragged = signal<number | undefined>(undefined);
  /** The key of the step for which an assessment is being made. */
  protected readonly currentAssessStep = signal<number | undefined>(undefined);

  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  protected modules(): readonly number[] {
    return this.plan().modules.map(({ id }) => id);
  }

  protected addStep(): void {
    this.update((steps) => [...steps, newStep()]);
    const focus = () => this.form().steps[this.form().steps.length - 1]?.().focusBoundControl();
    afterNextRender({ write: focus }, { injector: this.injector });
  }

  protected async removeStep(key: number): Promise<void> {
    const options = { button: 'REMOVE', isDanger: true };
    if (!(await this.questionDialog.confirm('CONFIRMSTEPDELETE', options))) return;
    this.update((steps) => steps.filter((step) => step.key !== key));
  }

  /** Begins to drag a step. Some browsers want data for that. */
  protected take({ dataTransfer }: DragEvent, at: number): void {
    dataTransfer?.setData('text/plain', String(at + 1));
    this.dragged.set(at);
  }

  protected move(from: number | undefined, to: number): void {
    this.dragged.set(undefined);
    if (from === undefined || from === to) return;
    this.update((steps) => {
      const moved = steps.slice(from, from + 1);
      return steps.toSpliced(from, 1).toSpliced(to, 0, ...moved);
    });
  }

  /** Moves a step by its buttons. The focus stays with it, so that it can be moved again. */
  protected moveOn(from: number, to: number): void {
    this.move(from, to);
    const focus = () => {
      const step = this.host.querySelectorAll(':scope > ol > li')[to];
      const same = step?.querySelector<HTMLElement>(to < from ? '.up' : '.down');
      (same ?? step?.querySelector<HTMLElement>('.up, .down'))?.focus();
    };
    afterNextRender({ write: focus }, { injector: this.injector });
  }

  /** Chooses the new assessment for its step, after its topic's list was loaded again. */
  protected eventEmitted(saved: AssessmentSaved & { readonly topicID: number | string }): void {
    const key = this.currentAssessStep();
    this.timer = setTimeout(() => {
      const [topicID, objectID] = [numberOf(saved.topicID), numberOf(saved.AssessmentID)];
      this.currentAssessStep.set(undefined);
      this.lists().objectsOf({ module: stepKinds.assessment.id, topicID })?.reload();
      this.update((steps) =>
        steps.map((step) =>
          step.key === key && step.isNewAssessment
            ? { ...step, isNewAssessment: false, objectID, topicID }
            : step,
        ),
      );
    }, 1000);
  }

  private update(change: (steps: readonly PathStep[]) => readonly PathStep[]): void {
    this.form().steps().value.update(change);
  }
}
