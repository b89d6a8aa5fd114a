import { Directive, inject, input } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';
import { NavigationService } from '#core/navigation.service';

/** Whether a click on a link asks the browser for a new tab, a window or a copy. */
export function isForBrowser({ altKey, ctrlKey, metaKey, shiftKey }: MouseEvent): boolean {
  return altKey || ctrlKey || metaKey || shiftKey;
}

/**
 * A link to a page of the client. A plain click opens it here, or does what `(followed)` says; for
 * a new tab or a copy the browser takes the address. Without an address it is no link.
 */
@Directive({
  selector: 'a[appLink]',
  host: { '[attr.href]': 'appLink() || null', '(click)': 'follow($event)' },
})
export class PageLink {
  private readonly navigation = inject(NavigationService);
  private readonly clicks = new Subject<void>();

  readonly appLink = input.required<string>();
  readonly followed = outputFromObservable(this.clicks);

  protected follow(click: MouseEvent): void {
    if (isForBrowser(click) || !this.appLink()) return;
    click.preventDefault();
    if (this.clicks.observed) this.clicks.next();
    else void this.navigation.follow(this.appLink());
  }
}
