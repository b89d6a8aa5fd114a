import { perTenant } from '#demo-server/memory';

/**
 * The courses that learners have chosen themselves, as texts of user id and course id. Those of
 * paths have "path" between them, those of assessments "assess".
 */
export const enrolmentsOf = perTenant(() => new Set<string>());
