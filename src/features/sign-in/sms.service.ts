/*
 * Posts a text message to the server through the api of the base service and hands back its reply.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { Sms, type SmsMessage } from '#protocol/sign-in/paths';

/** Sends text messages to mobile phones. */
@Service()
export class SmsService extends BaseService {
  sendSms(message: SmsMessage): Observable<unknown> {
    return this.api.post(Sms.sendSms, message);
  }
}
