/*
 * Brings two stylesheets into force for the whole document, unscoped, and draws nothing itself.
 */
import { Component, ViewEncapsulation } from '@angular/core';

@Component({
  selector: 'app-page-styles',
  template: '',
  styleUrls: ['../more-controls.less', '../pages.css'],
  encapsulation: ViewEncapsulation.None,
})
export class PageStyles {}
