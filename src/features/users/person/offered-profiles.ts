import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { lastingReason } from '#core/refusal';
import type { AuthorityRow } from '#protocol/users/paths';

/** The rights profiles that an administrator can give. */
export interface OfferedProfiles {
  readonly choices: readonly { readonly id: string; readonly text: string }[];
  /** Whether he may not see them; what people have stays then. */
  readonly isHidden: boolean;
}

export const noProfiles: OfferedProfiles = { choices: [], isHidden: false };

export function offeredProfiles(
  request: Observable<readonly AuthorityRow[] | null>,
): Observable<OfferedProfiles> {
  return request.pipe(
    map((rows) => ({
      choices: (rows ?? []).map(({ AuthorityID, AuthorityName }) => ({
        id: String(AuthorityID),
        text: AuthorityName,
      })),
      isHidden: false,
    })),
    catchError((error: unknown) =>
      lastingReason(error) === 'NO_ACCESS_TO_THIS'
        ? of({ ...noProfiles, isHidden: true })
        : throwError(() => error),
    ),
  );
}
