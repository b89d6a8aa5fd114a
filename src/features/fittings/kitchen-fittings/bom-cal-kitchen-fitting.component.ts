import { Component, type Type } from '@angular/core';
import { type CalculatorForm, TopicPage } from '../topics/topic-page';
import { BoxSystemComponent } from './box-system.component';

/** The forms of calculators, by their codes; all others are drawer systems. */
const forms: Readonly<Record<string, Type<CalculatorForm>>> = {};

/** The branch of the kitchen fittings. */
@Component({
  selector: 'app-bomcal-kitchenfitting',
  template: `<app-topic-page word="kitchenfittings" [formOf]="formOf" />`,
  imports: [TopicPage],
})
export class BomCalKitchenFittingComponent {
  protected readonly formOf = (code: string) => forms[code] ?? BoxSystemComponent;
}
