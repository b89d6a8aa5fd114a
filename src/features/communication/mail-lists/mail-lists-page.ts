/*
 * Shows one section for each mail list that belongs to the current route. The name in the route's
 * data picks the lists and also opens the page. The page and the domains are made once here and
 * handed to the sections, so that they share one load of the domains.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { openPage } from '#core/open-page';
import { MailListSection } from './mail-list-section';
import { type MailList, mailLists } from './mail-lists';
import { MailManagementService } from './mail-management.service';

/**
 * The page with the addresses that get no mail, or get it in any case, for each domain from which
 * mails are sent.
 */
@Component({
  selector: 'app-mail-lists-page',
  template: `
    @for (list of lists; track list.type) {
      <section [attr.aria-label]="list.title | translate">
        <app-mail-list-section [domains]="domains" [list]="list" [page]="page" />
      </section>
    }
  `,
  imports: [MailListSection, TranslatePipe],
})
export class MailListsPage {
  private readonly service = inject(MailManagementService);
  /**
   * The cast isn't checked at run time, so the route must hold a key of `mailLists`. `complaints`,
   * for example, gives two sections, of types 1 and 2.
   */
  private readonly name = inject(ActivatedRoute).snapshot.data['lists'] as keyof typeof mailLists;

  protected readonly lists: readonly MailList[] = mailLists[this.name];
  protected readonly page = openPage(this.name);
  protected readonly domains = this.page.load(
    'getdomains',
    () =>
      this.service
        .getdomain()
        .pipe(map((rows) => rows.map(({ Name }) => ({ id: Name, text: Name })))),
    [],
  );
}
