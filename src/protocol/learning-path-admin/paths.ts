/*
 * Holds the endpoint paths for administering learning paths, intervention groups and equivalences,
 * and the types of the user search that goes with assigning them. The objects are constant text
 * and send nothing themselves. Within AdminLearningPath, blended and master use the same two key
 * names for details, so an editor can change kind by taking the other group. A search is described
 * by UserCriteria and its result by FoundUsers, whose two lists belong together through
 * Ref_User_ID.
 */
import type { ReportSearchObject } from '#protocol/reports/paths';

/** Administration of learning paths and interventions: paths and records. */
export const AdminLearningPath = {
  assignLp: 'Admin/AssignmentManagement/LearningPathToUser',
  blended: {
    getLearningPathDetails: 'Admin/LearningPathManagement/BlendedLearningPathDetails',
    setLearningPathDetails: 'Admin/LearningPathManagement/BlendedLearningPath',
    getLearningPathCondition: 'Admin/LearningPathManagement/LearningPathCondition',
    getAssessmentName: 'Admin/AssessManagement/AssessmentName',
    getCourseName: 'Admin/CourseManagement/CourseName',
    getBatchName: 'Admin/TrainingManagement/Batch',
    getLearningPathName: 'Admin/LearningPathManagement/LearningPathName',
    getSetRating: 'Admin/FeedbackManagement/Rating',
    getSetFeedback: 'Admin/FeedbackManagement/Feedback',
    getMasterTopicName: 'Admin/MasterManagement/Topic',
    getLearningInterventionGroup: 'Admin/LearningIntervention/Group',
    actionLearningPath: 'Admin/LearningPathManagement/ManageLearningPath',
    lpListFilters: 'Admin/LearningPathManagement/LearningPathListUsingFilter',
  },
  getLearningPathData: 'Admin/LearningPathManagement/LearningPathData',
  getLearningPathList: 'Admin/LearningPathManagement/LearningPathList',
  getQuestionBank: 'Admin/AssessManagement/QuestionBank',
  getQuestionList: 'Admin/AssessManagement/Question',
  getUserList: 'Admin/UserManagement/UserListUsingFilter',
  master: {
    getLearningPathDetails: 'Admin/LearningPathManagement/MasterLearningPathDetails',
    setLearningPathDetails: 'Admin/LearningPathManagement/MasterLearningPath',
  },
  postAddLearningPath: 'Admin/LearningPathManagement/LearningPath',
  report: {
    getOrgReport: 'Admin/AdminReport/LearningPathOrganisationReport',
    getSummaryReport: 'Admin/AdminReport/LearningPathSummaryReport',
    getUserTypeWiseAssignmentReport: 'Admin/AdminReport/LearningPathUserTypeWiseReport',
  },
  topicListDetails: 'Admin/MasterManagement/Topic',
  uploadFile: 'v1/User/SaveFile',
} as const;

/**
 * The paths don't share one prefix: learningInterventionUserAssign lies below
 * AssignmentManagement, as assignLp does, so a path can't be built from the group's name.
 */
export const learningIntervention = {
  addlearningInterventionGroup: 'Admin/LearningIntervention/AddModifyGroup',
  assignDeaasignInterventions: 'Admin/LearningIntervention/AssignDeassignIntervention',
  getUserAssignedAssessment: 'Admin/LearningIntervention/UserAssignedAssessment',
  getUserAssignedCourses: 'Admin/LearningIntervention/UserAssignedCourses',
  getUserAssignedLearningPath: 'Admin/LearningIntervention/UserAssignedLearningPath',
  learningInterventionActions: 'Admin/LearningIntervention/ManageGroup',
  learningInterventionGroupList: 'Admin/LearningIntervention/GroupInterventionList',
  learningInterventionUserAssign: 'Admin/AssignmentManagement/LearningInterventionToUser',
  resetCourse: 'Admin/LearningIntervention/ResetAssignment',
  usersList: 'Admin/LearningIntervention/UserList',
} as const;

/**
 * The keys are all in lower case, unlike most above. With "as const", any other spelling fails to
 * compile.
 */
export const equivalence = {
  addmodifyequivalence: 'Admin/Equivalence/AddModifyEquivalence',
  getequivalence: 'Admin/Equivalence/EquivalenceList',
} as const;

/** The filters for users to whom something is to be assigned. */
export type UserCriteria = Pick<
  ReportSearchObject,
  'DomainID' | 'MasterDataIDs' | 'SearchBy' | 'SearchValue'
> & {
  /**
   * This field and the next two are required, so a request that leaves one out doesn't compile.
   */
  readonly UserFieldCode: '';
  readonly UserFieldValue: '';
  readonly AudienceIDs: '';
};

/** The users whom a search has found, with their values in the user masters. */
export interface FoundUsers {
  /**
   * Either list may be missing, so read it with an empty list as the fallback.
   */
  readonly Users?: readonly FoundUser[];
  readonly Masters?: readonly FoundUserMaster[];
}

export interface FoundUser {
  readonly UserCode: string;
  /**
   * Either part of the name may be missing. Putting both into a template unchecked would show
   * "Anna undefined".
   */
  readonly FirstName?: string;
  readonly LastName?: string;
  /**
   * A text whose format the type doesn't fix, so parse it before sorting or comparing by date.
   */
  readonly DateOfJoining: string;
  /**
   * The key to the user's rows in Masters.
   */
  readonly Ref_User_ID: number;
  readonly UserEmail: string;
  readonly UserType: string;
  readonly Active: boolean;
}

/**
 * One value in one master, so a user with values in three masters takes three rows here but one in
 * Users.
 */
export interface FoundUserMaster {
  /**
   * May be a text, while FoundUser has a number. Convert one side before matching: "42" === 42 is
   * false, and the user would seem to have no values.
   */
  readonly Ref_User_ID: number | string;
  readonly MasterName: string;
  readonly UserMaster: string;
}
