import { chromium } from '@playwright/test';
import { execSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/**
 * The path of Chromium: from the setting CHROMIUM, the PATH, or where the test runner keeps its
 * own.
 */
function installedChromium(): string | undefined {
  const { CHROMIUM, PATH = '' } = process.env;
  if (CHROMIUM) {
    if (!existsSync(CHROMIUM)) throw new Error(`The setting CHROMIUM names no file: ${CHROMIUM}`);
    return CHROMIUM;
  }
  const files = PATH.split(delimiter).flatMap((folder) => names.map((name) => join(folder, name)));
  return [...files, chromium.executablePath()].find((file) => existsSync(file));
}

/**
 * Installs Debian's package, with fonts for all languages, where that is allowed; else the build
 * that the test runner fetches.
 */
function installChromium(): void {
  const isDebian = process.getuid?.() === 0 && existsSync('/etc/debian_version');
  const command = isDebian
    ? 'apt-get update -q && DEBIAN_FRONTEND=noninteractive apt-get install -qy chromium fonts-noto-core fonts-noto-cjk'
    : 'playwright install chromium';
  console.log(`No Chromium on this machine. Installing it: ${command}`);
  execSync(command, { stdio: ['ignore', 'ignore', 'inherit'] });
}

/** Finds Chromium, installs it if need be, and otherwise says what to do. */
export function findChromium(): string {
  let found = installedChromium();
  if (found) return found;
  try {
    installChromium();
    found = installedChromium();
  } catch {
    // the message below says what to do
  }
  if (!found) {
    throw new Error(
      'No Chromium. Install it, or name its file: CHROMIUM=/path/to/chromium npm test',
    );
  }
  return found;
}
