import type { ReplyTable } from '#core/reply-table';
import type { Edition } from '#data/edition';
import type { PathNewsBody } from '#data/learning-paths/learning-path.service';
import type { Filter } from '#data/topic-lists/list-filters';

/** The differences between the editions in the learner's assessments. */
export interface AssessmentsEdition {
  readonly filters: readonly Filter[];
  readonly countsEquivalent: boolean;
  /** Whether topics below the first one show the count of all assessments, or only of their own. */
  readonly countsAll: boolean;
  /** Whether an assessment opens only once the list of all has come. */
  readonly opensAfterList: boolean;
  /** Whether all learning paths with the assessment show, or only the one that led here. */
  readonly showsAllPaths: boolean;
  /** The content of reports to learning paths. */
  readonly pathNewsBody: PathNewsBody;
  readonly hasTour: boolean;
  /** Whether phones load a course's data again after the quiz. */
  readonly hasPlayer: boolean;
  readonly enrolReplies: ReplyTable;
  /** The pictures for assessments without one. Tenants may have others at these addresses. */
  readonly noPicture: { readonly list: string; readonly details: string };
}

const pictures = './assets/app/media/img';

/** The reply that refuses an enrolment. The service has no fixed word for a success. */
const refused = {
  ENROLLATTEMPTSEXCEEDED: { type: 'error', text: 'ENROLLATTEMPTSEXCEEDED' },
} as const;

const business: AssessmentsEdition = {
  filters: ['availability', 'duty', 'sort'],
  countsEquivalent: true,
  countsAll: false,
  opensAfterList: false,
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
    opensAfterList: true,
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
