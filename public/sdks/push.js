// Stands in for the push service: it knows this browser as soon as its user allows notifications.
{
  const listeners = [];
  let registered;
  const register = async (appId) => {
    if (Notification.permission !== 'granted') return null;
    const body = JSON.stringify({ appId });
    registered ??= fetch('/outside/push', { method: 'POST', body }).then((reply) => reply.json());
    return (await registered).playerId;
  };
  window.webPush = {
    start(appId) {
      if (Notification.permission === 'default') {
        Notification.requestPermission().then(async () => {
          const playerId = await register(appId);
          listeners.forEach((tell) => tell(playerId));
        });
      }
      return register(appId);
    },
    onPermissionChange(tell) {
      listeners.push(tell);
    },
  };
}
