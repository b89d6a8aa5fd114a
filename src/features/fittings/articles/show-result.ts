/** Brings a new result into view, as far as the field that somebody is typing in stays there. */
export function showResult(result: HTMLElement): void {
  const field = document.activeElement;
  result.scrollIntoView({ block: 'nearest' });
  if (field?.matches('input')) field.scrollIntoView({ block: 'nearest' });
}
