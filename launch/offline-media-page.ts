import { queryValues } from '#protocol/course-run/launch-data';
import { fileLink, mediaPlayer } from './media-player';

/** Plays a downloaded file. The app, which has opened this page, records the progress. */
const { _coursetype = '', _url = '' } = queryValues(location.search);
const address = _url && new URL(_url, location.origin).href;
// Files of other sites don't play here: anybody can make such a link, and pass them off as ours.
if (address.startsWith(`${location.origin}/`)) {
  document.body.append(mediaPlayer(_coursetype, address) ?? fileLink(address));
}
