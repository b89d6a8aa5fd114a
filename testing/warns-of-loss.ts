/** Whether the page would keep somebody who reloads it or closes the window now. */
export function warnsOfLoss(): boolean {
  return !dispatchEvent(new Event('beforeunload', { cancelable: true }));
}
