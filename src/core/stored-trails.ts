const addressesKey = 'trailAddresses';
const kept = 10;

/**
 * Stores the trail under the page's full address. Only the newest few stay: encrypted ids make
 * nearly every address new, and local storage must have room for learning progress.
 */
export function storeTrail(trail: readonly object[]): void {
  const stored = localStorage.getItem(addressesKey)?.split('\n') ?? [];
  const others = stored.filter((address) => address !== location.href);
  const newest = [...others, location.href].slice(-kept);
  for (const key of Object.keys(localStorage)) {
    const isTrail = key.startsWith(`${location.origin}/`);
    if (isTrail && !newest.includes(key)) localStorage.removeItem(key);
  }
  try {
    localStorage.setItem(addressesKey, newest.join('\n'));
    localStorage.setItem(location.href, JSON.stringify(trail));
  } catch (error) {
    console.warn('No room for the trail:', error); // the page works without it
  }
}
