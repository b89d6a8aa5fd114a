const start = 'WKF_';

/** What a workflow is known by, from what somebody has typed; null for nothing. */
export function workflowIdentifier(text: string): string | null {
  return text ? `${start}${text.toUpperCase().replaceAll(' ', '_')}` : null;
}

/** What the identifier's field shows. */
export function typedIdentifier(identifier: string): string {
  return identifier.replace(start, '');
}
