/*
 * Checks how filter values turn into a search request, and that the filters offered are those the
 * request can carry.
 */
import { assessmentQuery, narrowsAssessments } from './assessment-query';

it('has whole numbers, and only filters that the tenant offers', () => {
  const filters = {
    TopicIDs: '1,2',
    DurationFrom: '10.5',
    DurationTo: '',
    ScoreDisplayType: 'Highest Score',
  };
  // '10.5' is cut to 10, an empty text becomes 0 and a missing filter null.
  const query = assessmentQuery(7, filters);
  expect(query).toMatchObject({
    topicIDs: '1,2',
    scoreDisplayType: '',
    durationFrom: 10,
    durationTo: 0,
    attemptsFrom: null,
  });
  // JSON drops undefined members, so absent filters never reach the server.
  expect(JSON.stringify(query)).not.toContain('assessmentLevel');
});

it('offers no filter that it never sends', () => {
  const field = (name: string, ...ids: string[]) =>
    narrowsAssessments({
      name,
      label: name,
      type: ids.length ? 'text-range' : 'dropdown',
      data: ids.map((id) => ({ id, text: id })),
    });
  expect([
    field('AssessmentStatus'),
    field('Duration-textrange', 'DurationFrom', 'DurationTo'),
    field('CertificateAvailable'),
    field('ScoreDisplayType'),
  ]).toEqual([true, true, false, false]);
});
