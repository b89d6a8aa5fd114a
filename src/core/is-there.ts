/** Milliseconds to wait for the word whether a file is there. */
const patience = 10_000;

/** Whether our own server gives a file. Other sites don't tell, and theirs count as there. */
export async function isThere(file: string): Promise<boolean> {
  if (URL.parse(file)?.origin !== location.origin) return true;
  const signal = AbortSignal.timeout(patience);
  try {
    // As the browser asks for it: some servers know no HEAD, and answer that with 404.
    const reply = await fetch(file, { redirect: 'manual', signal });
    void reply.body?.cancel();
    return reply.ok || reply.type === 'opaqueredirect';
  } catch {
    return signal.aborted; // a slow file counts as there
  }
}
