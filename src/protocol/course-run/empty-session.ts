/**
 * Packages keep notes in `sessionStorage`, which goes with the window that they run in. In a page that
 * stays, the next run would take itself for the last one and begin at its first page. So each run finds
 * it empty; what stood there comes back when the run ends, or when the page goes.
 */
export function emptySession(): () => void {
  const before = Object.entries(sessionStorage) as [string, string][];
  sessionStorage.clear();
  const bringBack = () => {
    removeEventListener('pagehide', bringBack);
    sessionStorage.clear();
    for (const [key, value] of before) sessionStorage.setItem(key, value);
  };
  addEventListener('pagehide', bringBack);
  return bringBack;
}
