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

/** Finds a user by one of his own fields, and has him prove himself with a code sent there. */
export class FieldProof {
  private readonly service = inject(SignupService);
  private fields?: Promise<readonly UserFieldConfigRow[]>;
  /** A registration fills the record a little differently. */
  private readonly isSignUp: boolean;
  /** Each request carries along what the one before has left. */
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

  /** The id of the configured field with this name; "" when the tenant has none. */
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

  /** The server's sentence. */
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

  /** Asked for once; after a failure, or a reply without any, again. */
  private readFields(): Promise<readonly UserFieldConfigRow[]> {
    this.fields ??= answerOf(this.service.getRegistrationFields(this.domainID)).then((rows) => {
      if (!Array.isArray(rows) || !rows.length) throw new Error('No fields are configured');
      return namedRows(rows);
    });
    this.fields.catch(() => (this.fields = undefined));
    return this.fields;
  }
}

/** A mobile number needs its country's code; shorter numbers may be user codes. */
export function lacksCountryCode(name: string): boolean {
  return name.length > 8 && !name.includes('+') && !Number.isNaN(Number(name));
}
