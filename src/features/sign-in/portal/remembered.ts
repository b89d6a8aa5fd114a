import { inject } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { enAppSession } from '#protocol/session-keys';
import {
  type NumberKind,
  numberKinds,
  rememberedIdentifier,
  rememberedNumber,
} from '#protocol/sign-in/distributor-numbers';

/**
 * The kinds of a distributor's second identifier. The session stores their position in this list.
 */
export const identifierKinds = ['EUIN', 'Email ID', 'Mobile No.'] as const;

/** The values of the sign-in form, for all its steps. */
export interface PanelEntry {
  readonly email: string;
  readonly kind: NumberKind;
  readonly number: string;
  readonly identifierKind: (typeof identifierKinds)[number];
  readonly identifier: string;
  readonly pin: string;
  readonly hasCoupon: boolean;
  readonly coupon: string;
  readonly remember: boolean;
  readonly code: string;
  readonly fresh: string;
  readonly repeated: string;
}

export const nothing: PanelEntry = {
  email: '',
  kind: 'ARN',
  number: '',
  identifierKind: 'EUIN',
  identifier: '',
  pin: '',
  hasCoupon: false,
  coupon: '',
  remember: false,
  code: '',
  fresh: '',
  repeated: '',
};

/**
 * The stored values of the last sign-in, if the user wanted that. With a distributor's number, they
 * are for the distributors' form.
 */
export function readRemembered(session: AppSessionObject): {
  readonly of?: 'investor' | 'distributor';
  readonly entry: PanelEntry;
} {
  const text = (key: keyof typeof enAppSession) => session.text(enAppSession[key]);
  const isRemembered = session.flag(enAppSession.remember);
  const [arn, email] = [text('arn'), text('username')];
  if (!isRemembered || !(arn || email)) return { entry: nothing };
  if (!arn) return { of: 'investor', entry: { ...nothing, email, remember: true } };
  const known = text('euin');
  // The server tells the EUIN also of users who have signed in by another identifier.
  const identifierKind = /^E\d/.test(known)
    ? 'EUIN'
    : identifierKinds[Number(text('dmkaEUINtype'))];
  const entry = {
    ...nothing,
    ...rememberedNumber(arn, text('dmkaARNtype')),
    identifierKind: identifierKind ?? 'EUIN',
    identifier: rememberedIdentifier(known),
    hasCoupon: text('couponCodeRequired') === 'true',
    coupon: text('couponCode'),
    remember: true,
  };
  return { of: 'distributor', entry };
}

/** Returns a function that stores a distributor's choices in the form, or resets them. */
export function injectRemember(): (entry: PanelEntry) => void {
  const storage = inject(EncryptedStorage);
  return ({ hasCoupon, identifierKind, kind, remember }) => {
    const place = (all: readonly string[], one: string) => (remember ? all.indexOf(one) : 0);
    storage.set(enAppSession.dmkaARNtype, place(numberKinds, kind));
    storage.set(enAppSession.dmkaEUINtype, place(identifierKinds, identifierKind));
    storage.set(enAppSession.couponCodeRequired, remember && hasCoupon);
  };
}
