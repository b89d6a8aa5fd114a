import type { ReplyTable } from '#core/reply-table';
import type { Edition } from '#data/edition';
import type { PathNewsBody } from '#data/learning-paths/learning-path.service';
import type { Filter } from '#data/topic-lists/list-filters';

/** What differs between the editions of the learner's assessments. */
export interface AssessmentsEdition {
  readonly filters: readonly Filter[];
  readonly countsEquivalent: boolean;
  /** Whether the topics below the first count all assessments, or only those below them. */
  readonly countsAll: boolean;
  /** Whether all paths of the assessment show, or only the one that led here. */
  readonly showsAllPaths: boolean;
  /** What the server gets when a path hears of the assessment. */
  readonly pathNewsBody: PathNewsBody;
  readonly hasTour: boolean;
  /** Whether the quiz is the one that refreshes all of a course on phones. */
  readonly hasPlayer: boolean;
  readonly enrolReplies: ReplyTable;
  /** What stands in for a missing picture. Tenants may have others at these addresses. */
  readonly noPicture: { readonly list: string; readonly details: string };
}

const pictures = './assets/app/media/img';

/** The service names no word for an enrolled learner, only one that refuses him. */
const refused = {
  ENROLLATTEMPTSEXCEEDED: { type: 'error', text: 'ENROLLATTEMPTSEXCEEDED' },
} as const;

const business: AssessmentsEdition = {
  filters: ['availability', 'duty', 'sort'],
  countsEquivalent: true,
  countsAll: false,
  showsAllPaths: true,
  pathNewsBody: {},
  hasTour: false,
  hasPlayer: false,
  enrolReplies: {
    ...refused,
    '*': { type: 'success', text: 'Assessmment enrolled successfully' },
  },
  noPicture: {
    list: `${pictures}/assessment_dummy.svg`,
    details: `${pictures}/assessment_dummy.svg`,
  },
};

export const assessmentEditions: Readonly<Record<Edition, AssessmentsEdition>> = {
  business,
  calculator: business,
  b2c: {
    filters: ['availability', 'sort'],
    countsEquivalent: false,
    countsAll: true,
    showsAllPaths: false,
    pathNewsBody: '',
    hasTour: true,
    hasPlayer: true,
    enrolReplies: { ...refused, '*': { type: 'success', text: 'Module Enrolment Successfull' } },
    noPicture: {
      list: `${pictures}/b2c/assessment_dummy.svg`,
      details: `${pictures}/b2c/assessment_dummy.png`,
    },
  },
};
