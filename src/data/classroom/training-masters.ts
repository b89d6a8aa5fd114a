import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';

type Fields = Readonly<Record<string, boolean | number | string>>;

interface TrainingMaster {
  readonly path: string;
  /** The fields that the request for the list has, with their empty values. */
  readonly blank?: Fields;
}

const all = (value: boolean | number | string, names: string): Fields =>
  Object.fromEntries(names.split(' ').map((name) => [name, value]));

const trainer: Fields = {
  ...all(0, 'trainer_ID gender_ID userType_ID trainerType_ID timezone_ID dateFormate_ID'),
  ...all('', 'userCode salutation trainerName firstName lastName mobileNo emailId address'),
  ...all('', 'password encryptionKey company authority_ID'),
  availableStatus: true,
  masters: '',
};

/** The fields with which the agenda's pages ask for assessments. */
const assessment: Fields = {
  ...all(0, 'assessmentID topicID linkCourseID templatePackageID certificate_ID'),
  ...all(0, 'scoreDisplayTypeID scoreCalculationTypeID noOf_Questions mastery_Score duration'),
  ...all(0, 'sequence noOfAttempt'),
  ...all('', 'name displayShowReport passFeedback failFeedback categaryData response'),
  ...all(true, 'isNomination isCertificate isCategorize isQuesRandomize randomize_Options'),
  ...all(true, 'isVisibleInCatalogue isActive isVisible isPreview isShowReport'),
};

/** The fields with which the administration asks for them. */
const batchAssessment: Fields = {
  ...all(0, 'assessmentID topicID scoreDisplayTypeID linkCourseID'),
  ...all('', 'name description image'),
  ...all(0, 'noOfQuestions masteryScore'),
  ...all('', 'startDateTime endDateTime'),
  ...all(0, 'duration sequence noOfAttempt'),
  ...all(true, 'isCertificate isCategorize isQuesRandomize isOptionsRandomize'),
  ...all(true, 'isVisibleInCatalogue isActive isVisible isPreview isShowReport'),
  ...all('', 'displayShowReport passFeedback failFeedback response'),
};

/** Lists from which trainings are put together. One address reads and saves each. */
export const trainingMasters = {
  assessments: { path: paths.assessmentListDetails, blank: assessment },
  batchAssessments: { path: paths.assessmentListDetails, blank: batchAssessment },
  categories: { path: paths.categoryListDetails },
  certificates: {
    path: paths.certificateListDetails,
    blank: { certificateID: 0, name: '', response: '' },
  },
  feedbackForms: {
    path: paths.feedbackListDetails,
    blank: {
      feedbackID: 0,
      name: '',
      feedbackTypeID: 0,
      description: '',
      typeName: '',
      response: '',
    },
  },
  languages: { path: paths.languageListDetails },
  levels: { path: paths.levelListDetails },
  topics: { path: paths.topicListDetails },
  trainers: { path: paths.trainerListDetails, blank: trainer },
  trainings: { path: paths.trainingListDetails },
  venues: { path: paths.venueListDetails },
} satisfies Record<string, TrainingMaster>;

/** "GET" reads the list and empties the caller's record for that; any other mode sends it as it is. */
export function masterRecord<Sent extends object>(
  { blank }: TrainingMaster,
  mode: string,
  record: Sent,
): Sent {
  return mode === 'GET' ? Object.assign(record, blank) : record;
}
