import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';

/** Lets a frame show an address of the web; anything else becomes an empty page. */
@Pipe({ name: 'safe' })
export class SafePipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(address: string): SafeResourceUrl {
    const protocol = URL.parse(address, location.origin)?.protocol;
    const isWeb = protocol === 'http:' || protocol === 'https:';
    return this.sanitizer.bypassSecurityTrustResourceUrl(isWeb ? address : 'about:blank');
  }
}
