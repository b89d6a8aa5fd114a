import { type Signal, type WritableSignal } from '@angular/core';
import {
  disabled,
  form,
  type FormOptions,
  hidden,
  pattern,
  readonly,
  required,
  validate,
} from '@angular/forms/signals';
import { showFirstFault } from '#ui/form-row/first-fault';
import { mailAddress } from '../passwords/password-rules';
import type { panelKinds } from './panel-kinds';
import type { PanelEntry } from './remembered';

/** The steps of the sign-in form. */
export type PanelStep = 'who' | 'pin' | 'code' | 'registration';

interface AnyField {
  readonly state: { readonly submitting: Signal<boolean> };
}

/** The form with the fields of all steps. Only those of the present step are checked. */
export function panelForm(
  entry: WritableSignal<PanelEntry>,
  step: Signal<PanelStep>,
  kind: Signal<keyof typeof panelKinds>,
  action: NonNullable<FormOptions<PanelEntry>['submission']>['action'],
) {
  const isAt = (...steps: PanelStep[]) => steps.includes(step());
  const isSubmitting = ({ state }: AnyField) => state.submitting();
  /** Whether somebody was identified by the first fields, or is just then. */
  const isKnown = (context: AnyField) => !isAt('who') || isSubmitting(context);
  return form(
    entry,
    (field) => {
      for (const one of [field.email, field.number, field.identifier])
        readonly(one, { when: isKnown });
      for (const one of [field.kind, field.identifierKind]) disabled(one, { when: isKnown });
      const isDistributor = () => kind() === 'distributor';
      required(field.email, { message: 'EMAIL_MISSING', when: () => !isDistributor() });
      pattern(field.email, mailAddress, { message: 'EMAIL_WRONG' });
      required(field.number, { message: 'NUMBER_MISSING', when: isDistributor });
      required(field.identifier, { message: 'IDENTIFIER_MISSING', when: isDistributor });
      pattern(field.number, /\S/, { message: 'NUMBER_MISSING' });
      pattern(field.identifier, /\S/, { message: 'IDENTIFIER_MISSING' });
      validate(field.pin, ({ value }) =>
        isAt('pin') && value().length !== 4
          ? { kind: 'pin', message: 'Please Enter 4 digit M-PIN' }
          : undefined,
      );
      // A hidden field isn't checked, so the user can sign in without the coupon if it was refused.
      hidden(field.coupon, { when: ({ valueOf }) => !isAt('pin') || !valueOf(field.hasCoupon) });
      // It is read only after the service has accepted the MPIN.
      disabled(field.hasCoupon, { when: isSubmitting });
      readonly(field.coupon, { when: isSubmitting });
      required(field.coupon, { message: 'COUPON_MISSING' });
      required(field.code, {
        message: 'OTP Required.',
        when: () => isAt('code', 'registration'),
      });
    },
    { submission: { action, onInvalid: showFirstFault } },
  );
}
