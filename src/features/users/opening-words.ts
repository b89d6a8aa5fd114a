import type { PageLog } from '#core/reply-table';

/**
 * The log entry for the opening of some of these pages. Its words are about classrooms, and reports
 * rely on them.
 */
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
