/** What both kinds of view have in common; other kinds of call leave sound and picture to the service. */
export function flagsOf(mode: string): { readonly audio?: boolean; readonly video?: boolean } {
  const kind = mode.toUpperCase();
  if (kind === 'AUDIO') return { audio: true, video: false };
  return kind === 'VIDEO' ? { audio: true, video: true } : {};
}

export const viewSize = { insertMode: 'append', width: 250, height: 250 } as const;

/** Why somebody isn't heard or seen, and what he can do, by the browser's name for it. */
const missing: Readonly<Record<string, string>> = {
  NotAllowedError: 'CALL_NOT_ALLOWED',
  NotFoundError: 'CALL_NO_DEVICE',
  NotReadableError: 'CALL_DEVICE_BUSY',
};

export function missingDevice(error: Error): string | undefined {
  return missing[error.name];
}
