/*
 * Gathers the subjects of this area, from masters and lists to editors and imports, in one
 * readonly array that other code can take as a whole; a subject left out of the array isn't
 * offered through it.
 */
import { companyEditor } from '#demo-server/subjects/users/company-editor';
import { definitionPages } from '#demo-server/subjects/users/definition-pages';
import { historyImport } from '#demo-server/subjects/users/history-import';
import { masters } from '#demo-server/subjects/users/masters';
import { userDetails } from '#demo-server/subjects/users/user-details';
import { userEditor } from '#demo-server/subjects/users/user-editor';
import { userImport } from '#demo-server/subjects/users/user-import';
import { userList } from '#demo-server/subjects/users/users';
import type { Subject } from '#demo-server/world';

export const users: readonly Subject[] = [
  masters,
  userList,
  definitionPages,
  userEditor,
  userDetails,
  companyEditor,
  userImport,
  historyImport,
];
