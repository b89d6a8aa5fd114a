import { Directive, ElementRef, inject, input } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { LoggingService } from '#core/logging.service';
import { encryptWithKey, payloadKey } from '#protocol/signing/encryption';
import { enAppSession } from '#protocol/session-keys';

/**
 * Tells the service what somebody has changed in a field, as it was typed: so it must never stand
 * at a password, a PIN or a code.
 */
@Directive({
  selector: '[logginField]',
  host: { '(focus)': 'remember()', '(blur)': 'tell()' },
})
export class LogginFieldDirective {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly loggingService = inject(LoggingService);

  /** What is done in the field. */
  readonly logginInputType = input.required<string>();
  private valueBefore = '';

  protected remember(): void {
    this.valueBefore = this.field.value;
  }

  protected tell(): void {
    const { form, id, value } = this.field;
    if (value === this.valueBefore) return;
    const key = payloadKey(this.appSessionObject.text(enAppSession.apiSecretKey));
    const activity = {
      Activity: this.logginInputType(),
      FormID: form?.id ?? '',
      FieldID: id,
      OldValue: this.valueBefore,
      NewValue: value,
    };
    this.loggingService.SaveActivityData(
      Object.fromEntries(
        Object.entries(activity).map(([name, text]) => [name, encryptWithKey(text, key)]),
      ),
    );
  }
}
