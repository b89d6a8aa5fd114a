/** What courses ask of their learners in writing. */
export const Undertaking = {
  getUndertaking: 'v1/Document/DocumentWithTopic',
  setUndertaking: 'v1/Document/DocumentWithTopic',
} as const;
