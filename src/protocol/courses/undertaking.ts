/** What courses ask of their learners in writing. */
export const Undertaking = {
  setUndertaking: 'v1/Document/DocumentWithTopic',
} as const;
