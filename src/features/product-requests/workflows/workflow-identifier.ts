const start = 'WKF_';

/** The identifier made of a workflow's typed name; null for none. */
export function workflowIdentifier(text: string): string | null {
  return text ? `${start}${text.toUpperCase().replaceAll(' ', '_')}` : null;
}

/** The identifier as its field shows it, without the fixed beginning. */
export function typedIdentifier(identifier: string): string {
  return identifier.replace(start, '');
}
