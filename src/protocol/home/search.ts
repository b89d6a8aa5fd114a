import type { LibraryDocumentRecord } from '#protocol/courses/library';

type Id = number | string;

/** A course or assessment that was found. */
export interface FoundItem {
  readonly id: Id;
  readonly name: string;
  readonly topicId?: Id;
  /** The topic of an assessment. */
  readonly Topic_ID?: Id;
  readonly description?: string;
  /** "NO" for one that isn't the learner's. */
  readonly IsEnrolled?: string;
}

export interface FoundTraining {
  readonly BatchID?: Id;
  readonly TrainingName: string;
  readonly SessionTime?: string;
  readonly Venue?: string;
  /** The portal's service calls it `start`. */
  readonly SessionStartDate?: string;
  readonly start?: string;
}

export interface FoundQuestion {
  readonly Question: string;
  /** HTML. */
  readonly Answer?: string;
}

/** A learning path with one of its steps. */
export interface FoundStep {
  readonly REF_LP_ID: Id;
  readonly LearningPath_Name: string;
  readonly LearningPathType?: string;
  readonly Description?: string;
  readonly ThumbnailURL?: string;
  readonly Ref_Step_ID: Id;
  /** The JSON text of a list, whose descriptions may hold quotes as they are; "-" for none. */
  readonly StepDetails?: string;
}

/** What a step's text tells. */
export interface FoundStepDetails {
  readonly CourseID?: Id;
  readonly CourseName?: string;
  readonly Ref_Assestment_ID?: Id;
  readonly AssessmentName?: string;
  readonly Topic_ID?: Id;
  readonly Description?: string;
  readonly Course_Keyword?: string;
}

/** All that holds a word. */
export interface GlobalSearchReply {
  readonly ElearnObjects?: readonly FoundItem[];
  readonly AssessmentObjects?: readonly FoundItem[];
  readonly LibraryObjects?: readonly LibraryDocumentRecord[];
  readonly TrainingObjects?: readonly FoundTraining[];
  readonly FAQObjects?: readonly FoundQuestion[];
  readonly LearningPathObjects?: readonly FoundStep[];
}

/** A word as the search takes it: each character is a byte, unless one needs more. */
export function searchedWord(word: string): string {
  const isWide = /[^\0-\xff]/.test(word);
  return btoa(isWide ? String.fromCharCode(...new TextEncoder().encode(word)) : word);
}
