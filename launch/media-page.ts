import { type LaunchData, readLaunchData } from '#protocol/course-run/launch-data';
import { sayPlaying } from '#protocol/course-run/playing';
import type { CourseStatusUpdate } from '#protocol/course-run/scorm';
import { keep } from '#protocol/course-run/waiting-progress';
import { secondText } from '#protocol/dates';
import { launchQuery, refuse, whenLaunched } from './gate';
import { fileLink, mediaPlayer } from './media-player';
import { postProgress } from './signed-request';

/**
 * Reports an audio or video that has played to its end as completed. If that fails, the app sends
 * it later.
 */
async function complete(data: LaunchData): Promise<void> {
  const status: CourseStatusUpdate = {
    DomainID: data.domain_id,
    CourseID: data.course_id,
    Course_Status: 'COMPLETED',
    LastAccessedDate: secondText(new Date()),
    TotalAccessTime: data.duration,
  };
  const owner = { domainID: data.domain_id, userCode: data.userCode };
  const text = JSON.stringify(status);
  const { waiting } = keep({ kind: 'status', owner, of: data.course_id, text, context: {} });
  const options = { body: status, keepalive: true };
  console.info(await postProgress(waiting, 'v1/courses/Status', data, options));
}

whenLaunched(() => {
  const data = readLaunchData(launchQuery());
  if (!data) {
    refuse();
    return;
  }
  sayPlaying(data.course_id); // learning paths look at the course again once this page has closed
  const player = mediaPlayer(data.coursetype, data.url, {
    filmType: 'video/mp4',
    ended: () => void complete(data).catch(console.error),
  });
  document.body.append(player ?? fileLink(data.url));
  document.getElementById('waiting')?.style.setProperty('display', 'none');
});
