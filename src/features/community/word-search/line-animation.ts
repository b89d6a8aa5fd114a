interface Point {
  readonly x: number;
  readonly y: number;
}

/** Draws a line that grows from one end to the other, over the earlier drawing. */
export class LineAnimation {
  constructor(
    private readonly context: CanvasRenderingContext2D,
    private readonly from: Point,
    private readonly to: Point,
    private readonly durationMs = 2000,
  ) {}

  begin(): void {
    let start: number | undefined;
    const draw = (now: number) => {
      start ??= now;
      const progress = this.durationMs ? Math.min(1, (now - start) / this.durationMs) : 1;
      this.drawShare(eased(progress));
      if (progress < 1) requestAnimationFrame(draw);
    };
    requestAnimationFrame(draw);
  }

  private drawShare(share: number): void {
    const { context, from, to } = this;
    context.beginPath();
    context.moveTo(from.x, from.y);
    context.lineTo(from.x + share * (to.x - from.x), from.y + share * (to.y - from.y));
    context.stroke();
  }
}

/** The progress of the line, which moves slowly at both ends. */
function eased(progress: number): number {
  return progress < 0.5 ? 4 * progress ** 3 : (progress - 1) * (2 * progress - 2) ** 2 + 1;
}
