import { Service } from '@angular/core';

export interface OutdatedEntry {
  readonly userCode: string;
  readonly name: string;
  readonly password: string;
}

/**
 * Whoever has just signed in with a password that the tenant no longer allows. It is kept nowhere
 * but here: the tenant's own service takes a new password only together with the present one.
 */
@Service()
export class OutdatedSignIn {
  entry: OutdatedEntry | undefined;

  take(): OutdatedEntry | undefined {
    const { entry } = this;
    this.entry = undefined;
    return entry;
  }
}
