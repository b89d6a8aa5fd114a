import { inject, Service } from '@angular/core';
import { pageAddress } from '#core/page-address';
import { LearningLink } from '#data/learning-link';
import { homeForm } from '../index/home-form';
import type { RecentItem } from './recent-items';

/** Opens what a list of the home page shows. */
@Service()
export class RecentOpener {
  private readonly learningLink = inject(LearningLink);

  open(item: RecentItem): void {
    if (item.kind === 'course') void this.learningLink.openCourse(item.id, item.topicID);
    else if (item.kind === 'assessment') {
      void this.learningLink.openAssessment(item.id, item.topicID);
    } else void this.learningLink.openLearningPath(item.id, pathPage(item.about));
  }
}

/** The portal knows one page for all paths. */
function pathPage(type: string): 'details' | 'masterdetails' | 'withcoursedetails' {
  if (homeForm() === 'portal') return 'details';
  if (pageAddress().includes('gamification')) return 'withcoursedetails';
  return type.trim().toUpperCase() === 'MASTER' ? 'masterdetails' : 'details';
}
