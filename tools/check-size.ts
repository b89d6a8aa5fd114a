import type { Metafile } from 'esbuild';
import { readFileSync } from 'node:fs';
import { brotliCompressSync } from 'node:zlib';

/** Bytes of code and styles that the first visit to the sign-in page loads, in Brotli as servers send them. */
const limit = 200_000;

const read = (path: string) => readFileSync(`dist/client/${path}`);
const { outputs } = JSON.parse(read('browser-stats.json').toString()) as Metafile;

/** The files, and all that they import at once. */
function withImports(files: readonly string[], found = new Set<string>()): Set<string> {
  for (const file of files) {
    if (found.has(file)) continue;
    found.add(file);
    const imports = outputs[file]?.imports.filter(({ kind }) => kind === 'import-statement');
    withImports(imports?.map(({ path }) => path) ?? [], found);
  }
  return found;
}

const startPage = read('browser/index.html').toString();
const named = startPage.matchAll(/(?:src|href)="([^":]+\.(?:css|js))"/g);

let sum = 0;
for (const file of withImports(['index.html', ...Array.from(named, ([, file = '']) => file)])) {
  const size = brotliCompressSync(read(`browser/${file}`)).length;
  sum += size;
  console.log(`${(size / 1000).toFixed(1).padStart(7)} kB  ${file}`);
}
console.log(`${(sum / 1000).toFixed(1).padStart(7)} kB  of ${limit / 1000} kB`);
if (sum > limit) process.exitCode = 1;
