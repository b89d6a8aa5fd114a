// Stands in for the live service: events come from the demo server, everything else goes there.
// Sound and picture travel from browser to browser: who wants a stream calls, who has it answers.
(() => {
  // Bridges promises to the callbacks that callers pass: `done()` on success, `done({ name,
  // message })` on failure. Both handlers sit in one `then`, so an error thrown inside `done()`
  // doesn't lead to a second call of it.
  const settle = (work, done) =>
    work.then(
      () => done(),
      ({ name, message }) => done({ name, message }),
    );

  async function post(to, body) {
    const { ok } = await fetch(`/outside/live/${to}`, {
      method: 'POST',
      body: JSON.stringify(body),
    });
    // `fetch` also resolves for replies such as 403, so a refusal has to be thrown here. The plain
    // object carries the two fields that `settle` hands on.
    if (!ok) throw { name: 'Refused', message: 'Not connected' };
  }

  function showIn(element, { width, height, showControls, name }) {
    const video = document.createElement('video');
    Object.assign(video, { width, height, autoplay: true, playsInline: true, title: name });
    video.controls = Boolean(showControls);
    element.append(video);
    const setBackgroundImage = (address) => {
      video.style.background = `url("${address}") center / cover`;
    };
    return { video, setBackgroundImage };
  }

  /** The whole description of this end: there is no way to send more later. */
  async function describe(peer, description) {
    // Setting the local description starts the search for network candidates. The state is checked
    // again after each event, as the event also fires when the search merely begins.
    await peer.setLocalDescription(description);
    while (peer.iceGatheringState !== 'complete') {
      await new Promise((next) =>
        peer.addEventListener('icegatheringstatechange', next, { once: true }),
      );
    }
    // Taken from the peer, since the description passed in was made before any candidates were
    // found and lacks them.
    return peer.localDescription;
  }

  // Asks for camera and microphone at once and returns before the user has answered. `media` is
  // the promise that `publish` waits for; a refusal reaches both `done` here and the one given to
  // `publish`.
  function createPublisher(element, options, done) {
    const { video, setBackgroundImage } = showIn(element, options);
    const { publishAudio = true, publishVideo = true } = options;
    let isGone = false;
    const stop = (media) => media.getTracks().forEach((track) => track.stop());
    const media = navigator.mediaDevices
      .getUserMedia({ audio: publishAudio, video: publishVideo })
      .then((own) => {
        if (isGone) stop(own);
        video.muted = true; // nobody wants to hear himself
        video.srcObject = own;
        return own;
      });
    settle(media, done);
    return {
      media,
      setBackgroundImage,
      // May be called while the browser still asks for permission: the tracks are then stopped as
      // soon as they arrive, so the camera doesn't stay on. A refusal is ignored here because
      // `settle` has reported it.
      destroy() {
        isGone = true;
        media.then(stop, () => undefined);
        video.remove();
      },
    };
  }

  function createSession() {
    const handlers = {};
    // Holds the publisher rather than its tracks; `answer` gets those by awaiting its `media`.
    const published = new Map(); // what others may ask for, by stream
    // Holds the calls made by `subscribe` as well as those taken by `answer`. Both browsers use
    // the id that the subscriber made up, which is how a reply finds its peer.
    const peers = new Map(); // by call
    let events;
    const tell = (name, event) => handlers[name]?.forEach((handler) => handler(event));
    const own = () => session.connection?.connectionId ?? '';
    const forget = (call) => {
      peers.get(call)?.close();
      peers.delete(call);
    };

    // Takes a call from a subscriber. An offer for a stream that isn't published here gets no
    // reply.
    async function answer({ from, call, streamId, description }) {
      const media = await published.get(streamId)?.media;
      if (!media) return;
      const peer = new RTCPeerConnection();
      // Kept before the first exchange, so that `disconnect` can also close a call that is still
      // being set up.
      peers.set(call, peer);
      peer.addEventListener('connectionstatechange', () => {
        if (['closed', 'failed'].includes(peer.connectionState)) forget(call);
      });
      // The offer must be in place before the tracks are added: they then fill the places it
      // holds, and an answer can't add any. If the offer asks for audio only, the video track
      // finds no place and just sound is sent.
      await peer.setRemoteDescription(description);
      media.getTracks().forEach((track) => peer.addTrack(track, media));
      await post('pass', {
        connectionId: own(),
        to: from,
        call,
        description: await describe(peer, await peer.createAnswer()),
      });
    }

    const session = {
      connection: undefined,
      isConnected: () => Boolean(session.connection),
      on(name, handler) {
        (handlers[name] ??= []).push(handler);
      },
      connect(token, done) {
        // `ngsw-bypass` makes Angular's service worker leave this lasting request alone. The token
        // is in the address because an `EventSource` can't send headers of its own.
        events = new EventSource(`/outside/live/events?ngsw-bypass&token=${token}`);
        events.onmessage = ({ data }) => {
          const { name, party, ...event } = JSON.parse(data);
          // The connection is stored before `done` runs, so that `done` may publish or subscribe
          // at once: both need the id. Of the "passed" messages, offers go to `answer`, and the
          // rest are replies for a peer that `subscribe` made; replies to calls already forgotten
          // are dropped.
          if (name === 'sessionConnected') {
            session.connection = party;
            done();
            tell(name, {});
          } else if (name !== 'passed') tell(name, event);
          else if (event.description.type === 'offer') answer(event).catch(() => undefined);
          else
            peers
              .get(event.call)
              ?.setRemoteDescription(event.description)
              .catch(() => undefined);
        };
        // Closed by hand, or the browser would go on reconnecting by itself. An error before
        // "sessionConnected" is reported to `done` as a failed connect, a later one to the
        // handlers of "sessionDisconnected".
        events.onerror = () => {
          events.close();
          const wasConnected = session.isConnected();
          session.connection = undefined;
          if (wasConnected) tell('sessionDisconnected', { reason: 'networkDisconnected' });
          else done({ name: 'Refused', message: 'The token is wrong or too old' });
        };
      },
      signal({ data }, done) {
        settle(post('signal', { connectionId: own(), data }), done);
      },
      publish(publisher, done) {
        const publishing = publisher.media.then(async (media) => {
          const stream = {
            streamId: media.id,
            hasAudio: media.getAudioTracks().length > 0,
            hasVideo: media.getVideoTracks().length > 0,
          };
          // Entered before the server hears of it, since others may call as soon as they learn of
          // the stream.
          published.set(stream.streamId, publisher);
          await post('publish', { connectionId: own(), stream });
          publisher.stream = stream;
        });
        settle(publishing, done);
      },
      unpublish({ stream }) {
        // The stream is set on a publisher once the server has accepted it, so there is nothing to
        // take back earlier. The entry is deleted even when the connection is lost; a second call
        // finds none and posts nothing.
        if (!stream || !published.delete(stream.streamId) || !session.isConnected()) return;
        post('unpublish', { connectionId: own(), stream }).catch(() => undefined);
      },
      subscribe(stream, element, options, done) {
        const { video, setBackgroundImage } = showIn(element, options);
        const { subscribeToAudio = true, subscribeToVideo = true } = options;
        // Browsers offer `randomUUID` on secure pages only, hence the other way to get an id.
        const call = crypto.randomUUID?.() ?? String(Math.random());
        const peer = new RTCPeerConnection();
        peers.set(call, peer);
        // This end sends nothing, so without these the offer would have no place for sound or
        // picture.
        if (subscribeToAudio) peer.addTransceiver('audio', { direction: 'recvonly' });
        if (subscribeToVideo) peer.addTransceiver('video', { direction: 'recvonly' });
        const flowing = new Promise((resolve, reject) => {
          // Fires once per track: with sound and picture, the second event brings the same stream
          // and must not start the video again.
          peer.addEventListener('track', ({ streams: [media] }) => {
            if (video.srcObject === media) return;
            video.srcObject = media;
            // Some browsers play sound only after a click.
            video.play().catch(() => (video.controls = true));
          });
          // `done` waits for the connection itself, not just for the offer to be sent. Once the
          // promise is settled, later changes of state have no effect on it.
          peer.addEventListener('connectionstatechange', () => {
            if (peer.connectionState === 'connected') resolve();
            if (peer.connectionState === 'failed') {
              reject({
                name: 'Unreachable',
                message: 'The two devices found no way to each other',
              });
            }
          });
          peer
            .createOffer()
            .then((offer) => describe(peer, offer))
            .then((description) =>
              post('pass', {
                connectionId: own(),
                to: stream.connection.connectionId,
                call,
                streamId: stream.streamId,
                description,
              }),
            )
            .catch(reject);
        });
        settle(flowing, done);
        return {
          stream,
          setBackgroundImage,
          destroy() {
            forget(call);
            video.remove();
          },
        };
      },
      disconnect() {
        // Closing the source raises no error event, so handlers of "sessionDisconnected" hear
        // nothing when the page itself disconnects.
        events?.close();
        session.connection = undefined;
        [...peers.keys()].forEach(forget);
      },
    };
    return session;
  }

  window.videoSession = { createSession, createPublisher };
})();
