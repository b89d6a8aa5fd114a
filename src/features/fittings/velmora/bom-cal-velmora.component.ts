/*
 * Shows the topic page under the address word "velmora" and gives it the form for a calculator's
 * code.
 */
import { Component } from '@angular/core';
import { TopicPage } from '../topics/topic-page';
import { GapCalculator } from './gap-calculator';
import { VelmoraSelector } from './velmora-selector';

/** The pages for doors that turn on a pivot. */
@Component({
  selector: 'app-bomcal-velmora',
  template: `<app-topic-page word="velmora" [formOf]="formOf" />`,
  imports: [TopicPage],
})
export class BomCalVelmoraComponent {
  /**
   * Any code other than this one gets the form for the gaps.
   */
  protected readonly formOf = (code: string) =>
    code === 'VELMORASELECTOR' ? VelmoraSelector : GapCalculator;
}
