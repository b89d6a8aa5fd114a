import { queryValues } from '#protocol/course-run/launch-data';
import { fileLink, isWebAddress, mediaPlayer } from './media-player';

/** Plays a file that lies on the device; who opened the page records what was learned. */
const { _coursetype = '', _url = '' } = queryValues(location.search);
const address = _url && new URL(_url, location.origin).href;
if (isWebAddress(address)) {
  document.body.append(mediaPlayer(_coursetype, address) ?? fileLink(address));
}
