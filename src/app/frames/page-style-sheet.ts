import { Component, inject, ViewEncapsulation } from '@angular/core';
import { ControlLanguage } from './control-language';

/** Shows nothing. Its styles are those that the sign-in page does without. */
@Component({
  selector: 'app-page-style-sheet',
  template: '',
  styleUrls: ['../../styles/more-controls.less', '../../styles/page-blocks.css'],
  encapsulation: ViewEncapsulation.None,
})
export class PageStyleSheet {
  constructor() {
    inject(ControlLanguage);
  }
}
