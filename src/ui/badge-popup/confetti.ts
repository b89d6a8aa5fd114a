type Point = readonly [x: number, y: number];

interface Particle {
  /** Start, two control points and end of a piece's flight. */
  readonly path: readonly [Point, Point, Point, Point];
  /** How long the piece flies, in seconds, as all times here. */
  readonly duration: number;
  readonly color: string;
  time: number;
  at: Point;
  heading: number;
  /** Its height as a share; it turns over as it flies. */
  flip: number;
}

export interface Confetti {
  width: number;
  height: number;
  phase: 'loader' | 'disc' | 'particles';
  /** Frames that the loader has filled. */
  loaded: number;
  /** For how many seconds the disc has been shrinking. */
  shrunk: number;
  particles: Particle[];
}

const frame = 1 / 60;
const radius = 24;
const loaderFrames = 25;
const discTime = 0.1;
const count = 450;
const colors = ['#e87050', '#c77802', '#fce965', '#a5cb56', '#34c4e6'];

export const newConfetti = (): Confetti => ({
  width: 1500,
  height: 900,
  phase: 'loader',
  loaded: 0,
  shrunk: 0,
  particles: [],
});

/** Prepares another burst. Loader and disc stay as they were, so the second burst comes at once. */
export function reset(confetti: Confetti): void {
  const { height, particles, phase, width } = newConfetti();
  Object.assign(confetti, { height, particles, phase, width });
}

/** Fills a surface that fits the window. */
export function burst(confetti: Confetti, windowWidth: number, random = Math.random): void {
  const sizes = [
    [425, 600],
    [768, 1000],
    [1024, 1300],
  ] as const;
  const width = sizes.find(([widest]) => windowWidth <= widest)?.[1];
  if (width) Object.assign(confetti, { width, height: 700 });
  confetti.particles = createParticles(confetti, random);
}

function createParticles({ width, height }: Confetti, random: () => number): Particle[] {
  const anywhere = (): Point => [random() * width, random() * height];
  return Array.from({ length: count }, () => {
    const start: Point = [width / 2, height / 5];
    return {
      path: [start, anywhere(), anywhere(), [random() * width, height + 64]],
      duration: 3 + random() * 4,
      color: colors[Math.floor(random() * colors.length)] ?? '',
      time: 0,
      at: start,
      heading: 0,
      flip: 1,
    };
  });
}

/** Moves everything on by one frame, however long that takes on the screen. */
export function step(confetti: Confetti): void {
  const { loaded, particles, phase, shrunk } = confetti;
  if (phase === 'loader') confetti.loaded = Math.min(loaderFrames, loaded + 1);
  else if (phase === 'disc') confetti.shrunk = Math.min(discTime, shrunk + frame);
  else particles.forEach(fly);
}

function fly(particle: Particle): void {
  const { at, duration, path } = particle;
  const isFirst = particle.time === 0;
  particle.time = Math.min(duration, particle.time + frame);
  const flown = (particle.time / duration - 1) ** 3 + 1;
  const next = bezier(path, flown);
  if (!isFirst) particle.heading = Math.atan2(next[1] - at[1], next[0] - at[0]) + Math.PI / 2;
  particle.flip = Math.sin(flown * Math.PI * 10);
  particle.at = next;
}

function bezier(path: Particle['path'], t: number): Point {
  const rest = 1 - t;
  const shares = [rest ** 3, 3 * rest ** 2 * t, 3 * rest * t ** 2, t ** 3];
  const sum = (axis: 0 | 1) =>
    path.reduce((total, point, i) => total + point[axis] * (shares[i] ?? 0), 0);
  return [sum(0), sum(1)];
}

export function draw(confetti: Confetti, context: CanvasRenderingContext2D): void {
  const { height, loaded, particles, phase, shrunk, width } = confetti;
  context.clearRect(0, 0, width, height);
  context.fillStyle = '#000';
  context.beginPath();
  if (phase === 'loader') {
    const top = -Math.PI / 2;
    context.moveTo(0, 0);
    context.arc(0, 0, radius, top, top + (loaded / loaderFrames) * 2 * Math.PI);
    context.fill();
  } else if (phase === 'disc') {
    const u = shrunk / discTime;
    const progress = u ** 2 * (2.70158 * u - 1.70158); // it swells before it shrinks
    context.arc(0, 0, radius * (1 - progress), 0, 2 * Math.PI);
    context.fill();
  } else {
    for (const { at, color, flip, heading } of particles) {
      context.save();
      context.translate(...at);
      context.rotate(heading);
      context.scale(1, flip);
      context.fillStyle = color;
      context.fillRect(-5.5, -5, 11, 10);
      context.restore();
    }
  }
}

/** Starts the next phase of the animation when one is over, and the first again after the last. */
export function turn(confetti: Confetti, random = Math.random): void {
  const { loaded, particles, phase, shrunk } = confetti;
  if (phase === 'loader' && loaded === loaderFrames) confetti.phase = 'disc';
  else if (phase === 'disc' && shrunk === discTime) confetti.phase = 'particles';
  else if (phase === 'particles' && particles.every(({ duration, time }) => time === duration)) {
    confetti.particles = createParticles(confetti, random);
    Object.assign(confetti, { loaded: 0, phase: 'loader', shrunk: 0 });
  }
}
