/*
 * Checks how a block of texts is folded into one flat record: a multilingual block with the email
 * mode on, the same texts with no mode on, and a blank block in one language.
 */
import { blankBlock, foldBlock, type OfferedMode } from './schedule-block';

/**
 * The ids aren't in ascending order, so a fold that sorted them would fail on '4,9,2'.
 */
const languages = [4, 9, 2].map((id) => ({ id, name: `Language ${id}` }));
const parts = { hasSubject: true, hasCopies: true, hasAttachment: true, hasSignature: true };
const modes: OfferedMode[] = [{ ...parts, isHtml: true, mode: 'email', code: 'E-1' }];
const lists = {
  languages,
  modes,
  words: ['{{User}}', '{{Manager}}', 'OTHER'],
  keys: [{ id: 'K' }, { id: 'L' }],
};

it('folds each language into its own place, with choices in the order of their lists', () => {
  const blank = blankBlock(languages, true);
  const block = { ...blank, modes: { ...blank.modes, email: true } };
  // Keys and copies are given against the order of their lists: L, K has to come out as K,L.
  const texts = block.texts.map((text, i) => ({
    ...text,
    email: {
      ...text.email,
      body: `Body ${i}`,
      keys: ['L', 'K'],
      to: { keys: ['{{User}}', 'OTHER'], typed: 'a@b.example, c@d.example' },
      cc: { keys: i === 1 ? ['{{Manager}}', '{{User}}'] : [], typed: '' },
    },
  }));
  // Bars part the recipients of one language, since commas part the languages. OTHER gives way to
  // the addresses typed for it.
  const to = '{{User}}|a@b.example|c@d.example';
  expect(foldBlock({ ...block, texts }, lists)).toMatchObject({
    language_ID: '4,9,2',
    emailBody: 'Body 0#)-!^Body 1#)-!^Body 2',
    emailsubject: '#)-!^#)-!^',
    emailto: [to, to, to].join(),
    emailcc: ',{{User}}|{{Manager}},',
    emailcustomTemplate_Keys_Codes: 'K,L,K,L,K,L',
    modes: 'EMAIL',
    mode_code: 'E-1',
  });
  // Without its mode, the texts go without copies and keys.
  expect(foldBlock({ ...blank, texts }, lists)).toMatchObject({
    emailBody: 'Body 0#)-!^Body 1#)-!^Body 2',
    emailcc: ',,',
    emailcustomTemplate_Keys_Codes: '',
  });
  expect(foldBlock(blankBlock(languages), lists)).toMatchObject({
    language_ID: '4',
    emailcc: '',
    modes: '',
  });
});
