import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';

/** Chooses the language of the interface and tells everybody when it has changed. */
@Service()
export class MultiLingualService {
  private readonly translate = inject(TranslateService);

  initLanguage(): Promise<TranslateService> {
    return this.changeLanguage('en');
  }

  async changeLanguage(code: string): Promise<TranslateService> {
    await firstValueFrom(this.translate.use(code));
    return this.translate;
  }
}
