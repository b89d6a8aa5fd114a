/**
 * Builds the client's code for the pages of a simulation. `surroundings` replaces the modules that
 * it names.
 */
export async function buildScripts<Kind extends string>(
  sources: Readonly<Record<Kind, string>>,
  surroundings: { readonly replaced: RegExp; readonly file: string },
): Promise<Readonly<Record<Kind, string>>> {
  // jsdom has its own `Uint8Array`, which esbuild refuses.
  vi.stubGlobal('Uint8Array', new TextEncoder().encode().constructor);
  const { build } = await import('esbuild');
  const path = `${process.cwd()}/testing/simulation/${surroundings.file}`;
  const built = Object.entries<string>(sources).map(async ([name, contents]) => {
    const { outputFiles } = await build({
      stdin: { contents, resolveDir: '.', loader: 'ts' },
      bundle: true,
      write: false,
      plugins: [
        {
          name: 'surroundings',
          setup: (build) => build.onResolve({ filter: surroundings.replaced }, () => ({ path })),
        },
      ],
    });
    return [name, outputFiles[0]?.text];
  });
  return Object.fromEntries(await Promise.all(built)) as Record<Kind, string>;
}
