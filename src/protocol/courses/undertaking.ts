/** The undertaking that some courses want learners to accept. */
export const Undertaking = {
  getUndertaking: 'v1/Document/DocumentWithTopic',
  setUndertaking: 'v1/Document/DocumentWithTopic',
} as const;
