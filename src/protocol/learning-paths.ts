/** Learning paths, as learners use them: paths and records. */
export const learningpath = {
  assigned: 'v1/LearningPath/Assigned',
  b2clearningpath: 'v1/LearningPath/B2CAssigned',
  DocumentViewCount: 'v1/LearningPath/DocumentViewCount',
  getCertificate: 'v1/LearningPath/Certificate',
  getDetails: 'v1/LearningPath/Details/',
  getLPWithCourseDetails: 'v1/LearningPath/WithCourseDetails',
  getMasterLPDetails: 'v1/LearningPath/MasterDetails',
  lpStatus: 'v1/LearningPath/Status',
} as const;
