// Stands in for the web analytics library: every command reaches the service as it is called.
window.ganalytics = (...command) => {
  navigator.sendBeacon('/outside/analytics', JSON.stringify(command));
};
