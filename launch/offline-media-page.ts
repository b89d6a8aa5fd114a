import { queryValues } from '#protocol/course-run/launch-data';
import { fileLink, mediaPlayer } from './media-player';

/** Plays a file that lies on the device; who opened the page records what was learned. */
const { _coursetype = '', _url = '' } = queryValues(location.search);
const address = _url && new URL(_url, location.origin).href;
// Anybody can make a link to this page: what lies elsewhere would pass for the company's.
if (address.startsWith(`${location.origin}/`)) {
  document.body.append(mediaPlayer(_coursetype, address) ?? fileLink(address));
}
