import type { ReplyTable } from '#core/reply-table';

const refused = (text: string) => ({ type: 'error', text, keep: true }) as const;
const saved = (text: string) => ({ type: 'success', text, keep: true }) as const;

/** The server's text holds one of these words; the first that is found counts. */
export const courseReplies: ReplyTable = {
  '*DATEINVALID*': refused('INVALIDINPUT'),
  '*INVALIDINPUT*': refused('INVALIDCHARACTER'),
  '*FIELDREQUIRED*': refused('COURSE_INCOMPLETE'),
  '*COURSEADDED*': saved('COURSEADDSUCCESSFULLy'),
  '*COURSEMODIFIED*': saved('COURSEMODIFYSUCCESSFULLY'),
  '*COURSEIDALREADYEXISTS*': refused('COURSEIDALREADYEXISTS'),
  '*COURSENAMEALREADYEXISTS*': refused('COURSENAMEALREADYEXISTS'),
};
