/*
 * Shows the questions of the section that is open in FormSetup and lets the user add or duplicate
 * them, change sections or close the section. The section, its list and the tabs are computed from
 * FormSetup and FormQuestions; only the picker's place and the preview switch are kept here. Every
 * way to another section, or out of this one, waits for mayLeave first. New and duplicated
 * questions both pass through add, which ends by focusing the new question.
 */
import {
  afterNextRender,
  Component,
  computed,
  DOCUMENT,
  inject,
  Injector,
  output,
  signal,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { askBeforeLoss } from '#core/leaving';
import { NavigationService } from '#core/navigation.service';
import type { ControlTypeInfo } from '#protocol/product-requests/forms';
import { EmptyState } from '#ui/empty-state/empty-state';
import { PageLink } from '#ui/page-link';
import { type TabLook, Tabs } from '#ui/tabs/tabs';
import { ControlTypes } from './control-types';
import { FormPreview } from './form-preview';
import { FormQuestions } from './form-questions';
import { FormSetup } from './form-setup';
import { QuestionCopies } from './question-copies';
import {
  duplicateOf,
  newContent,
  type QuestionContent,
  type QuestionDraft,
} from './question-draft';
import { QuestionEditor } from './question-editor';
import type { SectionDraft } from './section-draft';
import { TypePicker } from './type-picker';

/** The second part of the form builder: the questions of one section. */
@Component({
  selector: 'app-question-stage',
  templateUrl: './question-stage.html',
  styleUrl: './question-stage.css',
  imports: [EmptyState, FormPreview, PageLink, QuestionEditor, Tabs, TranslatePipe, TypePicker],
})
export class QuestionStage {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  protected readonly questions = inject(FormQuestions);
  protected readonly setup = inject(FormSetup);
  protected readonly copying = inject(QuestionCopies).copying;

  readonly sectionDeleted = output<SectionDraft>();

  protected readonly page = this.questions.page;
  private readonly navigation = inject(NavigationService);
  protected readonly types = inject(ControlTypes).types;
  protected readonly section = computed(() => this.setup.opened());
  protected readonly list = computed(() => this.questions.of(this.section()?.code ?? ''));
  /**
   * A tab is known by the section's key, since its code is empty until the section is saved.
   * open() finds the section again by this key.
   */
  protected readonly tabs = computed(() =>
    this.setup.sections().map(({ code, key, name: text }): TabLook => {
      const count = this.questions.of(code).length;
      return { key, text, count };
    }),
  );
  protected readonly isLast = computed(
    () => this.setup.sections().at(-1)?.key === this.setup.openedKey(),
  );
  /** The place for a new question; undefined while none is added. */
  protected readonly pickedPlace = signal<number | undefined>(undefined);
  protected readonly isPreviewed = signal(false);
  private readonly editors = viewChildren(QuestionEditor);
  /** Asks before another section opens if a value is invalid, since that would be lost. */
  private readonly mayLeave = askBeforeLoss(() => this.editors().some((one) => one.isUnread()));

  /** The address of the page with this form's workflows. */
  protected workflows(): string {
    // URLSearchParams escapes the form's code, so it can't break the address.
    const query = new URLSearchParams({ form: this.setup.formCode });
    return `${this.navigation.addressOf(['requests', 'workflow'])}?${query.toString()}`;
  }

  protected async open({ key }: TabLook): Promise<void> {
    const place = this.setup.sections().findIndex((one) => one.key === key);
    if (await this.mayLeave()) await this.setup.nextSlide(place);
  }

  protected async openNext(): Promise<void> {
    if (await this.mayLeave()) await this.setup.nextSlide('next');
  }

  protected async close(): Promise<void> {
    // No section follows here, so the key is cleared directly instead of through nextSlide.
    if (await this.mayLeave()) this.setup.openedKey.set(undefined);
  }

  /**
   * Choosing the same place twice closes the picker, while another place moves it. Place 0 is a
   * valid one, so "closed" has to be undefined and not a falsy number.
   */
  protected turnPicker(place: number): void {
    this.pickedPlace.update((old) => (old === place ? undefined : place));
  }

  protected chooseType(type: ControlTypeInfo): Promise<void> {
    return this.add(type, newContent(type), this.pickedPlace());
  }

  /**
   * The copy goes right behind its original: a duplicate of the question at 2 is added at 3.
   */
  protected duplicate(question: QuestionDraft, at: number): Promise<void> {
    return this.add(question, duplicateOf(question), at + 1);
  }

  private async add(source: object, content: QuestionContent, place?: number): Promise<void> {
    const section = this.section()?.code;
    // Also stops for a section that has no code yet, as the questions are stored under that code.
    if (!section) return;
    const save = async () => {
      const added = await this.questions.addControls(section, content, place);
      this.questions.saveSection(section); // the following questions have new places
      this.pickedPlace.set(undefined);
      this.enter(added.question);
    };
    // The steps run in order inside page.run. If addControls fails, the section isn't saved, the
    // picker stays open and the focus doesn't move.
    await this.page.run('addControls()', save, { adding: source });
  }

  private enter({ code }: QuestionDraft): void {
    this.questions.current.set(code);
    // The id is built from the position in the list, not from the code, so the place is looked up
    // after the question has been added.
    const at = this.list().findIndex((one) => one.code === code);
    const write = () => this.document.getElementById(`questionId${at}`)?.focus();
    // The new question has no element until the next rendering, so focusing has to wait. The
    // injector is passed because this runs after an await, where no injection context is left.
    afterNextRender({ write }, { injector: this.injector });
  }
}
