/*
 * Shows items in a row that scrolls sideways, with buttons that turn it by one visible width. The
 * state of the buttons comes from the row element itself, which is measured after rendering, on
 * scrolling and on resizing of the window. Turning only scrolls; the scroll events that follow
 * bring the buttons up to date.
 */
import {
  afterRenderEffect,
  Component,
  contentChild,
  type ElementRef,
  input,
  signal,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';

/** A row of items that can be scrolled, by touch or by arrows. */
@Component({
  selector: 'app-slide-row',
  template: `
    <header>
      <ng-content />
      @if (isLong()) {
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'PREVIOUS_SLIDES' | translate"
          [disabled]="isAtStart()"
          (click)="turn(-1)"
        >
          <nz-icon aria-hidden="true" nzType="left" />
        </button>
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'NEXT_SLIDES' | translate"
          [disabled]="isAtEnd()"
          (click)="turn(1)"
        >
          <nz-icon aria-hidden="true" nzType="right" />
        </button>
      }
    </header>
    <ul #row (scroll)="measure()">
      @for (item of items(); track item) {
        <li><ng-container *ngTemplateOutlet="slide(); context: { $implicit: item }" /></li>
      }
    </ul>
  `,
  styleUrl: './slide-row.css',
  imports: [NgTemplateOutlet, NzIconModule, TranslatePipe],
  host: { '(window:resize)': 'measure()' },
})
export class SlideRow {
  readonly items = input.required<readonly unknown[]>();

  protected readonly slide = contentChild.required(TemplateRef);
  private readonly row = viewChild.required<ElementRef<HTMLElement>>('row');
  protected readonly isLong = signal(false);
  protected readonly isAtStart = signal(true);
  protected readonly isAtEnd = signal(false);

  constructor() {
    afterRenderEffect(() => {
      // Read only so that the effect depends on it and a changed list is measured again.
      this.items();
      this.measure();
    });
  }

  protected measure(): void {
    const { clientWidth, scrollLeft, scrollWidth } = this.row().nativeElement;
    const place = Math.abs(scrollLeft); // negative in languages that are written from right to left
    this.isLong.set(scrollWidth > clientWidth + 1);
    this.isAtStart.set(place < 1);
    // One pixel of tolerance, since scrollLeft can be a fraction while the widths are rounded.
    // With 900 of content in a width of 300, the place 599.5 counts as the end: 899.5 >= 899.
    this.isAtEnd.set(place + clientWidth >= scrollWidth - 1);
  }

  protected turn(by: 1 | -1): void {
    const row = this.row().nativeElement;
    const isBackwards = getComputedStyle(row).direction === 'rtl';
    // From right to left, positions run from 0 downwards: at -300 with a width of 300, the next
    // turn aims at -600. The browser limits targets beyond either end.
    const left = row.scrollLeft + by * (isBackwards ? -1 : 1) * row.clientWidth;
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    row.scrollTo({ left, behavior: isCalm ? 'auto' : 'smooth' });
  }
}
