import { inject } from '@angular/core';
import { type FieldOtpRequest, readVerdict, typedCode } from '#protocol/sign-in/one-time-code';
import {
  controlName,
  type FoundUser,
  namedRows,
  type UserFieldConfigRow,
} from '#protocol/sign-in/registration-fields';
import { replyText } from '#protocol/reply-text';
import { enAppSession } from '#protocol/session-keys';
import { answerOf } from '../answer-of';
import { SignupService } from '../signup.service';

/** Finds a user by his e-mail address or mobile number, sends a code there and checks it. */
export class FieldProof {
  private readonly service = inject(SignupService);
  private fields?: Promise<readonly UserFieldConfigRow[]>;
  /** A few values of the record differ for a registration. */
  private readonly isSignUp: boolean;
  /** The record for the next request. It keeps the values of the previous one. */
  private record: FieldOtpRequest;

  constructor(
    private readonly domainID: number,
    private readonly flag: string,
  ) {
    this.isSignUp = flag === 'SIGNUP';
    this.record = {
      UserFieldCode: '',
      UserFieldValue: '',
      Ref_User_ID: '',
      UserCode: '',
      UserEmai: '',
      Ref_Domain_ID: domainID,
      Flag: flag,
      OTP: null,
      PlainOTP: '',
      RequestedID: null,
      RequestedBy: null,
    };
  }

  /** The id of the tenant's field with this name, or "". */
  async fieldId(name: string): Promise<string> {
    const field = (await this.readFields()).find((row) => controlName(row) === name);
    return field?.Ref_UserMaster_Or_Field_ID ?? '';
  }

  async find(value: string): Promise<FoundUser | undefined> {
    const names = (await this.readFields()).filter((row) =>
      ['EmailID', 'MobileNumber'].includes(controlName(row)),
    );
    const rows = await answerOf(
      this.service.checkUserFieldValue({
        DomainID: this.domainID,
        UserFieldCode: names.map((row) => `${row.Ref_UserMaster_Or_Field_ID},`).join(''),
        UserFieldValue: value,
        IsLoginField: true,
      }),
    );
    return rows?.[0];
  }

  /** Returns the server's message. */
  sendCode({ userFieldCode, userFieldStartValue }: FoundUser): Promise<unknown> {
    this.record = {
      ...this.record,
      UserFieldCode: userFieldCode,
      UserFieldValue: userFieldStartValue,
      ...(this.isSignUp && { OTP: '' }),
      PlainOTP: '',
      UserEmai: '',
      Flag: this.flag,
    };
    return answerOf(this.service.sendOTPOnMail(this.record));
  }

  async checkCode(code: string): Promise<'valid' | 'expired' | 'wrong'> {
    this.record = {
      ...this.record,
      ...typedCode(code),
      Flag: 'Login',
      ...(!this.isSignUp && { UserEmai: this.record.UserFieldValue }),
      RequestedID: 'USEREMAIL',
      RequestedBy: '',
    };
    const reply = await answerOf(this.service.validateOTP(this.record));
    const session = this.service._baseServiceHelper._appSessionObject;
    return readVerdict(replyText(reply), session.text(enAppSession.apiSecretKey), code);
  }

  /**
   * Loads the tenant's fields once. After a failure or an empty reply, the next call tries again.
   */
  private readFields(): Promise<readonly UserFieldConfigRow[]> {
    this.fields ??= answerOf(this.service.getRegistrationFields(this.domainID)).then((rows) => {
      if (!Array.isArray(rows) || !rows.length) throw new Error('No fields are configured');
      return namedRows(rows);
    });
    this.fields.catch(() => (this.fields = undefined));
    return this.fields;
  }
}

/** Whether it is a mobile number without country code. Shorter numbers may be user codes. */
export function lacksCountryCode(name: string): boolean {
  return name.length > 8 && !name.includes('+') && !Number.isNaN(Number(name));
}
