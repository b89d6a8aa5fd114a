/*
 * Chooses the form for a kitchen fittings topic by its code and hands that choice to the topic
 * page as a function, which leaves the rest of the page to TopicPage.
 */
import { Component, type Type } from '@angular/core';
import { SerlunaComponent } from '../drawer/serluna.component';
import { type CalculatorForm, TopicPage } from '../topics/topic-page';
import { BoxSystemComponent } from './box-system.component';
import { liftCodes } from './lift-rules';
import { LiftUpSystemComponent } from './lift-up-system.component';
import { TallUnitsComponent } from './tall-units.component';

/** The forms of calculators by their codes. All others are drawer systems. */
const forms: Readonly<Record<string, Type<CalculatorForm>>> = {
  SERLUNA: SerlunaComponent,
  TALLUNITS: TallUnitsComponent,
  ...Object.fromEntries(liftCodes.map((code) => [code, LiftUpSystemComponent])),
};

/** The pages of the kitchen fittings. */
@Component({
  selector: 'app-bomcal-kitchenfitting',
  template: `<app-topic-page word="kitchenfittings" [formOf]="formOf" />`,
  imports: [TopicPage],
})
export class BomCalKitchenFittingComponent {
  /**
   * "VWWOOD" is one of the lift codes and gives LiftUpSystemComponent; "DASQUE" has no entry and
   * falls back to BoxSystemComponent.
   */
  protected readonly formOf = (code: string) => forms[code] ?? BoxSystemComponent;
}
