import { burst, draw, newConfetti, reset, step, turn } from './confetti';

declare global {
  interface Window {
    /** Begins a burst over whatever page shows. */
    startConfettiAnimation?: () => void;
  }
}

/** One for the whole page, as is its loop. */
const confetti = newConfetti();
let surface: HTMLCanvasElement | null = null;
let isRunning = false;

/** Makes ready for a burst on the present page's surface. */
export function prepareConfetti(): void {
  reset(confetti);
  surface = document.querySelector<HTMLCanvasElement>('#drawing_canvas');
  window.startConfettiAnimation = start;
}

function start(): void {
  burst(confetti, window.innerWidth);
  if (surface) Object.assign(surface, { width: confetti.width, height: confetti.height });
  if (!isRunning) requestAnimationFrame(loop);
  isRunning = true;
}

function loop(): void {
  step(confetti);
  const context = surface?.checkVisibility() ? surface.getContext('2d') : null;
  if (context) draw(confetti, context);
  turn(confetti);
  requestAnimationFrame(loop);
}
