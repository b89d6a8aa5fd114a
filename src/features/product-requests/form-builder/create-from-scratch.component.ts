/*
 * Runs the form builder, in which the user names a form, divides it into sections, and goes on to
 * the questions. The injected services hold the state and talk to the server; the component
 * decides whether a step may be taken. Anything that would delete questions passes through
 * `mayLose` first, and the change is made when the user has agreed. The services are provided
 * here, so each opened builder has its own, and all of them work on the page of `FormQuestions`.
 */
import {
  afterNextRender,
  Component,
  computed,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { form, FormField, maxLength, minLength } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { choicesFrom } from '#ui/choice-field/choices-from';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { FailedLine } from '#ui/load-failed/failed-line';
import { OptionRows } from '#ui/option-rows/option-rows';
import { PickTree } from '#ui/pick-tree/pick-tree';
import { stayUntilSaved } from '../saving/stay-until-saved';
import { ControlTypes } from './control-types';
import { FormQuestions } from './form-questions';
import { FormSetup } from './form-setup';
import { IntegrationService } from './integration.service';
import { QuestionCopies } from './question-copies';
import { QuestionSaves } from './question-saves';
import { QuestionStage } from './question-stage';
import type { SectionDraft, SectionRow } from './section-draft';

/** The form builder: first the form's name and sections, then their questions. */
@Component({
  selector: 'app-createfromscratch',
  templateUrl: './create-from-scratch.component.html',
  styleUrl: './create-from-scratch.component.css',
  imports: [
    ChoiceField,
    FailedLine,
    FormField,
    FormRow,
    OptionRows,
    PickTree,
    QuestionStage,
    TranslatePipe,
  ],
  providers: [ControlTypes, FormQuestions, FormSetup, QuestionCopies, QuestionSaves],
})
export class CreateFromScratchComponent extends BaseComponent {
  /** Loaded first, while the user still names the form. */
  protected readonly controlTypes = inject(ControlTypes);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly injector = inject(Injector);
  private readonly integrations = inject(IntegrationService);
  private readonly questions = inject(FormQuestions);
  protected readonly setup = inject(FormSetup);
  /**
   * Undefined while the tree isn't shown.
   */
  private readonly tree = viewChild(PickTree);

  protected readonly page = this.questions.page;
  protected readonly answers = ['Yes', 'No'] as const;
  protected readonly integrationList = this.page.load(
    'getIntegrationList()',
    () =>
      this.integrations
        .getIntegrationList(this.page.visitor.domainID)
        .pipe(map((list) => list ?? [])),
    [],
  );
  /**
   * An integration without a name shows its code.
   */
  protected readonly integrationChoices = choicesFrom(this.integrationList, (list) =>
    list.map(({ IntegrationCode: id, IntegrationName }) => ({ id, text: IntegrationName ?? id })),
  );
  protected readonly integration = signal('');
  protected readonly mayOnlyView = computed(() => this.page.can('view') && !this.page.can('edit'));
  /** The faults of rows that need a name, by their places. */
  protected readonly rowFaults = signal<readonly (string | undefined)[]>([]);
  /**
   * Undefined until the existing forms are loaded. Then it is a flat list for the tree: each form
   * is followed by its sections, which refer to it as `parent`.
   */
  protected readonly sources = computed(() =>
    this.setup.existing.isReady()
      ? this.setup.existing
          .value()
          .flatMap(({ code, name, sections }) => [
            { id: code, text: name },
            ...sections.map((one) => ({ id: one.code, text: one.name, parent: code })),
          ])
      : undefined,
  );
  /**
   * Names of 3 to 100 characters pass. Both limits share one message, so 2 and 101 characters are
   * answered alike.
   */
  protected readonly name = form(this.setup.name, (path) => {
    needed(path);
    minLength(path, 3, { message: 'FORM_NAME_LENGTH' });
    maxLength(path, 100, { message: 'FORM_NAME_LENGTH' });
  });

  constructor() {
    super();
    const { copying } = inject(QuestionCopies);
    // The rest is saved before asking whether anything is unsaved, since typed text may still be
    // waiting. Copies under way hold the user back as well.
    stayUntilSaved(this.questions.saves, () => {
      this.questions.saveRest();
      return copying() !== undefined || this.setup.hasUnsaved();
    });
  }

  /**
   * Returns whether the name is valid. If it isn't, the fault is shown at the field, so callers
   * can simply stop.
   */
  private hasName(): boolean {
    if (this.name().valid()) return true;
    this.name().markAsTouched();
    showFirstFault(this.name);
    return false;
  }

  /** Asks before sections with questions are deleted, or all sections at once. */
  private async mayLose(sections: readonly SectionDraft[], areAll = false): Promise<boolean> {
    const count = sections.flatMap(({ code }) => this.questions.of(code)).length;
    // Sections without questions go unasked, unless all go at once: then even two empty ones need
    // a yes. With no sections at all there is nothing to ask.
    if (!count && !(areAll && sections.length)) return true;
    const names = sections.map(({ name }) => `“${name}”`).join(', ');
    const question = count ? 'DELETE_SECTIONS' : 'DELETE_ROWS';
    const params = { count, names };
    return this.dialogs.confirm(question, { params, button: 'DELETE', isDanger: true });
  }

  protected async showSection(answer: 'No' | 'Yes'): Promise<void> {
    // The same answer again changes nothing, and an invalid name stops the step.
    if (answer === this.setup.sectionCreation() || !this.hasName()) return;
    // "Yes" loses nothing, but "No" gives up all sections, so the user is asked first.
    if (answer === 'Yes' || (await this.mayLose(this.setup.sections(), true))) {
      await this.setup.showSection(answer);
    }
  }

  /** Takes over typed rows. A removed row stays until its section was deleted. */
  protected async changeRows(rows: readonly SectionRow[]): Promise<void> {
    // Finds what has changed by comparing with the stored rows. A key that is missing now means a
    // removed row; the first object that isn't among the old ones is a typed or new row.
    const before = this.setup.rows();
    const gone = before.find(({ key }) => !rows.some((one) => one.key === key));
    const at = rows.findIndex((row) => !before.includes(row));
    // No row may be added below a blank one. When ['Size', ''] becomes ['Size', '', ''], the new
    // row has index 2, and the blank one at index 1 gets the fault.
    const isRefused = rows.length > before.length && rows[at - 1]?.text.trim() === '';
    this.rowFaults.set(
      rows.map((_, i) => (isRefused && i === at - 1 ? 'FIELD_MISSING' : undefined)),
    );
    if (!gone && !isRefused) {
      this.setup.addSection(rows, at);
      return;
    }
    // Puts the old rows back, as a copy, because the signal would take the same array for no
    // change. A refused row vanishes this way, and a removed one returns until its section is
    // deleted.
    this.setup.rows.set([...before]);
    const sections = this.setup.sections().filter(({ row }) => row === String(gone?.key));
    if (gone && (await this.mayLose(sections))) await this.setup.removeSection(gone);
  }

  protected async handleChecking(ticked: ReadonlySet<string>): Promise<void> {
    const before = this.setup.ticked();
    // One tick is handled at a time: the first id that was added or, if there is none, the first
    // that was removed.
    const added = [...ticked].find((id) => !before.has(id));
    const changed = added ?? [...before].find((id) => !ticked.has(id));
    if (changed === undefined) return;
    this.setup.ticked.set(ticked);
    // The user's ticks are stored and rendered before they are reset, so a refused tick is seen to
    // change back. The injector is passed because this runs outside an injection context.
    afterNextRender({ write: () => this.setup.resetTicks() }, { injector: this.injector });
    const sources = this.setup.sectionsOf(changed, this.tree()?.found() ?? new Set());
    if (added) {
      await this.setup.copySections(added, sources);
      return;
    }
    // A copied section keeps the code of its source. Sections whose source isn't among the
    // unticked ones stay.
    const codes = new Set<string | undefined>(sources.map(({ code }) => code));
    const lost = this.setup.sections().filter(({ source }) => codes.has(source));
    if (await this.mayLose(lost)) await this.setup.dropCopies(sources);
  }

  protected async deleteSection(section: SectionDraft): Promise<void> {
    if (await this.mayLose([section])) await this.setup.deleteSection(section);
  }

  protected async nextSlide(): Promise<void> {
    const isSole = this.setup.sectionCreation() === 'No';
    // The name is checked first, so the step isn't taken with an invalid one.
    if (this.hasName()) await this.setup.nextSlide(isSole ? 'formname' : 0);
  }

  /** Tells the server which integration was chosen. The page doesn't need the reply. */
  protected async selectIntegration(code: string): Promise<void> {
    // Set before the request, so the choice stays if that fails; the error is reported, not
    // thrown. An empty code clears the choice and sends nothing.
    this.integration.set(code);
    if (!code) return;
    const { domainID } = this.page.visitor;
    try {
      await firstValueFrom(this.integrations.getintegrationdetail(domainID, code));
    } catch (error) {
      this.page.report(error, 'selectIntegration()');
    }
  }
}
