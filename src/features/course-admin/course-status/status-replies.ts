/*
 * Says how the outcome of each action on courses is logged and, for deletions, shown. Activating
 * and deactivating need just a log entry, because their replies bring their own messages. A
 * deletion is judged by one word of its reply.
 */
import type { PageLog, Replies } from '#core/reply-table';

export type CourseAction = 'ACTIVATE' | 'DEACTIVATE' | 'DELETE';

const section = 'MODIFYCOURSESTATUS';

export const statusLogs: Readonly<Record<'ACTIVATE' | 'DEACTIVATE', PageLog>> = {
  ACTIVATE: {
    module: 'ACTIVATECOURSE',
    section,
    action: 'ACTIVATECOURSECLICK',
    message: 'ACTIVATECOURSE',
    result: 'ACTIVATECOURSESUCCESS',
  },
  DEACTIVATE: {
    module: 'DEACTIVATECOURSE',
    section,
    action: 'DEACTIVATECOURSECLICK',
    message: 'DEACTIVATECOURSE',
    result: 'DEACTIVATECOURSESUCCESS',
  },
};

/**
 * Logged as it is after a success; a refusal spreads it and replaces the result and the status.
 */
const deletion: PageLog = {
  module: 'DELETECOURSE',
  section,
  action: 'DELETECOURSECLICK',
  message: 'DELETECOURSE',
  result: 'DELETECOURSESUCCESS',
};
/**
 * Used both as the text shown and as the result in the log.
 */
const refusal = 'COURSELINKOTHERMODULE';

/** The meaning of replies to a deletion. Without a known word it isn't a success. */
export const deletionReplies: Replies = {
  field: 'CourseDelete',
  words: {
    '': { type: 'error', text: 'SOMETHING_WENT_WRONG' },
    '0': {
      type: 'error',
      text: refusal,
      keep: true,
      log: { ...deletion, result: refusal, status: 'FAILED' },
    },
    '*': { type: 'success', text: 'COURSEDELETESUCCESSFULLY', keep: true, log: deletion },
  },
};
