/**
 * Whether sound and picture are sent in this kind of call. For unknown kinds, the service decides.
 */
export function flagsOf(mode: string): { readonly audio?: boolean; readonly video?: boolean } {
  const kind = mode.toUpperCase();
  if (kind === 'AUDIO') return { audio: true, video: false };
  return kind === 'VIDEO' ? { audio: true, video: true } : {};
}

export const viewSize = { insertMode: 'append', width: 250, height: 250 } as const;

/** The text keys for missing devices and permissions, by the browser's names for these errors. */
const missing: Readonly<Record<string, string>> = {
  NotAllowedError: 'CALL_NOT_ALLOWED',
  NotFoundError: 'CALL_NO_DEVICE',
  NotReadableError: 'CALL_DEVICE_BUSY',
};

export function missingDevice(error: Error): string | undefined {
  return missing[error.name];
}
