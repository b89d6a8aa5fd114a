/*
 * Renders the tenant's logo, name and contact lines for print, leaving out the picture where there
 * is no logo. The address passes through safeHtml because it may hold markup. Without
 * encapsulation, the styles apply to the whole document.
 */
import { Component, inject, ViewEncapsulation } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { SafeHtmlPipe } from '../rich-text/safe-html.pipe';
import { companyData } from './company-data';

/** The company above what is printed; the page itself doesn't show it. */
@Component({
  selector: 'app-company-head',
  template: `
    @if (company.logo) {
      <img alt="" [src]="company.logo" />
    }
    <div>
      <strong>{{ company.name }}</strong>
      <div [innerHTML]="company.address | safeHtml"></div>
      <div>{{ company.mail }}</div>
      <div>{{ company.phone }}</div>
    </div>
  `,
  styleUrl: './company-head.css',
  encapsulation: ViewEncapsulation.None,
  imports: [SafeHtmlPipe],
})
export class CompanyHead {
  protected readonly company = companyData(inject(AppSessionObject));
}
