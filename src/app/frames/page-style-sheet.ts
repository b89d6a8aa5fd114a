import { Component, inject, ViewEncapsulation } from '@angular/core';
import { Accordion } from '#ui/accordion/accordion';
import { ControlLanguage } from './control-language';

/** Shows nothing. Brings the styles and blocks that the sign-in page does without. */
@Component({
  selector: 'app-page-style-sheet',
  template: '',
  styleUrls: ['../../styles/more-controls.less', '../../styles/page-blocks.css'],
  encapsulation: ViewEncapsulation.None,
})
export class PageStyleSheet {
  constructor() {
    inject(Accordion);
    inject(ControlLanguage);
  }
}
