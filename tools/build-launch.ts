import { build, type BuildOptions, context } from 'esbuild';
import { parseArgs } from 'node:util';
import { languages } from '#protocol/languages';
import { readFile, type Texts } from '#tools/join-texts';

/** The scripts that pages load beside the app: the name of each in the build, and its source. */
const entryPoints = {
  'start-page': 'launch/start-page.ts',
  'assets/SCORM/scorm-page': 'launch/scorm-page.ts',
  'assets/SCORM/media-page': 'launch/media-page.ts',
  'assets/SCORM/offline-media-page': 'launch/offline-media-page.ts',
  'assets/vendors/custom/OfflineScorm/adapter': 'launch/offline-scorm-page.ts',
};

/**
 * The names and values of `--define BUILD_SETTINGS='{…}'` and its like, which the build puts into
 * the code.
 */
export function definitions(args: readonly string[]): Readonly<Record<string, string>> {
  const options = { define: { type: 'string', multiple: true } } as const;
  const { values } = parseArgs({ args: [...args], options, strict: false });
  return Object.fromEntries(
    (values.define ?? []).map((pair) => String(pair).split(/=(.*)/s, 2)),
  ) as Record<string, string>;
}

/** The launch pages' texts, by the languages' standard codes. English stands in their code. */
function launchTexts(): Readonly<Record<string, Texts>> {
  const foreign = Object.entries(languages).filter(([, standard]) => standard !== 'en');
  return Object.fromEntries(
    foreign.map(([code, standard]) => [standard, readFile(`texts/${code}/launch.json`)]),
  );
}

function settings(args: readonly string[]): BuildOptions {
  return {
    entryPoints,
    outdir: 'public',
    bundle: true,
    minify: true,
    target: 'es2022',
    define: { ...definitions(args), LAUNCH_TEXTS: JSON.stringify(launchTexts()) },
  };
}

export async function buildLaunch(args: readonly string[]): Promise<void> {
  await build(settings(args));
}

/** Builds anew with every change, until the process ends. */
export async function watchLaunch(): Promise<void> {
  await (await context(settings([]))).watch();
}
