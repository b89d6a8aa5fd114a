import { isDevMode } from '@angular/core';
import { environment } from '#protocol/environment';

/** The only one that anything registers: another one would take its place, and frames that load just then stay empty. */
export const workerScript =
  isDevMode() || !environment.production ? '/device-files.js' : '/worker.js';
