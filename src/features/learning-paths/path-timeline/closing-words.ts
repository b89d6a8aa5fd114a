const words: Readonly<Record<string, string>> = {
  'NOT STARTED': 'NOTSTARTED',
  FAILED: 'FAILED',
  'IN PROGRESS': 'INPROGRESS',
  COMPLETED: 'COMPLETED',
  PASSED: 'PASSED',
  'INCOMPLETE FEEDBACK': 'INCOMPLETEFEEDBACK',
  'COMPLETE FEEDBACK': 'COMPLETEFEEDBACK',
  'FAILED/PASSED': 'FAILED/PASSED',
  'ABSENT/PRESENT': 'ABSENT/PRESENT',
  PRESENT: 'PRESENT',
  'FEEDBACK SUBMITTED': 'FEEDBACKSUBMITTED',
  'FEEDBACK PENDING': 'FEEDBACKPENDING',
};

/** The text keys for the words of a step's condition. Unknown words are left out. */
export function getColsureString(condition: string): string[] {
  return condition.split(',').flatMap((part) => words[part.trim().toUpperCase()] ?? []);
}
