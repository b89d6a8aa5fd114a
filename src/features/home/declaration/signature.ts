import {
  Component,
  effect,
  type ElementRef,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';

const ground = 'rgb(211, 211, 211)';
/** Milliseconds between two points of the line, since phones report more than it needs. */
const pause = 5;

/**
 * A field for a signature, which is drawn by mouse, pen or finger, or written as a name. Its value
 * is a picture; "" for none.
 */
@Component({
  selector: 'app-signature',
  template: `
    <canvas
      #canvas
      width="345"
      height="150"
      tabindex="0"
      role="img"
      [id]="id()"
      [attr.aria-label]="'SIGNATURE_PAD' | translate"
      (pointerdown)="begin($event)"
      (pointermove)="draw($event)"
      (pointerup)="end()"
      (pointercancel)="end()"
    ></canvas>
  `,
  styles: `
    :host {
      display: block;
    }
    canvas {
      display: block;
      width: 345px;
      max-width: 100%;
      border-radius: 6px;
      background: rgb(211, 211, 211);
      cursor: crosshair;
      touch-action: none;
    }
  `,
  imports: [TranslatePipe],
  host: { '[attr.id]': 'null' },
})
export class Signature implements FormValueControl<string> {
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  readonly id = input.required<string>();
  readonly value = model.required<string>();
  readonly touch = output();

  /** Whether the signature is a written name. */
  readonly isWritten = signal(false);
  private latest = 0;
  private isDrawing = false;

  constructor() {
    effect(() => {
      const { height, width } = this.canvas().nativeElement;
      if (this.value()) return;
      this.pen()?.clearRect(0, 0, width, height);
      this.isWritten.set(false);
    });
  }

  /** Writes a name as the signature, for users who can't draw. */
  write(name: string): void {
    const pen = this.pen();
    if (!pen) return;
    const { height, width } = pen.canvas;
    this.prepare(pen);
    Object.assign(pen, { fillStyle: '#000', font: 'italic 36px cursive', textAlign: 'center' });
    pen.fillText(name, width / 2, height / 2 + 12, width - 24);
    this.isWritten.set(true);
    this.take();
  }

  focus(): void {
    this.canvas().nativeElement.focus();
  }

  protected begin(event: PointerEvent): void {
    const pen = this.pen();
    if (!pen) return;
    if (!this.value()) this.prepare(pen);
    pen.canvas.setPointerCapture(event.pointerId);
    Object.assign(pen, { lineWidth: 2, lineCap: 'round', lineJoin: 'round', strokeStyle: '#000' });
    pen.beginPath();
    pen.moveTo(...this.place(event));
    this.isDrawing = true;
    this.latest = 0;
    this.draw(event);
  }

  protected draw(event: PointerEvent): void {
    if (!this.isDrawing || event.timeStamp - this.latest < pause) return;
    this.latest = event.timeStamp;
    const pen = this.pen();
    pen?.lineTo(...this.place(event));
    pen?.stroke();
  }

  protected end(): void {
    if (!this.isDrawing) return;
    this.isDrawing = false;
    this.take();
  }

  /** Fills the ground, since this picture format has no transparency. */
  private prepare(pen: CanvasRenderingContext2D): void {
    pen.fillStyle = ground;
    pen.fillRect(0, 0, pen.canvas.width, pen.canvas.height);
  }

  private take(): void {
    this.value.set(this.canvas().nativeElement.toDataURL('image/jpeg', 0.5));
    this.touch.emit();
  }

  private pen(): CanvasRenderingContext2D | null {
    return this.canvas().nativeElement.getContext('2d');
  }

  /** The place of the pointer in the picture, which narrow screens show smaller. */
  private place({ offsetX, offsetY }: PointerEvent): [x: number, y: number] {
    const { clientWidth, width } = this.canvas().nativeElement;
    const scale = width / (clientWidth || width);
    return [offsetX * scale, offsetY * scale];
  }
}
