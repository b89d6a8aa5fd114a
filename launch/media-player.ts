import { decoded } from '#protocol/decoded';
import { say } from './say';

interface Online {
  /** The media type to state for videos, since servers may state a wrong one. */
  readonly filmType: string;
  ended(): void;
}

/** The player for a course's type and address; null when the browser has none for it. */
export function mediaPlayer(type: string, address: string, online?: Online): HTMLElement | null {
  if (type === 'Audio Course' || type === 'Video Course') {
    const player = document.createElement(type === 'Audio Course' ? 'audio' : 'video');
    const source = document.createElement('source');
    source.src = address;
    if (online && type === 'Video Course') source.type = online.filmType;
    player.append(source);
    player.controls = true;
    // Not by its attribute: a browser that refuses to start it would hide its controls, too.
    player.play().catch(() => undefined);
    player.setAttribute('controlslist', 'nodownload');
    player.setAttribute('playsinline', '');
    if (online) player.addEventListener('ended', () => online.ended());
    return player;
  }
  if (/\.(jp|png|gif)/.test(address)) {
    const picture = document.createElement('img');
    picture.src = address;
    picture.alt = '';
    return picture;
  }
  if (type !== 'You Tube Course') return null;
  const frame = document.createElement('iframe');
  frame.src = address;
  frame.title = say('Video');
  frame.allow = 'fullscreen';
  frame.allowFullscreen = true;
  return frame;
}

/** A link to a file that no player can show. */
export function fileLink(address: string): HTMLElement {
  const link = document.createElement('a');
  link.href = address;
  link.textContent = decoded(new URL(address).pathname.split('/').at(-1) ?? '') || address;
  return link;
}
