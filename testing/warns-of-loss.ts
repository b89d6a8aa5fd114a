/** Whether the browser would ask now before it reloads or closes the page. */
export function warnsOfLoss(): boolean {
  return !dispatchEvent(new Event('beforeunload', { cancelable: true }));
}
