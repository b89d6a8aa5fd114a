import { InjectionToken } from '@angular/core';
import { environment, type Environment } from '#protocol/environment';

/** The settings of this build, for code that must also be tested with others. */
export const Build = new InjectionToken<Environment>('Build', { factory: () => environment });
