/*
 * Decides whether a search finds an assessment. fitsAll compares filters with the facts of an
 * object: a list needs one entry in common, a number must lie in a range, and a day must suit
 * isWithin. assessmentFilter reads the bank filter once and returns a test that gathers an
 * assessment's facts from its record and its question banks, then leaves the other filters to
 * fitsAll.
 */
import type { DemoAssessment } from '#demo-server/subjects/assessments/demo-assessments';
import { recordFor } from '#demo-server/subjects/assessments/editor';
import {
  banksOf,
  categoryOf,
  complexities,
  questionsIn,
} from '#demo-server/subjects/assessments/question-store';
import { isWithin } from '#demo-server/subjects/users/find-users';
import type { Tenant } from '#demo-server/world';
import { bankNamesIn } from '#protocol/assessments/question-banks';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';

/** The filters of a search, by their keys. */
export type Wanted = Readonly<Record<string, unknown>>;

/** What filters compare of an object: entries of lists, numbers, and days. */
interface Facts {
  /**
   * Compared as text without regard to case.
   */
  readonly lists?: Readonly<Record<string, readonly unknown[]>>;
  /**
   * The filters for these have From and To after the name: Duration is held against DurationFrom
   * and DurationTo.
   */
  readonly numbers?: Readonly<Record<string, number>>;
  readonly days?: Readonly<Record<string, string>>;
}

/**
 * A filter that is missing or neither text nor number, such as an array, counts as empty.
 */
const textOf = (wanted: Wanted, name: string) => {
  const value = wanted[name];
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
};
const everything = new Set(['all', 'both']);

/** Whether an object fits all filters. Empty ones limit nothing. */
export function fitsAll(wanted: Wanted, { days = {}, lists = {}, numbers = {} }: Facts): boolean {
  // The filter "A,,b" gives a and b. If one entry is "all" or "both", the result is empty and the
  // filter limits nothing, whatever else it names.
  const entries = (name: string) => {
    const asked = textOf(wanted, name).toLowerCase().split(',').filter(Boolean);
    return asked.some((one) => everything.has(one)) ? [] : asked;
  };
  return (
    Object.entries(lists).every(([name, own]) => {
      const asked = entries(name);
      return !asked.length || own.some((one) => asked.includes(String(one).toLowerCase()));
    }) &&
    Object.entries(numbers).every(([name, own]) => {
      // An empty end becomes 0, and two zeros limit nothing. Both ends belong to the range, so 5
      // to 10 includes 10.
      const [from, to] = ['From', 'To'].map((end) => Number(textOf(wanted, name + end)));
      return (!from && !to) || (own >= (from ?? 0) && own <= (to ?? 0));
    }) &&
    Object.entries(days).every(([name, own]) => {
      const asked = textOf(wanted, name);
      return !asked || isWithin(own, asked);
    })
  );
}

/** Returns whether a search finds an assessment. */
export function assessmentFilter(tenant: Tenant, wanted: Wanted): (one: DemoAssessment) => boolean {
  const askedBanks = bankNamesIn(textOf(wanted, 'QuestionBank'), banksOf(tenant));
  // Assessments that name the same banks share one result, so their questions are gone through
  // once per search.
  const known = new Map<string, { categories: Set<number>; levels: Set<number> }>();
  /** The categories and the like of the questions in these banks. */
  const filed = (names: string) => {
    // For names already known this stays empty and unused, since found then comes from the map.
    const questions = known.has(names) ? [] : questionsIn(tenant, names);
    const found = known.get(names) ?? {
      categories: new Set(questions.map(categoryOf)),
      levels: new Set(
        complexities
          .filter(({ name }) => questions.some(({ complexity }) => complexity === name))
          .map(({ complexityID }) => complexityID),
      ),
    };
    known.set(names, found);
    return found;
  };
  return (one) => {
    const record = recordFor(tenant, one);
    const { questionBankName = '' } = record;
    const banks = bankNamesIn(questionBankName, banksOf(tenant));
    // Banks are compared here and not in fitsAll, as bankNamesIn has to read both texts first. One
    // bank in common is enough.
    if (askedBanks.length && !askedBanks.some((name) => banks.includes(name))) return false;
    const { categories, levels } = filed(questionBankName);
    const competencies = record.assessmentCompetency ?? [];
    // Turns a flag into a list of one word, so that it can be filtered like the other lists.
    const yesNo = (flag: unknown) => [isOn(flag) ? 'Yes' : 'No'];
    // The keys below must be those of the search, because fitsAll looks up each filter by the
    // fact's name.
    return fitsAll(wanted, {
      lists: {
        TopicIDs: [record.topicID],
        AssessmentIDs: [one.id],
        QuestionCategoryIDs: [...categories],
        QuestionComplexityIDs: [...levels],
        Competency: competencies.map(({ competencyCode }) => competencyCode),
        Proficiency: competencies.map(({ proficiencyCode }) => proficiencyCode),
        LearningInterventionGroupIDs: [1 + (one.id % 2)],
        AssessmentLevel: [record.level],
        Catalogue: yesNo(record.isVisibleInCatalogue),
        AssessmentMandatory: yesNo(record.isMandatory),
        AssessmentSequence: [],
        AssessmentStatus: [isOn(record.isActive) && !one.isExpired ? 'Active' : 'Inactive'],
      },
      numbers: {
        MinimumPassing: numberOf(record.passignScore),
        Duration: numberOf(record.duration),
        NumberofAttempts: numberOf(record.noOfAttempt),
      },
    });
  };
}
