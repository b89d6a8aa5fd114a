import type { PageVisit } from '#core/open-page';
import type { PageLog } from '#core/reply-table';

/** The event log knows some of these pages by words about classrooms, and reports count on them. */
export const classroomWords: PageLog = {
  module: 'TMSASSIGN',
  section: 'TMSASSIGN',
  action: 'CLASSROOMLISTCLICKED',
  message: 'CLASSROOMLIST',
  result: 'CLICKEDSUCCESSFUL',
  status: 'SUCCESS',
};

export const personWords: PageLog = {
  module: 'USERMODULE',
  section: 'ADDMODIFYUSER',
  action: 'LOADUSERMASTERDATA',
  message: 'LOADUSERMASTERDATA',
  result: 'LOADSUCCESSFUL',
  status: 'SUCCESS',
};

/** For pages whose failures are logged under other names. */
export function logOpening(page: PageVisit, words: PageLog): void {
  page.after(1000, () => page.log(words));
}
