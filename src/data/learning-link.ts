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
  private readonly storage = inject(EncryptedStorage);
  private readonly navigation = inject(NavigationService);

  openCourse(courseID: Id, topicID: Id, way: CourseWay = {}): Promise<boolean> {
    this.leaveWay(courseID, way);
    return this.navigation.navigate([
      'elearn',
      'courses',
      this.storage.addressId(topicID),
      'details',
      this.storage.addressId(courseID),
    ]);
  }

  openAssessment(assessID: Id, topicID: Id, { fromPath }: CourseWay = {}): Promise<boolean> {
    this.leavePath(fromPath);
    return this.navigation.navigate([
      'assess',
      'assesslist',
      this.storage.addressId(topicID),
      'assessdetails',
      this.storage.addressId(assessID),
    ]);
  }

  openLearningPath(
    pathID: Id,
    page: 'details' | 'masterdetails' | 'withcoursedetails' = 'details',
  ): Promise<boolean> {
    this.leavePath(pathID);
    return this.navigation.navigate(['learningpath', page, this.storage.addressId(pathID)]);
  }

  openAgenda(batchID: Id, userType: string): Promise<boolean> {
    const words = [
      'classroomtraining',
      'agenda',
      this.storage.addressId(batchID),
      this.storage.addressId(userType),
    ];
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
}
