// Stands in for the live service: events come from the demo server, everything else goes there.
window.videoSession = {
  createSession() {
    const handlers = {};
    let events;
    const session = {
      connection: undefined,
      on(name, handler) {
        handlers[name] = handler;
      },
      connect(token, done) {
        events = new EventSource(`/outside/live/events?ngsw-bypass&token=${token}`);
        events.onmessage = ({ data }) => {
          const { name, party, ...event } = JSON.parse(data);
          if (name === 'sessionConnected') {
            session.connection = party;
            done();
          } else handlers[name]?.(event);
        };
        events.onerror = () => {
          events.close();
          if (session.connection) handlers.sessionDisconnected?.({ reason: 'networkDisconnected' });
          else done({ name: 'Refused', message: 'The token is wrong or too old' });
        };
      },
      signal({ data }, done) {
        const { connectionId } = session.connection ?? {};
        const body = JSON.stringify({ connectionId, data });
        fetch('/outside/live/signal', { method: 'POST', body })
          .then(({ ok }) => done(ok ? undefined : { name: 'Refused', message: 'Not connected' }))
          .catch(({ name, message }) => done({ name, message }));
      },
      disconnect() {
        events?.close();
      },
    };
    return session;
  },
};
