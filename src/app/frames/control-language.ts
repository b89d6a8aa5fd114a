import { effect, inject, Service } from '@angular/core';
import { en_US, NzI18nService } from 'ng-zorro-antd/i18n';
import { MultiLingualService } from '#core/multi-lingual.service';

/** Has ng-zorro's controls, which the sign-in page does without, speak the user's language. */
@Service()
export class ControlLanguage {
  constructor() {
    const controls = inject(NzI18nService);
    const { controls: texts } = inject(MultiLingualService);
    effect(() => controls.setLocale(texts() ?? en_US));
  }
}
