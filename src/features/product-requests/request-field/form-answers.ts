import { computed, linkedSignal, type Signal, signal } from '@angular/core';
import type { FieldValueRecord, RequestFormSection } from '#protocol/product-requests/forms';
import { faultIn } from './answers';
import { readQuestion, splitIntoSlides } from './questions';
import { nextSlide, type PlacedQuestion, wayThrough } from './way-through';

export interface FormQuestion extends PlacedQuestion {
  /** The record in which the answer is stored. */
  readonly record: Partial<FieldValueRecord>;
}

/** A form that is being filled in: its questions and answers, and the slide that shows. */
export class FormAnswers {
  readonly sectionData: Signal<readonly RequestFormSection[]>;
  private readonly slides = computed(() => splitIntoSlides(this.sectionData()));
  readonly questions = computed(() =>
    this.slides().flatMap((slides, section) =>
      slides.flatMap((fields, slide) =>
        fields.map((field): FormQuestion => ({
          question: readQuestion(field),
          record: field.objEnquiryFormFieldValueInfo ?? {},
          section,
          sectionCode: field.FormSectionCode,
          slide,
        })),
      ),
    ),
  );
  private readonly answers = linkedSignal<ReadonlyMap<string, string>>(() => {
    const all = this.questions();
    return new Map(all.map(({ question, record }) => [question.code, storedIn(record)]));
  });
  /** The first questions of the slides on the way here, which lead back. */
  private readonly trail = signal<readonly number[]>([0]);

  private readonly way = computed(() => wayThrough(this.questions(), this.answerOf));
  private readonly at = computed(() => this.trail().at(-1) ?? 0);
  /** The questions on the present slide. */
  readonly shown = computed(() => {
    const here = this.questions()[this.at()];
    return this.questions().filter(
      ({ section, slide }) => section === here?.section && slide === here.slide,
    );
  });
  /** The number of the section and the slide, from 1. */
  readonly place = computed(() => {
    const { section = 0, slide = 0 } = this.questions()[this.at()] ?? {};
    const sections = this.slides().length;
    const slides = this.slides()[section]?.length ?? 0;
    return { section: section + 1, sections, slide: slide + 1, slides };
  });
  readonly isFirst = computed(() => this.trail().length < 2);
  private readonly after = computed(() => nextSlide(this.questions(), this.at(), this.answerOf));
  readonly isLast = computed(() => this.after() === undefined);

  constructor(sections: Signal<readonly RequestFormSection[]>) {
    this.sectionData = sections;
  }

  readonly answerOf = (code: string): string => this.answers().get(code) ?? '';

  answer(code: string, answer: string): void {
    this.answers.update((all) => new Map(all).set(code, answer));
  }

  /** Whether a question must be answered. One that was skipped by a jump needn't be. */
  isNeeded(one: FormQuestion): boolean {
    return one.question.isMandatory && this.way().has(this.questions().indexOf(one));
  }

  /** Whether a question's answer is valid. */
  isRight(one: FormQuestion): boolean {
    return !faultIn(one.question, this.answerOf(one.question.code), this.isNeeded(one));
  }

  /** The first question that passes the test. Those that were skipped by a jump don't count. */
  findOnWay(test: (one: FormQuestion) => boolean): FormQuestion | undefined {
    return this.questions().find((one, at) => this.way().has(at) && test(one));
  }

  next(): void {
    const after = this.after();
    if (after !== undefined) this.trail.update((trail) => [...trail, after]);
  }

  previous(): void {
    if (!this.isFirst()) this.trail.update((trail) => trail.slice(0, -1));
  }

  /**
   * Opens the slide with this question, with the way back as if one had gone there from the start.
   */
  goTo(one: FormQuestion): void {
    const all = this.questions();
    const isThere = (at: number) => all[at]?.section === one.section && all[at].slide === one.slide;
    const trail = [0];
    for (let at = 0; !isThere(at);) {
      const next = nextSlide(all, at, this.answerOf);
      // The way may end before the question, or turn back.
      at = next === undefined || trail.includes(next) ? all.indexOf(one) : next;
      trail.push(at);
    }
    this.trail.set(trail);
  }
}

export function storedIn({ EnquiryFieldValue }: Partial<FieldValueRecord>): string {
  return EnquiryFieldValue ?? '';
}
