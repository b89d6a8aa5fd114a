import { assessmentCategories } from '#demo-server/subjects/assessments/categories';
import { assessmentList } from '#demo-server/subjects/assessments/assessments';
import type { Subject } from '#demo-server/world';

export const assessments: readonly Subject[] = [assessmentList, assessmentCategories];
