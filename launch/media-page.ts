import { type LaunchData, readLaunchData } from '#protocol/launch-data';
import type { CourseStatusUpdate } from '#protocol/scorm';
import { enqueue } from '#protocol/waiting-progress';
import { launchQuery, refuse, stopWaiting, whenLaunched } from './gate';
import { fileLink, mediaPlayer } from './media-player';
import { request } from './signed-request';

/** Audio and video are completed when they have played to their end. */
async function complete(data: LaunchData): Promise<void> {
  const status: CourseStatusUpdate = {
    DomainID: data.domain_id,
    CourseID: data.course_id,
    Course_Status: 'COMPLETED',
    LastAccessedDate: new Date().toLocaleString().replaceAll(',', ''),
    TotalAccessTime: data.duration,
  };
  try {
    await request('POST', 'v1/courses/Status', data, { body: status, keepalive: true });
  } catch {
    const owner = { domainID: data.domain_id, userCode: data.userCode };
    const text = JSON.stringify(status);
    enqueue(localStorage, { kind: 'status', owner, text, context: {} }); // the app sends it
  }
}

whenLaunched(() => {
  const data = readLaunchData(launchQuery());
  if (!data) {
    refuse();
    return;
  }
  const player = mediaPlayer(data.coursetype, data.url, () => void complete(data));
  document.body.append(player ?? fileLink(data.url));
  stopWaiting();
});
