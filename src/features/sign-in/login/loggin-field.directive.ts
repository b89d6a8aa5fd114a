import { Directive, ElementRef, inject, input } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { LoggingService } from '#core/logging.service';
import { encryptWithKey, payloadKey } from '#protocol/signing/encryption';
import { enAppSession } from '#protocol/session-keys';

/**
 * Logs each change of a field with the text that was typed. Never use it for a password, PIN or
 * code.
 */
@Directive({
  selector: '[logginField]',
  host: { '(focus)': 'remember()', '(blur)': 'tell()' },
})
export class LogginFieldDirective {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
  private readonly loggingService = inject(LoggingService);

  /** The name of the field's action in the log. */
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
