/*
 * Shows the door weight form within the common topic page, which gets the form's class through
 * `formOf`. `DoorWeightForm` sets `normalLoadHtmlTag`, so that `app-subcal` stands in the page and
 * not in a dialog.
 */
import { Component, input } from '@angular/core';
import { type Calculator, type CalculatorForm, TopicPage } from '../topics/topic-page';
import { SubCalComponent } from './sub-cal.component';

@Component({
  selector: 'app-door-weight-form',
  template: `<app-subcal normalLoadHtmlTag />`,
  imports: [SubCalComponent],
})
class DoorWeightForm implements CalculatorForm {
  readonly calculator = input.required<Calculator>();
}

/** The calculator for a door's weight as a page of its own. */
@Component({
  selector: 'app-bomcal-doorweightcal',
  template: `<app-topic-page word="doorweight" [isBranch]="false" [formOf]="formOf" />`,
  imports: [TopicPage],
})
export class DoorWeightCalComponent {
  protected readonly formOf = () => DoorWeightForm;
}
