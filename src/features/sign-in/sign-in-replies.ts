import type { ReplyTable } from '#core/reply-table';

/** What the learning service says to those who may come in. */
export const welcome = 'User Login Successful.';

/** What the event log calls a sign-in, whatever comes of it. */
export const signInLog = {
  module: 'SIGNIN',
  section: 'SIGNIN',
  action: 'SIGNINBUTTONCLICKED',
  message: 'USERHASSIGNINGTOTHEAPP',
} as const;

/** Why it keeps somebody out whom it knows. */
export const refusals: ReplyTable = {
  'You are Locked at Login. Contact Your Reporting Authority.': {
    type: 'error',
    text: 'USERLOCKED',
  },
  'User may be deactivated in the System. Contact System Administrator.': {
    type: 'error',
    text: 'USERINACTIVE',
  },
};

/** With these words of the tenant's own service one goes on to the learning service. */
export const agreed: readonly string[] = ['true', 'USERDOESNOTEXISTS'];

/** The words with which the tenant's own service keeps somebody out. */
export const ownRefusals: ReplyTable = {
  USERDEACTIVATED: { type: 'error', text: 'USERINACTIVE' },
  DONOTHAVEACCESS: { type: 'error', text: 'DONOTHAVEACCESS' },
  USERLOACKED: { type: 'error', text: 'USERLOCKED' },
  INCORRECRPASSWORD: { type: 'error', text: 'SIGN_IN_REFUSED' },
  DONTHAVEADMINRIGHTS: { type: 'error', text: 'DONTHAVEADMINRIGHTS' },
};
