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
