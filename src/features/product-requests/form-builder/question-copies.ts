import { inject, Injectable, signal } from '@angular/core';
import { from, lastValueFrom, mergeMap } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { repeatable } from '#core/refusal';
import { injectSay } from '#core/say';
import type { SectionFields } from '#protocol/product-requests/form-builder';
import { FormQuestions } from './form-questions';
import { copyOf } from './question-draft';
import type { SectionDraft } from './section-draft';
import { QuestionSaves } from './question-saves';
import { XrqAdminService } from './xrq-admin.service';

/** How many questions are copied at the same time. */
const copiesAtOnce = 6;

/** Copies questions from other forms. */
@Injectable()
export class QuestionCopies {
  private readonly alerts = inject(AlertService);
  private readonly questions = inject(FormQuestions);
  private readonly saves = inject(QuestionSaves);
  private readonly say = injectSay();
  private readonly service = inject(XrqAdminService);

  /** The progress of the copying; undefined when none is under way. */
  readonly copying = signal<{ readonly done: number; readonly count: number } | undefined>(
    undefined,
  );
  /** The forms from which sections are copied, by the codes of these sections. */
  private readonly copyForms = new Map<string, SectionFields>();
  /** Questions that were copied already. */
  private readonly copied = new Set<string>();
  /** The codes of the copies, by those of their sources. */
  private readonly heirs = new Map<string, string>();

  /** Loads the questions of a form, or of one section. */
  async fetch(formCode: string, sectionCode: string): Promise<void> {
    try {
      await this.existingFormsSectionDetails(formCode, sectionCode);
    } catch (error) {
      // They are loaded again when the section is opened.
      this.questions.page.report(error, 'existingFormsSectionDetails()');
    }
  }

  forget(sections: readonly string[]): void {
    for (const code of sections) this.copyForms.delete(code);
  }

  private async existingFormsSectionDetails(
    FormCode: string,
    FormSectionCode: string,
  ): Promise<void> {
    const objFormSection = { FormSectionCode, FormCode, FormSectionName: '', Sequence: 0 };
    const request = this.saves.envelope({ objFormSection });
    const reply = await ask(this.service.getFormDetails(request));
    for (const one of reply?.objFormSectionFieldList ?? []) {
      this.copyForms.set(one.FormSectionCode, one);
    }
  }

  /**
   * Copies a section's questions, each only once: if the user has deleted a copy, it doesn't come
   * back.
   */
  async copyQuestions(
    { code, source }: Partial<SectionDraft> = {},
    sections: readonly SectionDraft[] = [],
  ): Promise<void> {
    if (!source || !code) return;
    if (!this.copyForms.has(source)) {
      await repeatable(this.existingFormsSectionDetails('', source));
    }
    const names = new Set(this.questions.all().map(({ text }) => text));
    const skipped: string[] = [];
    const waiting = (this.copyForms.get(source)?.Fields ?? [])
      .map((field, i) => ({
        content: copyOf(field, i),
        id: `${code}/${i}`,
        origin: field.FormCreatorFieldCode ?? '',
      }))
      .filter(({ content: { text }, id }) => {
        if (this.copied.has(id)) return false;
        if (!names.has(text)) return names.add(text);
        this.copied.add(id);
        skipped.push(text);
        return false;
      });
    const before = this.questions.of(code).length;
    const copy = async ({ content, id, origin }: (typeof waiting)[number], at: number) => {
      const added = await this.questions
        .addControls(code, content, undefined, before + at + 1)
        .catch((error: unknown) => this.questions.page.report(error, 'addControls()'));
      if (!added) return;
      this.copied.add(id);
      this.heirs.set(origin, added.question.code);
      if (added.isSaved) this.copying.update((now) => now && { ...now, done: now.done + 1 });
    };
    this.copying.set(waiting.length ? { done: 0, count: waiting.length } : undefined);
    const copies = from(waiting).pipe(mergeMap(copy, copiesAtOnce));
    await lastValueFrom(copies, { defaultValue: undefined });
    for (const one of sections) if (one.source) this.heirs.set(one.source, one.code);
    this.questions.redirect(this.heirs);
    this.questions.saveSection(code);
    const { count = 0, done = 0 } = this.copying() ?? {};
    this.copying.set(undefined);
    if (done < count) {
      this.alerts.error(this.say('QUESTIONS_NOT_COPIED', { count: count - done }));
    } else if (skipped.length) {
      this.alerts.warning(this.say('QUESTIONS_SKIPPED', { names: skipped.join(', ') }));
    }
  }
}
