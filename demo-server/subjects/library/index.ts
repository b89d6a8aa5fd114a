/*
 * Gathers the library's handlers for readers and for administrators into one list.
 */
import { libraryAdministration } from '#demo-server/subjects/library/administration';
import { library } from '#demo-server/subjects/library/library';
import type { Subject } from '#demo-server/world';

export const libraries: readonly Subject[] = [library, libraryAdministration];
