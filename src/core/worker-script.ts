import { isDevMode } from '@angular/core';
import { environment } from '#protocol/environment';

/**
 * The service worker's script. Nothing may register another one: it would replace this one, and
 * frames that load just then would stay empty.
 */
export const workerScript =
  isDevMode() || !environment.production ? '/device-files.js' : '/worker.js';
