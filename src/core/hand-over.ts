import type { MenuRole } from '#protocol/tenant-settings/paths';

const fullRights: readonly MenuRole[] = [
  { menuStructureID: 0, allowEdit: true, allowView: true, allowDelete: true },
];

/** Values that one page leaves for the next; a reload forgets them. */
export abstract class HandOver {
  selectedTrainingBatchIds = '';
  /** The name of the chosen batch, if it is only one. */
  selectedBatchID = '';
  selectedAssessIds = '';
  selectedCourseIds = '';
  selectedLpIds = '';
  selectedLibIds = '';
  LPName = '';
  feedbackListData: unknown[] = [];
  ratingData: unknown[] = [];
  upcomingTraining: unknown[] = [];
  iequivalence: { equivalence: unknown[] } = { equivalence: [] };
  isFeedbackShown = false;
  /**
   * Names of trainings and assessments by id, from their lists: the server's answers hold only ids.
   */
  readonly batchNames = new Map<string, string>();
  readonly assessNames = new Map<string, string>();
  private backClicked = false;

  getAssignBatchIds = () => this.selectedTrainingBatchIds;
  setAssignBatchIds = (ids: string, batchID = '') => {
    this.selectedTrainingBatchIds = ids;
    this.selectedBatchID = batchID;
  };
  getAssignAsess = () => this.selectedAssessIds;
  setAssignAssess = (ids: string) => (this.selectedAssessIds = ids);
  getAssignCourseIds = () => this.selectedCourseIds;
  setAssignCourse = (ids: string) => (this.selectedCourseIds = ids);
  getLpIds = () => this.selectedLpIds;
  setLpIds = (ids: string) => (this.selectedLpIds = ids);
  getLibIds = () => this.selectedLibIds;
  getLPName = () => this.LPName;
  setLPName = (name: string) => (this.LPName = name);
  /** The name for the editor that opens now; the next one may be opened from elsewhere. */
  takeLPName(): string {
    const name = this.LPName;
    this.LPName = '';
    return name;
  }
  getFeedbackData = () => this.feedbackListData;
  setFeedbackData = (list: unknown[]) => (this.feedbackListData = list);
  getRatingData = () => this.ratingData;
  setRatingData = (list: unknown[]) => (this.ratingData = list);
  getUpcomingTraining = () => this.upcomingTraining;
  setUpcomingTraining = (list: unknown[]) => (this.upcomingTraining = list);

  getDefaultPageRole = () => fullRights;

  getBackClicked = () => this.backClicked;
  setBackClicked = (clicked: boolean) => (this.backClicked = clicked);
}
