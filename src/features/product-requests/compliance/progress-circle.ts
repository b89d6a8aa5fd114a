/*
 * Lays a rounded percentage over two concentric circles, the outer of which is drawn as far as the
 * number says.
 */
import { Component, computed, input } from '@angular/core';

/** A ring that shows a percentage, with the number inside. */
@Component({
  selector: 'app-progress-circle',
  template: `
    <svg viewBox="0 0 68 68">
      <circle class="whole" cx="34" cy="34" r="23" />
      <circle class="part" cx="34" cy="34" r="30" pathLength="100" [style.--part]="whole()" />
    </svg>
    <span>{{ whole() }}%</span>
  `,
  styles: `
    @layer page {
      :host {
        display: inline-grid;
        flex: none;
        place-items: center;
        width: 68px;
        height: 68px;
        > * {
          grid-area: 1 / 1;
        }
      }
      svg {
        transform: rotate(-90deg);
      }
      circle {
        fill: none;
      }
      .whole {
        stroke: #c7e596;
        stroke-width: 6px;
      }
      .part {
        stroke: #78c000;
        stroke-width: 8px;
        stroke-dasharray: var(--part) 100;
        transition: stroke-dasharray 300ms;
      }
      span {
        color: var(--ink);
        font-size: 12px;
        font-weight: 600;
      }
    }
  `,
})
export class ProgressCircle {
  readonly percent = input.required<string>();

  /**
   * One number serves as both label and dash length, because `pathLength` makes the circle 100
   * units long: "66.6" is rounded to 67, so 67 units are drawn and the gap of 100 hides the rest.
   */
  protected readonly whole = computed(() => Math.round(Number(this.percent())));
}
