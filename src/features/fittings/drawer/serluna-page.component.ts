/*
 * Puts the drawer calculator into a topic page with a fixed word and code, so that its route needs
 * no topic id.
 */
import { Component } from '@angular/core';
import { TopicPage } from '../topics/topic-page';
import { SerlunaComponent } from './serluna.component';

/** The calculator for drawers as a page of its own, for another window. */
@Component({
  selector: 'app-serluna-page',
  template: `
    <main>
      <app-topic-page
        word="serlunaconfigurator"
        code="SERLUNA"
        [isBranch]="false"
        [formOf]="formOf"
      />
    </main>
  `,
  styles: `
    @layer page {
      main {
        max-width: 1100px;
        margin-inline: auto;
        padding: var(--s3) var(--page-edge);
      }
    }
  `,
  imports: [TopicPage],
})
export class SerlunaPageComponent {
  /**
   * It returns the class, not an instance, and as a field it stays the same function at each
   * change detection.
   */
  protected readonly formOf = () => SerlunaComponent;
}
