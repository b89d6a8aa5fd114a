import { inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Build } from '#core/build';
import { whenDone } from '#core/when-done';
import { workflowEnvelope } from '#protocol/product-requests/administration';
import type { FieldSetting } from '#protocol/product-requests/forms';
import {
  hasOptions,
  newOption,
  type OptionDraft,
  type QuestionContent,
  type QuestionDraft,
  takeSettings,
} from './question-draft';
import { pageAt, type Pages, toggleBreak, withoutQuestion } from './question-pages';
import { keysOf, QuestionSaves, settingKey } from './question-saves';
import { XrqAdminService } from './xrq-admin.service';

/** The questions of the form that is being built. Each change is saved at once. */
@Injectable()
export class FormQuestions {
  private readonly build = inject(Build);
  private readonly changes = inject(QuestionSaves);
  private readonly service = inject(XrqAdminService);

  readonly page = this.changes.page;
  readonly saves = this.changes.saves;
  private readonly bySection = signal<ReadonlyMap<string, readonly QuestionDraft[]>>(new Map());
  /** The code of the question whose options and settings are being edited. */
  readonly current = signal('');
  /** Settings that the user is still typing. */
  private readonly typed = new Map<string, FieldSetting>();
  /** The page on which the next new section begins. */
  private counter = 0;

  of(section: string): readonly QuestionDraft[] {
    return this.bySection().get(section) ?? [];
  }

  all(): readonly QuestionDraft[] {
    return [...this.bySection().values()].flat();
  }

  /** Forgets unsaved changes in a deleted section. */
  forgetSection(section: string): void {
    for (const question of this.of(section)) this.saves.forget(keysOf(question));
    this.bySection.update((all) => new Map([...all].filter(([code]) => code !== section)));
  }

  /**
   * Creates a question at this place, or at the end, then saves its first options and settings.
   * Resolves with whether all was saved; with undefined if the question couldn't be created.
   */
  async addControls(
    section: string,
    content: QuestionContent,
    place?: number,
    sequence?: number,
  ): Promise<{ readonly question: QuestionDraft; readonly isSaved: boolean }> {
    const { type } = content;
    const record = {
      FormCreatorFieldCode: '',
      FormSectionCode: section,
      ControlTypeCode: type.ControlTypeCode,
      FormCreatorFieldType: content.fieldType || type.ControlTypeName,
      FormCreatorFieldKey: '',
      FormCreatorFieldName: '',
      Description: '',
      PageBreakIndex: 0,
      Sequence: 0,
    } as const;
    const request = this.changes.envelope({ objFormCreatorFieldInfo: record });
    const reply = await firstValueFrom(this.service.addControl(request));
    const { FormCreatorFieldCode: code, FormSectionCode = section } =
      reply?.objFormCreatorFieldInfo ?? {};
    if (!code) throw new Error('The server has created no question');
    const given = (reply?.Settings ?? []).map((one) => ({ ...one, FormCreatorFieldCode: code }));
    const { fieldType: _, settings, ...rest } = content;
    const question = {
      ...rest,
      options: hasOptions(type) ? content.options : [],
      settings: takeSettings(given, settings),
      code,
      sectionCode: FormSectionCode,
      hasBreak: false,
    };
    const placed = this.addQuestions(section, question, place);
    const wanted = sequence ?? this.of(section).findIndex((one) => one.code === code) + 1;
    return { question: placed, isSaved: await this.saveNew(placed, given, wanted) };
  }

  /** Adds copied questions in the order of their source. */
  private addQuestions(
    section: string,
    question: Omit<QuestionDraft, 'page'>,
    place?: number,
  ): QuestionDraft {
    const others = this.of(section);
    const { copiedFrom } = question;
    const next =
      copiedFrom === undefined
        ? -1
        : others.findIndex((one) => (one.copiedFrom ?? -1) > copiedFrom);
    const at = place ?? (next < 0 ? others.length : next);
    const placed = { ...question, page: pageAt(others, at, this.counter) };
    this.put(section, others.toSpliced(at, 0, placed));
    return placed;
  }

  private async saveNew(
    question: QuestionDraft,
    given: readonly Partial<FieldSetting>[],
    sequence: number,
  ): Promise<boolean> {
    const plain = takeSettings(given, []);
    const changed = question.settings.filter(
      ({ IsChecked, SelectedValue }, i) =>
        IsChecked !== plain[i]?.IsChecked || SelectedValue !== plain[i].SelectedValue,
    );
    const results = [await this.changes.saveQuestions(question, sequence)];
    // One after another, since the server lists options in the order in which they arrive.
    for (const { key } of question.options) {
      results.push(await this.addUpdateOptions(question.code, key));
    }
    for (const setting of changed) results.push(await this.updateSetting(setting));
    return results.every(Boolean);
  }

  private put(section: string, questions: readonly QuestionDraft[]): void {
    this.bySection.update((all) => new Map(all).set(section, questions));
  }

  /** Changes a question on the page, without saving it. */
  change(code: string, change: (question: QuestionDraft) => QuestionDraft): void {
    const question = this.find(code);
    if (!question) return;
    const { sectionCode } = question;
    const changed = this.of(sectionCode).map((one) => (one === question ? change(one) : one));
    this.put(sectionCode, changed);
  }

  private find(code: string): QuestionDraft | undefined {
    return this.all().find((one) => one.code === code);
  }

  /** Saves the questions of a section whose text, page or place has changed. */
  saveSection(section: string): void {
    for (const [i, one] of this.of(section).entries()) void this.changes.saveQuestions(one, i + 1);
  }

  /** Saves everything that the user is still typing. */
  saveRest(): void {
    for (const section of this.bySection().keys()) this.saveSection(section);
    for (const { code, options } of this.all()) {
      for (const { key } of options) void this.addUpdateOptions(code, key);
    }
    this.saveTyped();
  }

  /** Deletes a question. Resolves with whether it is gone. */
  async removeQue({ code, sectionCode }: QuestionDraft): Promise<boolean | undefined> {
    return this.page.run('removeQue()', async () => {
      await this.saves.settled(); // no save may arrive after the deletion
      const objFormFieldSettingConfigInfo: FieldSetting = {
        FieldSettingConfigCode: '',
        FormCreatorFieldCode: code,
        SettingCode: '',
        IsChecked: true,
        SettingName: '',
        IsAllowed: true,
        SelectedValue: '',
        DefaultValues: [''],
      };
      const isTest = this.build.deletesFormQuestionsAsTest;
      const record = { objFormFieldSettingConfigInfo };
      const request = workflowEnvelope(this.page.visitor, record, { isTest });
      await whenDone(this.service.deletQuestion(request));
      const questions = this.of(sectionCode);
      const at = questions.findIndex((one) => one.code === code);
      const gone = questions[at];
      if (gone) this.saves.forget(keysOf(gone));
      this.arrange(sectionCode, (pages) => withoutQuestion(pages, at));
      this.current.set(this.of(sectionCode)[Math.max(0, at - 1)]?.code ?? '');
      return true;
    });
  }

  addPageBreak({ code, sectionCode }: QuestionDraft): void {
    const at = this.of(sectionCode).findIndex((one) => one.code === code);
    this.arrange(sectionCode, (pages) => toggleBreak(pages, at));
  }

  private arrange(
    section: string,
    change: (pages: Pages<QuestionDraft>) => Pages<QuestionDraft>,
  ): void {
    const { counter, questions } = change({ questions: this.of(section), counter: this.counter });
    this.counter = counter;
    this.put(section, questions);
    this.saveSection(section);
  }

  /** Adds an empty option after this one. */
  addOptions(question: string, after: number): void {
    this.change(question, (one) => ({
      ...one,
      options: one.options.toSpliced(after + 1, 0, newOption()),
    }));
  }

  changeOption(question: string, key: string, change: Partial<OptionDraft>): void {
    this.change(question, (one) => ({
      ...one,
      options: one.options.map((option) =>
        option.key === key ? { ...option, ...change } : option,
      ),
    }));
  }

  /** Changes jumps in copied questions, so that they lead to copies, not to their sources. */
  redirect(heirs: ReadonlyMap<string, string>): void {
    for (const { code, copiedFrom, options } of this.all()) {
      if (copiedFrom === undefined) continue;
      for (const { jumpsTo: origin, key } of options) {
        const jumpsTo = heirs.get(origin);
        if (!jumpsTo) continue;
        this.changeOption(code, key, { jumpsTo });
        void this.addUpdateOptions(code, key);
      }
    }
  }

  addUpdateOptions(question: string, key: string): Promise<boolean> {
    return this.changes.saveOption(
      question,
      key,
      () => this.findOption(question, key),
      (code) => this.changeOption(question, key, { code }),
      () => this.makeRoom(question, key),
    );
  }

  /**
   * The server lists options by age. So one that is created before others which are already there
   * takes the record of the next one, which takes that of its own next one, and the last one gets
   * the new record. Returns that last one.
   */
  private makeRoom(question: string, key: string): OptionDraft | undefined {
    const { options = [] } = this.find(question) ?? {};
    const at = options.findIndex((one) => one.key === key);
    const added = options[at];
    if (!added) return undefined;
    const older = options.filter(
      (one, i) => i > at && one.code && !this.changes.isDeleted(one.key),
    );
    const places = [added, ...older];
    const records = [...older, added];
    const moved = options.map((one) => {
      const { code, key: record } = records[places.indexOf(one)] ?? one;
      return { ...one, code, key: record };
    });
    this.change(question, (one) => ({ ...one, options: moved }));
    for (const one of older) void this.addUpdateOptions(question, one.key);
    return this.findOption(question, key);
  }

  private findOption(question: string, key: string): OptionDraft | undefined {
    return this.find(question)?.options.find((one) => one.key === key);
  }

  /** Deletes an option, but not the first one. */
  async removeOption(question: string, at: number): Promise<boolean> {
    const key = this.find(question)?.options[at]?.key;
    if (!at || !key) return false;
    const forget = () =>
      this.change(question, (one) => ({
        ...one,
        options: one.options.filter((option) => option.key !== key),
      }));
    return this.changes.deleteOption(key, () => this.findOption(question, key)?.code, forget);
  }

  /** Remembers a setting while the user types it; null while its value is invalid. */
  typeSetting(setting: FieldSetting, changed: FieldSetting | null): void {
    this.typed.delete(settingKey(setting));
    // A setting that was typed back needs no save.
    const isNew = changed?.SelectedValue !== setting.SelectedValue;
    if (changed && isNew) this.typed.set(settingKey(setting), changed);
  }

  saveTyped(): void {
    for (const setting of this.typed.values()) void this.updateSetting(setting);
    this.typed.clear();
  }

  async updateSetting(setting: FieldSetting): Promise<boolean> {
    this.typed.delete(settingKey(setting)); // so that an earlier value isn't saved after this one
    this.change(setting.FormCreatorFieldCode, (one) => ({
      ...one,
      settings: one.settings.map((old) =>
        settingKey(old) === settingKey(setting) ? setting : old,
      ),
    }));
    return this.changes.saveSetting(setting);
  }
}
