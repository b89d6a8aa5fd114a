/** Milliseconds to wait for the word whether a file is there. */
const patience = 10_000;

/**
 * Whether our own server gives a file. "unknown" counts as there: other sites don't tell, and a slow
 * server hasn't yet.
 */
export async function isThere(file: string): Promise<boolean | 'unknown'> {
  if (URL.parse(file)?.origin !== location.origin) return 'unknown';
  const signal = AbortSignal.timeout(patience);
  try {
    // As the browser asks for it: some servers know no HEAD, and answer that with 404.
    const reply = await fetch(file, { redirect: 'manual', signal });
    void reply.body?.cancel();
    return reply.ok || reply.type === 'opaqueredirect';
  } catch {
    return signal.aborted && 'unknown';
  }
}
