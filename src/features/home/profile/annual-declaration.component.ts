import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { UserSession } from '#core/user-session';

const waitingPage = 'returnUrl_';

/** Leads on to the page that waited until the user's data were complete, else home. */
@Component({
  selector: 'app-annual-declaration',
  template: "{{ 'Please Wait' | translate }}",
  imports: [TranslatePipe],
})
export class AnnualDeclarationComponent extends BaseComponent {
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('annualcertification');

  constructor() {
    super();
    void this.page.run('leadOn', async () => {
      const words = readWords(localStorage.getItem(waitingPage));
      localStorage.removeItem(waitingPage);
      await this._base._navigation.navigate(
        words.length ? words : await this.userSession.homePath(),
      );
    });
  }
}

/** The words of an address; none when they are damaged. */
function readWords(text: string | null): readonly string[] {
  try {
    const words = JSON.parse(text ?? '[]') as unknown;
    return Array.isArray(words) ? words.map(String) : [];
  } catch {
    return [];
  }
}
