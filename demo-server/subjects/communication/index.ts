/*
 * Joins the subjects about communication, from layouts to triggers, into one readonly array. It
 * has no logic of its own; a new subject of this area must be added here to belong to the group.
 */
import { layouts } from '#demo-server/subjects/communication/layouts';
import { masters } from '#demo-server/subjects/communication/masters';
import { news } from '#demo-server/subjects/communication/news';
import { services } from '#demo-server/subjects/communication/services';
import { signatures } from '#demo-server/subjects/communication/signatures';
import { templates } from '#demo-server/subjects/communication/templates';
import { mailLists } from '#demo-server/subjects/communication/mail-lists';
import { triggers } from '#demo-server/subjects/communication/trigger';
import type { Subject } from '#demo-server/world';

export const communication: readonly Subject[] = [
  layouts,
  mailLists,
  masters,
  news,
  services,
  signatures,
  templates,
  triggers,
];
