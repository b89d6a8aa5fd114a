import { execFileSync } from 'node:child_process';
import { buildLaunch } from '#tools/build-launch';

/** Builds the client: texts, the scripts beside the app, the app. All of them get the arguments. */
const args = process.argv.slice(2);
execFileSync('npm', ['run', 'texts'], { stdio: 'inherit' });
await buildLaunch(args);
execFileSync('ng', ['build', ...args], { stdio: 'inherit' });
execFileSync('node', ['tools/shorten-names.ts'], { stdio: 'inherit' });
execFileSync('node', ['tools/draw-sign-in.ts', ...args], { stdio: 'inherit' });
