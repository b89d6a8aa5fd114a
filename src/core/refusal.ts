/** The server has answered, but not with what was asked for. */
export class NotThere extends Error {}

/** Why asking once more won't help: it isn't there, or not for this user. Nothing for a failure. */
export function refusalIn(error: unknown): 'NOT_THERE' | 'NO_ACCESS_TO_THIS' | undefined {
  if (error instanceof NotThere) return 'NOT_THERE';
  const { status } = Object(error) as { readonly status?: number };
  if (status === 404 || status === 410) return 'NOT_THERE';
  return status === 403 ? 'NO_ACCESS_TO_THIS' : undefined;
}

/** Why asking once more won't help, or not until he signs in: the service doesn't know him now. */
export function hopelessIn(error: unknown): ReturnType<typeof refusalIn> | 'DEVICE_SIGNED_OUT' {
  const { status } = Object(error) as { readonly status?: number };
  return status === 401 ? 'DEVICE_SIGNED_OUT' : refusalIn(error);
}
