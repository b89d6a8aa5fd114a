import type { LibraryDocumentRecord } from '#protocol/courses/library';

type Id = number | string;

/** A course or assessment that the search has found. */
export interface FoundItem {
  readonly id: Id;
  readonly name: string;
  readonly topicId?: Id;
  /** The topic of an assessment. */
  readonly Topic_ID?: Id;
  readonly description?: string;
  /** "NO" if the learner doesn't have it, but may choose it. */
  readonly IsEnrolled?: string;
}

export interface FoundTraining {
  readonly BatchID?: Id;
  readonly TrainingName: string;
  readonly SessionTime?: string;
  readonly Venue?: string;
  /** The start. The portal calls it `start`. */
  readonly SessionStartDate?: string;
  readonly start?: string;
}

export interface FoundQuestion {
  readonly Question: string;
  /** HTML. */
  readonly Answer?: string;
}

/** A step of a learning path that the search has found. */
export interface FoundStep {
  readonly REF_LP_ID: Id;
  readonly LearningPath_Name: string;
  readonly LearningPathType?: string;
  readonly Description?: string;
  readonly ThumbnailURL?: string;
  readonly Ref_Step_ID: Id;
  /** A list as JSON text; "-" for none. It isn't valid JSON where a description has quotes. */
  readonly StepDetails?: string;
}

/** A course or assessment in the text of a step. */
export interface FoundStepDetails {
  readonly CourseID?: Id;
  readonly CourseName?: string;
  readonly Ref_Assestment_ID?: Id;
  readonly AssessmentName?: string;
  readonly Topic_ID?: Id;
  readonly Description?: string;
  readonly Course_Keyword?: string;
}

/** The results of the search on the home page. */
export interface GlobalSearchReply {
  readonly ElearnObjects?: readonly FoundItem[];
  readonly AssessmentObjects?: readonly FoundItem[];
  readonly LibraryObjects?: readonly LibraryDocumentRecord[];
  readonly TrainingObjects?: readonly FoundTraining[];
  readonly FAQObjects?: readonly FoundQuestion[];
  readonly LearningPathObjects?: readonly FoundStep[];
}

/**
 * A search word in Base64. That takes a byte for each character, so words with others are written
 * in UTF-8.
 */
export function searchedWord(word: string): string {
  const isWide = /[^\0-\xff]/.test(word);
  return btoa(isWide ? String.fromCharCode(...new TextEncoder().encode(word)) : word);
}
