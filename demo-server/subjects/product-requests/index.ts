import { checklistGroups } from '#demo-server/subjects/product-requests/checklist-groups';
import { enquiries } from '#demo-server/subjects/product-requests/enquiries';
import type { Subject } from '#demo-server/world';

export const productRequests: readonly Subject[] = [checklistGroups, enquiries];
