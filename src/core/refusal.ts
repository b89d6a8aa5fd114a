/** For pages to throw when the server's answer lacks what the address names, such as a course. */
export class NotThere extends Error {}

/** Thrown when the browser refuses a window. Its message is a text for the user. */
export class WindowBlocked extends Error {
  override readonly message = 'WINDOW_BLOCKED';
}

/**
 * The text for a request that would fail again: the thing doesn't exist, or the user has no access
 * to it. Undefined for other failures, where another try may help.
 */
export function lastingReason(error: unknown): 'NOT_THERE' | 'NO_ACCESS_TO_THIS' | undefined {
  if (error instanceof NotThere) return 'NOT_THERE';
  const { status } = Object(error) as { readonly status?: number };
  if (status === 404 || status === 410) return 'NOT_THERE';
  return status === 403 ? 'NO_ACCESS_TO_THIS' : undefined;
}

/**
 * Thrown when another tab has signed in somebody else: in place of a request, which would go out in
 * his name, and of a sign-in that comes too late, which would take his session away.
 */
export class TakenOver extends Error {
  readonly status = 401;

  constructor() {
    super('Somebody else has signed in');
  }
}

/** Like `lastingReason`, but also for requests that fail until the user signs in again. */
export function hopelessIn(
  error: unknown,
): ReturnType<typeof lastingReason> | 'DEVICE_SIGNED_OUT' | 'DEVICE_TAKEN_OVER' {
  if (error instanceof TakenOver) return 'DEVICE_TAKEN_OVER';
  const { status } = Object(error) as { readonly status?: number };
  return status === 401 ? 'DEVICE_SIGNED_OUT' : lastingReason(error);
}

/**
 * Whether nobody knows what became of a request. It has left, but there was no answer, or only one
 * that can't be read or comes from a gateway.
 */
export function isUnanswered(error: unknown): boolean {
  const { name, status } = Object(error) as { readonly name?: string; readonly status?: number };
  return name === 'TimeoutError' || (status !== undefined && (status < 300 || status > 501));
}

const repeatables = new WeakSet<object>();

/**
 * Marks a part of an action that may run twice without harm, such as a query or an upload. If it
 * gets no answer, the user can try again without being asked first.
 */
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

/**
 * The text about a failed request: if the network or a blocked window was the cause it says so, else
 * it is `text`.
 */
export function failureText(
  error: unknown,
  text = 'SOMETHING_WENT_WRONG',
  wasOnline = navigator.onLine,
): string {
  if (error instanceof NotThere) return 'NOT_THERE';
  if (error instanceof WindowBlocked) return error.message;
  if (wasOnline && isUnanswered(error)) return 'NO_ANSWER_CAME';
  const hasNetwork = wasOnline && navigator.onLine;
  return hasNetwork ? text : 'Check your connection and try again. You haven’t lost anything.';
}
