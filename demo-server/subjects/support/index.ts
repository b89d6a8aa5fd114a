/*
 * Gathers the subjects of the support desk, departments and tickets, in one list.
 */
import { supportDepartments } from '#demo-server/subjects/support/departments';
import { supportTickets } from '#demo-server/subjects/support/tickets';
import type { Subject } from '#demo-server/world';

export const support: readonly Subject[] = [supportDepartments, supportTickets];
