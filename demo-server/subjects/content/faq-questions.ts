/*
 * Answers the administrators' requests about single questions: searching, reading, saving and
 * switching them on or off. Every handler takes the tenant's table from `faqOf` and works on its
 * live objects, so a change shows in the next request and in what learners get. Reads turn stored
 * questions into protocol rows, and writes reply with a message, also when they refuse.
 */
import type { Question } from '#demo-server/subjects/content/demo-questions';
import { faqOf, newID } from '#demo-server/subjects/content/faq-topics';
import type { Call } from '#demo-server/world';
import type { FaqRecord, FaqRow, FaqStatusRecord, FaqTopicDetails } from '#protocol/content/faq';

/**
 * Makes two texts comparable despite markup, outer spaces and case: "<b>Helmets</b> " and
 * "helmets" come out equal.
 */
const plain = (html: string) =>
  html
    .replace(/<[^>]*>/g, '')
    .trim()
    .toLowerCase();

function rowOf(one: Question): FaqRow {
  return {
    Ref_FAQ_ID: one.id,
    Question: one.question,
    Answer: one.answer,
    FAQSearch: one.keywords,
    Sequence: one.sequence,
    Active_Flag: one.isActive ? 1 : 0,
    Ref_Topic_ID: one.topic,
  };
}

/**
 * The questions with one of the topics, one of the keywords, and the status. Empty filters limit
 * nothing.
 */
export function findQuestions({ tenant, query }: Call): FaqRow[] {
  // A missing parameter and an empty one both give an empty list, since splitting '' yields one
  // empty string, which the filter drops.
  const list = (name: string) => (query.get(name) ?? '').split(',').filter(Boolean);
  const topics = list('TopicIDs').map(Number);
  const words = list('SearchKeyword').map((word) => word.trim().toLowerCase());
  const status = query.get('Active_Flag');
  // The three filters must all pass, while one matching word is enough within the keywords. Status
  // '0' is a non-empty string, so it does filter, and picks the inactive questions.
  return faqOf(tenant)
    .questions.filter(
      ({ topic, question, keywords, isActive }) =>
        (!topics.length || topics.includes(topic)) &&
        (!words.length ||
          words.some((word) => `${plain(question)} ${keywords.toLowerCase()}`.includes(word))) &&
        (!status || isActive === (status === '1')),
    )
    .map((one) => rowOf(one));
}

export function questionsOfTopic({ tenant, segment }: Call): FaqRow[] {
  return faqOf(tenant)
    .questions.filter(({ topic }) => topic === Number(segment))
    .map((one) => rowOf(one));
}

export function questionByID({ tenant, segment }: Call): FaqRow[] {
  return faqOf(tenant)
    .questions.filter(({ id }) => id === Number(segment))
    .map((one) => rowOf(one));
}

export function topicByID({ tenant, segment }: Call): FaqTopicDetails[] {
  return faqOf(tenant)
    .topics.filter(({ id }) => id === Number(segment))
    .map(({ id, name, description }) => ({
      FAQRefTopicID: id,
      FAQTopicName: name,
      FAQTopicDesc: description,
    }));
}

export function saveQuestion({ tenant, body }: Call): { message: string } {
  const record = body as FaqRecord;
  const { topics, questions } = faqOf(tenant);
  const topic = Number(record.Ref_Topic_ID);
  // Stays undefined for a new question, as a missing ID becomes NaN or 0 and `newID` starts at 1.
  // Whether it was found decides between update and insert below.
  const stored = questions.find(({ id }) => id === Number(record.Ref_FAQ_ID));
  if (!topics.some(({ id }) => id === topic)) return { message: 'Topic does not exist.' };
  // Skipping the stored question itself lets an administrator save it again with the same wording.
  const isRepeated = questions.some(
    (one) =>
      one !== stored && one.topic === topic && plain(one.question) === plain(record.Question),
  );
  if (isRepeated) return { message: 'Question already exists in this topic.' };
  const next = questions.filter((one) => one.topic === topic).length + 1;
  // A sent sequence wins, then the stored one, then the next free count: the fourth question of a
  // topic gets "4". A sent empty string also leads to the count, because `??` lets it through and
  // `||` doesn't. Saving makes an inactive question active again.
  const values = {
    topic,
    question: record.Question,
    answer: record.Answer,
    keywords: record.FAQSearch,
    sequence: String(record.Sequence ?? stored?.sequence ?? '') || String(next),
    isActive: true,
  };
  // The values hold no `id`, so an update in place keeps the old one.
  if (stored) Object.assign(stored, values);
  else questions.push({ id: newID(questions), ...values });
  return { message: `Question and Answer ${stored ? 'Updated' : 'Added'} Sucessfully` };
}

export function changeStatus({ tenant, body }: Call): { message: string } {
  const { Ref_FAQ_IDs, FAQFlag } = body as FaqStatusRecord;
  // "3,5" becomes [3, 5]. IDs that match no question are ignored and don't alter the reply.
  const ids = Ref_FAQ_IDs.split(',').map(Number);
  const isActive = FAQFlag === 1;
  for (const one of faqOf(tenant).questions) if (ids.includes(one.id)) one.isActive = isActive;
  return { message: `FAQ ${isActive ? 'Activated' : 'Deactivated'} Successfully.` };
}
