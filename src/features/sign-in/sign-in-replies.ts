import type { ReplyTable } from '#core/reply-table';

/** The learning service's reply to a successful sign-in. */
export const welcome = 'User Login Successful.';

/** The values that log entries of all sign-ins have in common. */
export const signInLog = {
  module: 'SIGNIN',
  section: 'SIGNIN',
  action: 'SIGNINBUTTONCLICKED',
  message: 'USERHASSIGNINGTOTHEAPP',
} as const;

/** The messages for the learning service's replies if a user is locked or deactivated. */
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

/** The replies of the tenant's own service after which the learning service checks the user. */
export const agreed: readonly string[] = ['true', 'USERDOESNOTEXISTS'];

/** The messages for refusals by the tenant's own service. */
export const ownRefusals: ReplyTable = {
  USERDEACTIVATED: { type: 'error', text: 'USERINACTIVE' },
  DONOTHAVEACCESS: { type: 'error', text: 'DONOTHAVEACCESS' },
  USERLOACKED: { type: 'error', text: 'USERLOCKED' },
  INCORRECRPASSWORD: { type: 'error', text: 'SIGN_IN_REFUSED' },
  DONTHAVEADMINRIGHTS: { type: 'error', text: 'DONTHAVEADMINRIGHTS' },
};
