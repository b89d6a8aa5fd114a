import { Service } from '@angular/core';

export interface OutdatedEntry {
  readonly userCode: string;
  readonly name: string;
  readonly password: string;
}

/**
 * A user whose password was right at the sign-in, but against the tenant's rule. The page for a new
 * password needs it, since the tenant's own service asks for the present one. It is kept only in
 * memory.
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
