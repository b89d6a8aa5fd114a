import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import type { AppSessionObject } from './app-session-object';

/** Who looks at the page, as it stood when the page opened. */
export interface Visitor {
  readonly domainID: number;
  /** 0 for a visitor who isn't signed in. */
  readonly id: number;
  readonly userCode: string;
  readonly fullName: string;
  readonly userType: string;
  readonly isManager: boolean;
  readonly isSignedIn: boolean;
  /** The tenant's protocol and host, base of its links. */
  readonly domainUrl: string;
}

export function readVisitor(session: AppSessionObject): Visitor {
  return {
    domainID: Number(session.text(enAppSession.domainID)),
    id: Number(session.text(enAppSession.id)),
    userCode: session.text(enAppSession.UserCode),
    fullName: session.text(enAppSession.full_name),
    userType: session.text(enAppSession.UserType),
    isManager: isOn(session.text(enAppSession.isManager)),
    isSignedIn: session.isSignedIn(),
    domainUrl: session.text(enAppSession.domainUrl),
  };
}
