import type { Subject } from '#demo-server/world';
import { faq, reference } from '#protocol/home/paths';
import type { FaqReply, ReferencesReply } from '#protocol/home/topic-entries';

export const questions: FaqReply = {
  topicList: [
    { Topic_ID: 1, Topic_Name: 'Learning', ParentID: 0 },
    { Topic_ID: 2, Topic_Name: 'Certificates', ParentID: 1 },
    { Topic_ID: 3, Topic_Name: 'Your account', ParentID: 0 },
    { Topic_ID: 4, Topic_Name: 'Moved from the old portal', ParentID: 99 },
  ],
  FaqList: [
    {
      Topic_ID: 1,
      Question: 'Can I stop in the middle of a course?',
      Answer: '<p style="color: #0b7a3e">Yes.</p><p>You go on where you left.</p>',
    },
    {
      Topic_ID: 2,
      Question: 'Where do I find my certificates?',
      Answer:
        'On the page of each course that you have <b>completed</b>.<img src="x" onerror="document.title = \'run\'">',
    },
    { Topic_ID: 3, Question: 'Who sees my results?' },
    { Topic_ID: 4, Question: 'Where have the old courses gone?', Answer: 'To the archive.' },
  ],
};

const references: ReferencesReply = {
  TopicList: [
    { Topic_ID: 1, Topic_Name: 'Rules of the port' },
    { Topic_ID: 2, Topic_Name: 'First aid' },
  ],
  ReferenceList: [
    { Topic_ID: 1, Title: 'Speed limits on the quay', URL: 'https://port.example/speed' },
    { Topic_ID: 1, Title: 'A script that must not run', URL: 'javascript:alert(1)' },
    { Topic_ID: 2, Title: 'Emergency numbers' },
  ],
};

export const information: Subject = {
  users: {
    [`GET ${faq.getFaqWithTopic}`]: () => questions,
    [`GET ${reference.getReferenceData}`]: () => references,
  },
};
