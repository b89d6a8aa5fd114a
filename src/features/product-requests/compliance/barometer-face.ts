import { Component, input } from '@angular/core';

const [middle, radius] = [60, 48];

/** The colours of the scale, each from one angle to another, in degrees clockwise from the left. */
const parts = [
  { from: -40, to: -20, colour: 'var(--edge)' },
  { from: -20, to: 22, colour: '#c62828' },
  { from: 22, to: 67, colour: '#e07b1f' },
  { from: 67, to: 112, colour: '#f0c02e' },
  { from: 112, to: 177, colour: '#9cbf3b' },
  { from: 177, to: 220, colour: '#2e7d32' },
].map(({ from, to, colour }) => ({
  colour,
  line: `M${point(from)}A${radius} ${radius} 0 0 1 ${point(to)}`,
}));

function point(degrees: number): string {
  const angle = (degrees * Math.PI) / 180;
  return [Math.cos(angle), Math.sin(angle)]
    .map((share) => (middle - radius * share).toFixed(2))
    .join(' ');
}

/**
 * A scale with a needle, from nothing found over red to green. The text beside it says the same.
 */
@Component({
  selector: 'app-barometer-face',
  template: `
    <svg viewBox="0 0 120 102" aria-hidden="true">
      @for (part of parts; track part.line) {
        <path [attr.d]="part.line" [style.stroke]="part.colour" />
      }
      @if (pointer(); as turn) {
        <g [style.transform]="turn">
          <path class="needle" d="M60 56.5 22 60l38 3.5z" />
          <circle cx="60" cy="60" r="6" />
        </g>
      }
    </svg>
  `,
  styles: `
    @layer page {
      svg {
        width: 100%;
        max-width: 176px;
      }
      path {
        fill: none;
        stroke-width: 12px;
      }
      g {
        transform-origin: 60px 60px;
        fill: var(--ink);
      }
      .needle {
        fill: inherit;
        stroke: none;
      }
    }
  `,
})
export class BarometerFace {
  /** The angle of the needle from the left; "" for no needle. */
  readonly pointer = input.required<string>();

  protected readonly parts = parts;
}
