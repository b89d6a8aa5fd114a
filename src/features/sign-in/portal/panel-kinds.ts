import type { PageLog, ReplyTable } from '#core/reply-table';
import { refusals, welcome } from '../sign-in-replies';
import type { CodePurpose } from './portal-entry';

/** The server's replies that lead to another step. */
export const next = {
  pin: 'Please Enter Password.',
  code: 'OTP sent to registered mail id.',
  registration: 'PLEASE VALIDATE OTP',
} as const;

export const unknown = 'User Login Failed. Please Check Username and Password.';
const deactivated = 'User may be deactivated in the System. Contact System Administrator.';

const fault = (text?: string) => ({ type: 'error', keep: true, text }) as const;

const forgotten = 'ForgotPassword';

/** The differences between the sign-in forms of investors and distributors. */
export interface PanelKind {
  readonly title: string;
  /** The messages for refusals of an address or number. */
  readonly refusals: ReplyTable;
  /** The messages for refusals of an MPIN. */
  readonly pinRefusals: ReplyTable;
  /** Whether the page requests a code although the server has just sent one. */
  readonly asksAgain: boolean;
  /** The purpose that is sent with the code for a new MPIN. */
  readonly checkedAs: CodePurpose;
  readonly pinChanged: string;
  /** The ids of elements, as tenants' stylesheets expect them. */
  readonly ids: Readonly<Record<'panel' | 'pin' | 'code' | 'goOn' | 'enter', string>>;
}

export const panelKinds = {
  investor: {
    title: 'INVESTOR',
    refusals: {
      ...refusals,
      [deactivated]: fault(),
      [unknown]: fault('Email ID is not registered.'),
      'The email address is registered as distributor.': fault('THISEMAILREGISTEREDASDISTRIBUTOR'),
      EMAILREGISTEREDASTHIRDPARTY: fault('THISEMAILREGISTEREDASTHIRDPARTY'),
    },
    pinRefusals: {
      ...refusals,
      [unknown]: fault('Entered Mpin is incorrect.'),
      '*': fault(unknown),
    },
    asksAgain: true,
    checkedAs: { Flag: forgotten, Type: forgotten },
    pinChanged: 'CHANGE_PASSWORD_SUCCESS',
    ids: {
      panel: 'alertOTP_IV',
      pin: 'MPIN1',
      code: 'enterOtp',
      goOn: 'btnlogini',
      enter: 'loginbtnvalidateinvest',
    },
  },
  distributor: {
    title: 'DISTRIBUTOR',
    refusals: { ...refusals, [deactivated]: fault() },
    pinRefusals: {
      ...refusals,
      [unknown]: fault('INCORRECT_MPIN'),
      '*': fault('login_fail'),
    },
    asksAgain: false,
    checkedAs: { Flag: forgotten, Type: 'REGISTRATION' },
    pinChanged: 'MPIN changed successfully',
    ids: {
      panel: 'alertOTP',
      pin: 'MPIN',
      code: 'enterOtpD',
      goOn: 'btnlogind',
      enter: 'loginbtnvalidatedist',
    },
  },
} as const satisfies Record<string, PanelKind>;

/** The log entry for one of the two steps of a distributor's sign-in. */
export function distributorLog(step: 'VALIDATE' | 'LOGIN', message: string): PageLog {
  const isDone = message === (step === 'LOGIN' ? welcome : next.pin);
  const text = step === 'LOGIN' ? 'DISTRIBUTORLOGIN' : 'DISTRIBUTORVALIDATE';
  return {
    module: text,
    section: 'DISTRIBUTORLOGIN',
    action: `EVT_DISTRIBUTOR_LOGIN_${step}_${isDone ? 'PASS' : 'FAIL'}`,
    message: text,
    said: message,
    status: isDone ? 'SUCCESS' : 'FAILED',
  };
}
