import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { firstValueFrom, map } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { injectSay } from '#core/say';
import { whenDone } from '#core/when-done';
import type { FormRecord } from '#protocol/product-requests/form-builder';
import { FormQuestions } from './form-questions';
import { QuestionCopies } from './question-copies';
import { QuestionSaves } from './question-saves';
import {
  asListed,
  copySection,
  isNameTaken,
  type SectionDraft,
  type SectionRow,
  soleSection,
  typeSection,
  withCodes,
} from './section-draft';
import { XrqAdminService } from './xrq-admin.service';

/** A section of another form, from which questions can be copied. */
interface SourceSection {
  readonly code: string;
  readonly name: string;
}

let rows = 0;
const blankRow = (): SectionRow => ({ key: `row-${++rows}`, text: '' });

/** The name and sections of the form that is being built. */
@Injectable()
export class FormSetup {
  private readonly alerts = inject(AlertService);
  private readonly copies = inject(QuestionCopies);
  private readonly questions = inject(FormQuestions);
  private readonly saves = inject(QuestionSaves);
  private readonly say = injectSay();
  private readonly service = inject(XrqAdminService);
  private readonly page = this.questions.page;

  readonly name = signal('');
  /** Whether the form has sections; "" until the user has answered that. */
  readonly sectionCreation = signal<'' | 'No' | 'Yes'>('');
  readonly rows = signal<readonly SectionRow[]>([]);
  readonly sections = signal<readonly SectionDraft[]>([]);
  /** The section whose questions are being edited; undefined while the user names the form. */
  readonly openedKey = signal<string | undefined>(undefined);
  readonly opened = computed(() => this.sections().find(({ key }) => key === this.openedKey()));
  /** Other forms with sections. The new form can't have one of their names. */
  readonly existing = this.page.load(
    'existingFormsList()',
    () =>
      this.service.getFormList(this.saves.envelope({})).pipe(
        map((reply) =>
          (reply?.objFormWithSectionInfo ?? [])
            .map(({ FormCode: code, FormName: name = '', objFormSection: list = [] }) => ({
              code,
              name,
              sections: list.map((one): SourceSection => ({
                code: one.FormSectionCode ?? '',
                name: one.FormSectionName ?? '',
              })),
            }))
            .filter(({ sections }) => sections.length),
        ),
      ),
    [],
  );
  /**
   * The forms and sections whose questions are copied. A form is ticked if all its sections are.
   */
  readonly ticked = linkedSignal<ReadonlySet<string>>(() => this.taken());

  /** The form as the server has stored it. */
  private form: Partial<FormRecord> = {};
  /** The stored names: that of the form, and those of the sections by their codes. */
  private storedName = '';
  private readonly storedSections = new Map<string, string>();

  private taken(): ReadonlySet<string> {
    const sources = new Set(this.sections().map(({ source }) => source));
    return new Set(
      this.existing.value().flatMap(({ code, sections }) => {
        const own = sections.filter((one) => sources.has(one.code)).map((one) => one.code);
        return own.length === sections.length ? [code, ...own] : own;
      }),
    );
  }

  /** Shows the ticks as they are stored, after a change that wasn't made. */
  resetTicks(): void {
    this.ticked.set(this.taken());
  }

  /** The form's code; "" until it is saved. */
  get formCode(): string {
    return this.form.FormCode ?? '';
  }

  /** Whether there are names or sections that aren't saved yet. */
  hasUnsaved(): boolean {
    const isStored = ({ code, name }: SectionDraft) => this.storedSections.get(code) === name;
    return (
      this.name() !== this.storedName ||
      !this.sections().every(isStored) ||
      this.refusedRows().length > 0
    );
  }

  /** The rows whose names can't be used for a section. */
  private refusedRows(): readonly SectionRow[] {
    return this.rows().filter(({ key, text }) => {
      const own = this.sections().find((one) => one.row === String(key));
      return text.trim() && text !== own?.name;
    });
  }

  /** Whether another form has this name, so that it can't be saved. */
  isFormNameTaken(): boolean {
    const isTaken = this.existing
      .value()
      .some(({ code, name }) => name === this.name() && code !== this.form.FormCode);
    if (isTaken) {
      this.alerts.error('Form name already exists !');
      this.sectionCreation.set('');
    } else this.alerts.clear();
    return isTaken;
  }

  /** Creates the form, or saves its new name. */
  private async addFormName(): Promise<boolean | undefined> {
    if (this.isFormNameTaken()) return false;
    const save = async () => {
      const { FormCode = '', FormIdentifier = '' } = this.form;
      const FormName = this.name();
      const Ref_Domain_ID = String(this.page.visitor.domainID);
      const objFormCreator = {
        FormCode,
        FormIdentifier,
        FormName,
        FormDescription: FormName,
        Ref_Domain_ID,
      };
      const request = this.saves.envelope({ objFormCreator });
      const reply = await firstValueFrom(this.service.createFormName(request));
      if (!reply?.objFormCreator?.FormCode) throw new Error('The server has saved no form');
      this.form = reply.objFormCreator;
      this.storedName = FormName;
      return true;
    };
    return this.page.run('addFormName()', save, { adding: !this.form.FormCode && this });
  }

  async showSection(answer: 'No' | 'Yes'): Promise<void> {
    if (!(await this.addFormName())) return;
    if (answer === 'No') {
      if (!(await this.dropSections(this.sections()))) return;
      this.rows.set([]);
      this.existing.reload();
    }
    this.sectionCreation.set(answer);
    if (!this.rows().length) this.rows.set([blankRow()]);
  }

  /** Takes over the typed names of sections. */
  addSection(rows: readonly SectionRow[], at: number): void {
    const row = rows[at];
    if (!row) return;
    this.rows.set(rows);
    const own = this.sections().find((one) => one.row === String(row.key));
    if (isNameTaken(this.sections(), row.text, own)) this.refuseNames([row.text]);
    else this.alerts.clear();
    this.sections.update((all) => typeSection(all, row, at));
  }

  private refuseNames(names: readonly string[]): void {
    this.alerts.error(this.say('SECTION_NAME_TAKEN', { name: names.join(', ') }));
  }

  async removeSection(row: SectionRow): Promise<void> {
    const section = this.sections().find((one) => one.row === String(row.key));
    if (section && !(await this.dropSections([section], 'removeSection()'))) return;
    this.rows.update((all) => all.filter((one) => one.key !== row.key));
    if (section?.code) this.alerts.success('Section deleted successfully.', true);
  }

  async deleteSection(section: SectionDraft): Promise<void> {
    const at = this.sections().indexOf(section);
    if (!(await this.dropSections([section], 'deleteSection()'))) return;
    this.rows.update((all) => all.filter(({ key }) => String(key) !== section.row));
    if (this.openedKey() !== section.key) return;
    this.openedKey.set(this.sections()[Math.max(0, at - 1)]?.key);
  }

  /** Deletes sections, at the server first. If one fails, the rest stay. */
  private dropSections(
    sections: readonly SectionDraft[],
    operation = 'showSection()',
  ): Promise<boolean | undefined> {
    return this.page.run(operation, async () => {
      await this.saves.saves.settled();
      for (const { code, key, name, sequence } of sections) {
        if (code) {
          const objFormSection = {
            FormSectionCode: code,
            FormCode: this.form.FormCode ?? '',
            FormSectionName: name,
            Sequence: sequence,
          };
          const request = this.saves.envelope({ objFormSection });
          await whenDone(this.service.deleteSectionName(request));
          this.questions.forgetSection(code);
        }
        this.sections.update((all) => all.filter((one) => one.key !== key));
      }
      return true;
    });
  }

  /** The sections that belong to a tick which was changed. */
  sectionsOf(ticked: string, shown: ReadonlySet<string>): readonly SourceSection[] {
    const form = this.existing.value().find(({ code }) => code === ticked);
    if (form) return form.sections.filter(({ code }) => shown.has(code));
    return this.existing
      .value()
      .flatMap(({ sections }) => sections)
      .filter(({ code }) => code === ticked);
  }

  /** Copies sections of other forms, except those whose names this form has already. */
  async copySections(ticked: string, sources: readonly SourceSection[]): Promise<void> {
    const refused: string[] = [];
    this.alerts.clear();
    const before = this.sections().length;
    for (const { code, name } of sources) {
      if (this.sections().some(({ source }) => source === code)) continue;
      if (isNameTaken(this.sections(), name)) refused.push(name);
      else this.sections.update((all) => [...all, copySection(name, code)]);
    }
    if (refused.length) this.refuseNames(refused);
    if (this.sections().length === before) return;
    const isForm = this.existing.value().some(({ code }) => code === ticked);
    await this.copies.fetch(isForm ? ticked : '', isForm ? '' : ticked);
  }

  async dropCopies(sources: readonly SourceSection[]): Promise<void> {
    const gone = this.sections().filter((one) => sources.some(({ code }) => code === one.source));
    if (!(await this.dropSections(gone, 'handleChecking()'))) return;
    this.copies.forget(sources.map(({ code }) => code));
    if (gone.length && !this.sections().length) this.sectionCreation.set('No');
  }

  /**
   * Saves the form and opens a section; "formname" opens the only one of a form without sections.
   */
  async nextSlide(target: number | 'formname' | 'next'): Promise<void> {
    const wrong = this.refusedRows();
    if (target !== 'formname' && wrong.length) {
      this.refuseNames(wrong.map(({ text }) => text));
      return;
    }
    if (!(await this.addFormName())) return;
    if (target === 'formname') {
      this.sections.update((all) => [soleSection(all, this.name()), ...all.slice(1)]);
    }
    const now = this.sections().findIndex(({ key }) => key === this.openedKey());
    const at = target === 'next' ? now + 1 : Number(target) || 0;
    const section = this.sections()[at];
    if (section) await this.addSectionName(section);
    else this.alerts.error('NO_SECTION_YET');
  }

  /** Saves all sections one after another, then opens this one. */
  private addSectionName({ key }: SectionDraft): Promise<unknown> {
    const save = async () => {
      let listed: Parameters<typeof asListed>[1] = [];
      for (const each of this.sections()) {
        const objFormSection = {
          FormSectionCode: each.code,
          FormCode: this.form.FormCode ?? '',
          FormSectionName: each.name,
          Sequence: each.sequence,
          Ref_Domain_ID: String(this.page.visitor.domainID),
        };
        const request = this.saves.envelope({ objFormSection });
        const reply = await firstValueFrom(this.service.createSectionName(request));
        listed = reply?.objFormSectionList ?? [];
        this.sections.update((all) => withCodes(all, listed));
        const code = this.sections().find((one) => one.key === each.key)?.code;
        if (!code) throw new Error(`The server has not created the section "${each.name}"`);
        this.storedSections.set(code, each.name);
      }
      this.sections.update((all) => asListed(all, listed));
      for (const { code, name } of this.sections()) {
        if (!this.storedSections.has(code)) this.storedSections.set(code, name);
      }
      this.openedKey.set(key);
      window.scrollTo({ top: 0 });
      await this.copies.copyQuestions(this.opened(), this.sections());
    };
    const adding = this.sections().some(({ code }) => !code) && this;
    return this.page.run('addSectionName()', save, { adding });
  }
}
