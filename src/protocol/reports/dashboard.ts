/** The learning results of an organisation. Only the service knows what each part contains. */
export interface OrganisationStatistics {
  readonly Overall?: unknown;
  readonly overallUser?: unknown;
  readonly Elearn?: unknown;
  readonly GlobalElearn?: unknown;
  readonly Assess?: unknown;
  readonly GlobalAssessment?: unknown;
  readonly ClassroomTraining?: unknown;
  readonly GlobalTraining?: unknown;
  readonly Usability?: unknown;
}

/** A course with the results of all its learners. Services may add further fields. */
export interface CourseOrgRow {
  readonly domainName?: string;
  readonly domainAbbr?: string;
  readonly courseTopic?: string;
  readonly courseCategory?: string;
  readonly courseType?: string;
  readonly courseName?: string;
  readonly courseRating?: number | string;
  readonly manDays?: number | string;
  readonly userCount?: number | string;
  readonly courseCompletedCount?: number | string;
  readonly courseInCompletedCount?: number | string;
  readonly courseNotAttemptedCount?: number | string;
  readonly [member: string]: unknown;
}
