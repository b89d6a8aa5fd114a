/** The client's code for two kinds of pages; the rest of the world is replaced by `surroundings.ts`. */
const sources = {
  app: `import { ProgressOutbox } from './src/data/courses/outbox/progress-outbox';
        window.outbox = new ProgressOutbox();`,
  course: `import './launch/scorm-page';`,
};

const replaced =
  /^@angular|^#core|\/(assessments|gate|say|signature|launch-data|step-news|elearn-shared|last-words|progress-report)\b/;

export type Scripts = Readonly<Record<keyof typeof sources, string>>;

export async function buildScripts(): Promise<Scripts> {
  // jsdom has arrays of its own, which esbuild refuses.
  vi.stubGlobal('Uint8Array', new TextEncoder().encode().constructor);
  const { build } = await import('esbuild');
  const path = `${process.cwd()}/testing/simulation/surroundings.ts`;
  const built = Object.entries(sources).map(async ([name, contents]) => {
    const { outputFiles } = await build({
      stdin: { contents, resolveDir: '.', loader: 'ts' },
      bundle: true,
      write: false,
      plugins: [
        {
          name: 'surroundings',
          setup: (build) => build.onResolve({ filter: replaced }, () => ({ path })),
        },
      ],
    });
    return [name, outputFiles[0]?.text];
  });
  return Object.fromEntries(await Promise.all(built)) as Scripts;
}
