/*
 * Checks that plainText drops tags, decodes known entities and keeps others.
 */
import { plainText } from '#demo-server/page-replies';

it('reads in a formatted text what somebody has written', () => {
  expect(plainText('<p>Safety&nbsp;&amp; <b>health</b>&hellip;</p>')).toBe(
    'Safety & health&hellip;',
  );
});
