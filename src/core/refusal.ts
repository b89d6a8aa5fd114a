/** The server has answered, but not with what was asked for. */
export class NotThere extends Error {}

/** Why asking once more won't help: it isn't there, or not for this user. Nothing for a failure. */
export function refusalIn(error: unknown): 'NOT_THERE' | 'NO_ACCESS_TO_THIS' | undefined {
  if (error instanceof NotThere) return 'NOT_THERE';
  const { status } = Object(error) as { readonly status?: number };
  if (status === 404 || status === 410) return 'NOT_THERE';
  return status === 403 ? 'NO_ACCESS_TO_THIS' : undefined;
}

/** Another tab has signed in somebody else, in whose name nothing of this page may leave. */
export class TakenOver extends Error {
  readonly status = 401;
}

/** Why asking once more won't help, or not until he signs in: the service doesn't know him now. */
export function hopelessIn(
  error: unknown,
): ReturnType<typeof refusalIn> | 'DEVICE_SIGNED_OUT' | 'DEVICE_TAKEN_OVER' {
  if (error instanceof TakenOver) return 'DEVICE_TAKEN_OVER';
  const { status } = Object(error) as { readonly status?: number };
  return status === 401 ? 'DEVICE_SIGNED_OUT' : refusalIn(error);
}

/**
 * Whether nobody knows what became of a request: it has left, and no answer came, none that can be
 * read, or that of a gateway.
 */
export function isUnanswered(error: unknown): boolean {
  const { name, status } = Object(error) as { readonly name?: string; readonly status?: number };
  return name === 'TimeoutError' || (status !== undefined && (status < 300 || status > 501));
}

const repeatables = new WeakSet<object>();

/** For a part of an action that leaves nothing twice, such as a question to the server or an upload. */
export async function repeatable<Result>(part: Promise<Result>): Promise<Result> {
  try {
    return await part;
  } catch (error) {
    repeatables.add(Object(error) as object);
    throw error;
  }
}

export function isRepeatable(error: unknown): boolean {
  return repeatables.has(Object(error) as object);
}

/** What people read of a failure. What is known of the network tells more than the page's own words. */
export function failureText(
  error: unknown,
  text = 'SOMETHING_WENT_WRONG',
  wasOnline = navigator.onLine,
): string {
  if (wasOnline && isUnanswered(error)) return 'NO_ANSWER_CAME';
  const hasNetwork = wasOnline && navigator.onLine;
  return hasNetwork ? text : 'Check your connection and try again. Nothing of yours is lost.';
}
