import { execFileSync } from 'node:child_process';
import {
  copyFileSync,
  existsSync,
  mkdtempSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import {
  appNames,
  buildSettings,
  phoneFaults,
  type PhoneSettings,
  renamed,
} from '#tools/phone-settings';

/** Brings a new build of the client, and a company's names and icon, into both app projects. */
const [file] = process.argv.slice(2);
if (!file) throw new Error('Name the settings of the app: npm run phone phone/demo.json');
const settings = JSON.parse(readFileSync(file, 'utf8')) as PhoneSettings;
const faults = phoneFaults(settings);
if (faults.length) {
  console.error(`${file} can't be built:\n${faults.join('\n')}`);
  process.exit(1);
}

function run(program: string, ...values: string[]): void {
  const env = { ...process.env, PHONE_SETTINGS: file };
  execFileSync(program, values, { env, stdio: 'inherit' });
}

run(
  'node',
  'tools/build.ts',
  '--define',
  `BUILD_SETTINGS=${JSON.stringify(buildSettings(settings))}`,
);

for (const path of Object.keys(appNames)) {
  writeFileSync(path, renamed(path, readFileSync(path, 'utf8'), settings));
}

// The tool that draws the icons takes no folder outside the project.
const drawings = mkdtempSync('.icon-');
const icon = 'ios/App/App/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png';
rmSync(icon);
copyFileSync(settings.icon, join(drawings, 'logo.svg'));
const manifest = 'android/app/src/main/AndroidManifest.xml';
const kept = readFileSync(manifest);
const colours = ['icon', 'splash'].flatMap((picture) =>
  ['', 'Dark'].flatMap((mode) => [`--${picture}BackgroundColor${mode}`, settings.background]),
);
// The tool isn't a dependency, since it would bring along an old version of the command line.
run(
  'npx',
  '--yes',
  '@capacitor/assets@4.0.0',
  'generate',
  '--android',
  '--ios',
  '--assetPath',
  drawings,
  ...colours,
);
writeFileSync(manifest, kept); // the tool has rewritten it without a change
rmSync(drawings, { recursive: true });
if (!existsSync(icon)) throw new Error(`No icon could be drawn from ${settings.icon}`);

run('cap', 'sync');
