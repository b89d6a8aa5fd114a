import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AlertComponent } from '#ui/alert/alert.component';
import { BreadcrumbsComponent } from '#ui/breadcrumbs/breadcrumbs.component';

/** Side menu and sheet; the page lies on the sheet. */
@Component({
  selector: 'app-b2c-layout-body',
  templateUrl: './layout-body.component.html',
  imports: [AlertComponent, BreadcrumbsComponent, RouterOutlet],
  host: { class: 'm-body' },
})
export class B2cLayoutBodyComponent {}
