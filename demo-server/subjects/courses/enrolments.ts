import { perTenant } from '#demo-server/memory';

/**
 * User id and course id of each course that a learner chose himself; a path's after "path", an
 * assessment's after "assess".
 */
export const enrolmentsOf = perTenant(() => new Set<string>());
