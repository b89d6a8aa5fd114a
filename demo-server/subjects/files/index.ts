/*
 * Wraps the single subject for uploads in a list, the form in which the courses offer theirs.
 */
import { uploads } from '#demo-server/subjects/files/uploads';
import type { Subject } from '#demo-server/world';

export const files: readonly Subject[] = [uploads];
