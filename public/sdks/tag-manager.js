// Stands in for the tag manager: reports every entry of the data layer, earlier ones included.
{
  const container = new URL(document.currentScript.src).searchParams.get('id');
  const layer = (window.dataLayer ??= []);
  const report = (entry) =>
    navigator.sendBeacon('/outside/tag-manager', JSON.stringify({ container, entry }));
  layer.forEach(report);
  layer.push = (...entries) => {
    entries.forEach(report);
    return Array.prototype.push.apply(layer, entries);
  };
}
