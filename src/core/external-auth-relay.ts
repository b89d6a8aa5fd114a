import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { RelayParameter } from '#protocol/sign-in/paths';
import { AppSessionObject } from './app-session-object';
import { LoginService } from './login.service';

/** The sentences that a tenant's authentication service answers, with the text key for each. */
const sentences = {
  '/LoginAuthentication': {
    'Logged In Successfully': 'true',
    'User Does not Exist. Please check your login details.': 'USERDOESNOTEXISTS',
    'User is Deactivated. Contact Your Reporting Authority.': 'USERDEACTIVATED',
    'You Donot have Access to login.': 'DONOTHAVEACCESS',
    'You are Locked at Login. Contact Your Reporting Authority.': 'USERLOACKED',
    'Please enter Correct Password.': 'INCORRECRPASSWORD',
    'You Do Not Have Admin Rights.': 'DONTHAVEADMINRIGHTS',
  },
  '/ForgotPassword': {
    'Your password has been mailed to your Email Id.': 'true',
  },
  '/ChangePassword': {
    'Password has been changed successfully.': 'true',
    'New Password and Old Password can not be same.': 'NEWPWDANDOLDPWDCANNOTBESAME',
  },
} as const;

type Operation = keyof typeof sentences;

/** Asks the tenant's own authentication service. The server calls it for us. */
@Service()
export class ExternalAuthRelay {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly loginService = inject(LoginService);

  /** Whether the tenant has such a service. */
  isOffered(): boolean {
    return !['', '-'].includes(this.address());
  }

  /**
   * Asks the service, and returns the text key for its answer; "false" for an unknown one. A loose
   * comparison ignores blanks and capitals.
   */
  async ask(
    operation: Operation,
    values: Readonly<Record<string, string>>,
    comparison: 'exact' | 'loose' = 'exact',
  ): Promise<string> {
    const parameters = Object.entries(values).map(([ParamName, ParamValue]): RelayParameter => ({
      ParamName,
      ParamValue,
    }));
    const { Content } = await firstValueFrom(
      this.loginService.psIsLoginAuthanbticate(
        JSON.stringify(parameters),
        this.address() + operation,
      ),
    );
    return wordFor(operation, Content ?? '', comparison);
  }

  /** Tells the service of a user's new password, and returns the text key for its answer. */
  changePassword(strUserCode: string, strOldPassword: string, fresh: string): Promise<string> {
    const both = { strNewPassword: fresh, strConfirmPassword: fresh };
    return this.ask('/ChangePassword', { strUserCode, strOldPassword, ...both });
  }

  private address(): string {
    const key = 'txtAuthenticationWebServiceUrl';
    return this.appSessionObject.readSettings(key)[key];
  }
}

/** The text key for the service's answer; "false" for an unknown one. */
export function wordFor(
  operation: Operation,
  answer: string,
  comparison: 'exact' | 'loose',
): string {
  const form = comparison === 'exact' ? String : withoutBlanks;
  const said = form(sentenceOf(answer));
  const known = Object.entries(sentences[operation]).find(([sentence]) => form(sentence) === said);
  return known?.[1] ?? 'false';
}

/** The sentence inside the XML; "" when there is none. */
function sentenceOf(xml: string): string {
  const page = new DOMParser().parseFromString(xml, 'text/xml');
  const text = page.getElementsByTagNameNS('*', 'string')[0]?.textContent ?? '';
  try {
    const { strAlertMessage } = Object(JSON.parse(text)) as { strAlertMessage?: unknown };
    return typeof strAlertMessage === 'string' ? strAlertMessage : '';
  } catch {
    return '';
  }
}

function withoutBlanks(text: string): string {
  return text.replace(/\s/g, '').toLowerCase();
}
