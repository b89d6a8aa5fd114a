/** Only two words, to the letter, mean that an assessment was saved. */
export function outcomeOf(word: string): 'saved' | 'short' | 'refused' {
  if (word === 'ASSESSMENTADDED' || word === 'ASSESSMENTMODIFIED') return 'saved';
  return word.trim().toUpperCase() === 'INSUFFICIENTQUESTIONS' ? 'short' : 'refused';
}
