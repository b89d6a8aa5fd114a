import type { ReplyTable } from '#core/reply-table';

const refused = (text: string) => ({ type: 'error', text, keep: true }) as const;
const saved = (text: string) => ({ type: 'success', text, keep: true }) as const;

/**
 * The meaning of the server's replies, which contain one of these words. The first that is found
 * counts.
 */
export const courseReplies = (isActive: boolean): ReplyTable => ({
  '*DATEINVALID*': refused('INVALIDINPUT'),
  '*INVALIDINPUT*': refused('INVALIDCHARACTER'),
  '*FIELDREQUIRED*': refused('COURSE_INCOMPLETE'),
  '*COURSEADDED*': saved(isActive ? 'COURSEADDSUCCESSFULLy' : 'COURSE_ADDED_INACTIVE'),
  '*COURSEMODIFIED*': saved(isActive ? 'COURSEMODIFYSUCCESSFULLY' : 'COURSE_CHANGED_INACTIVE'),
  '*COURSEIDALREADYEXISTS*': refused('COURSEIDALREADYEXISTS'),
  '*COURSENAMEALREADYEXISTS*': refused('COURSENAMEALREADYEXISTS'),
});
