import { Component, computed, input } from '@angular/core';

/**
 * The picture that `nz-icon` shows, without its code: for what stands on the first page, which loads
 * faster by a tenth without ng-zorro's components.
 */
@Component({
  selector: 'app-icon',
  template: '',
  host: { class: 'anticon', 'aria-hidden': 'true', '[style.mask-image]': 'picture()' },
})
export class Icon {
  readonly name = input.required<string>();
  readonly theme = input<'outline' | 'fill'>('outline');

  protected readonly picture = computed(() => `url(/assets/${this.theme()}/${this.name()}.svg)`);
}
