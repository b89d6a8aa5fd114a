import { masters } from '#demo-server/subjects/communication/masters';
import { services } from '#demo-server/subjects/communication/services';
import { templates } from '#demo-server/subjects/communication/templates';
import type { Subject } from '#demo-server/world';

export const communication: readonly Subject[] = [masters, services, templates];
