import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import type { TranslationObject } from '@ngx-translate/core';
import type { Observable } from 'rxjs';

/** Loads the texts of the coaching edition's first page, which has language files of its own. */
@Service()
export class SplashTexts {
  private readonly http = inject(HttpClient);

  getTranslation(language: string): Observable<TranslationObject> {
    return this.http.get<TranslationObject>(`./assets/client/quenby/i18n/${language}.json`);
  }
}
