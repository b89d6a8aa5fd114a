import { inject, Service } from '@angular/core';
import { EncryptedStorage } from '#core/encrypted-storage';
import { NavigationService } from '#core/navigation.service';

type Id = string | number;

interface CourseWay {
  /** False for a course that is only looked at, such as one of a search. */
  readonly isAssigned?: boolean;
  /** The learning path whose step it is. */
  readonly fromPath?: Id;
}

/** Opens any learning item from its ids, and leaves what its page needs to know of the way there. */
@Service()
export class LearningLink {
  private readonly encryptedStorage = inject(EncryptedStorage);
  private readonly navigation = inject(NavigationService);

  openCourse(courseID: Id, topicID: Id, way: CourseWay = {}): Promise<boolean> {
    this.leaveWay(courseID, way);
    return this.navigation.navigate([
      'elearn',
      'courses',
      this.encrypt(topicID),
      'details',
      this.encrypt(courseID),
    ]);
  }

  openAssessment(assessID: Id, topicID: Id, { fromPath }: CourseWay = {}): Promise<boolean> {
    this.leavePath(fromPath);
    return this.navigation.navigate([
      'assess',
      'assesslist',
      this.encrypt(topicID),
      'assessdetails',
      this.encrypt(assessID),
    ]);
  }

  openLearningPath(
    pathID: Id,
    page: 'details' | 'masterdetails' | 'withcoursedetails' = 'details',
  ): Promise<boolean> {
    this.leavePath(pathID);
    return this.navigation.navigate(['learningpath', page, this.encrypt(pathID)]);
  }

  openAgenda(batchID: Id, userType: string): Promise<boolean> {
    const words = ['classroomtraining', 'agenda', this.encrypt(batchID), this.encrypt(userType)];
    return this.navigation.navigate(words);
  }

  openLibrary(): Promise<boolean> {
    return this.navigation.navigate(['library']);
  }

  /** These keys belong together: a stale one shows a course in the wrong list or path. */
  leaveWay(courseID: Id, { fromPath, isAssigned = true }: CourseWay = {}): void {
    localStorage.setItem('AssingedCourse', String(isAssigned));
    localStorage.setItem('coursedetailsID', String(courseID));
    if (isAssigned) localStorage.removeItem('unassingedCourse');
    else localStorage.setItem('unassingedCourse', String(courseID));
    this.leavePath(fromPath);
  }

  private leavePath(pathID: Id | undefined): void {
    if (pathID === undefined) localStorage.removeItem('launchedFromLP');
    else localStorage.setItem('launchedFromLP', String(pathID));
  }

  private encrypt(id: Id): string {
    return this.encryptedStorage.encrypt(String(id));
  }
}
