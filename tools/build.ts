import { execFileSync } from 'node:child_process';
import { readFileSync, writeFileSync } from 'node:fs';
import { buildLaunch } from '#tools/build-launch';

/** Builds the client: texts, the scripts beside the app, the app. All of them get the arguments. */
const args = process.argv.slice(2);
execFileSync('npm', ['run', 'texts'], { stdio: 'inherit' });
await buildLaunch(args);
execFileSync('ng', ['build', ...args], { stdio: 'inherit' });
execFileSync('node', ['tools/shorten-names.ts'], { stdio: 'inherit' });
execFileSync('node', ['tools/draw-sign-in.ts', ...args], { stdio: 'inherit' });

// The service worker's patterns are for addresses of its own host, but it would find them in those of
// other hosts too, whose pictures it can't keep and so wouldn't show.
const workerPlan = 'dist/client/browser/ngsw.json';
const plan = JSON.parse(readFileSync(workerPlan, 'utf8')) as {
  readonly assetGroups: { patterns: string[] }[];
};
for (const group of plan.assetGroups) group.patterns = group.patterns.map((one) => `^${one}`);
writeFileSync(workerPlan, JSON.stringify(plan));
