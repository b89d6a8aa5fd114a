/** The client's code for the kinds of pages that a story has; `surroundings` replaces the rest. */
export async function buildScripts<Kind extends string>(
  sources: Readonly<Record<Kind, string>>,
  surroundings: { readonly replaced: RegExp; readonly file: string },
): Promise<Readonly<Record<Kind, string>>> {
  // jsdom has arrays of its own, which esbuild refuses.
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
