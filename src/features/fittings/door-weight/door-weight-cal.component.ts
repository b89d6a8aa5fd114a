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

/** What a cabinet's door weighs, as a calculator of its own. Its trail leads only home. */
@Component({
  selector: 'app-bomcal-doorweightcal',
  template: `<app-topic-page word="doorweight" [isBranch]="false" [formOf]="formOf" />`,
  imports: [TopicPage],
})
export class DoorWeightCalComponent {
  protected readonly formOf = () => DoorWeightForm;
}
