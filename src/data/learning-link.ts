import { inject, Service } from '@angular/core';
import type { Params } from '@angular/router';
import { EncryptedStorage } from '#core/encrypted-storage';
import { NavigationService } from '#core/navigation.service';
import { pageAddress } from '#core/page-address';
import { TenantEdition } from './edition';
import type { PathStep } from './learning-paths/path-steps';
import { type CourseWay, type PathPage, WayHere } from './way-here';

type Id = string | number;

/** The page that shows a path of this kind. */
export function pathPage(type = ''): PathPage {
  if (pageAddress().includes('gamification')) return 'withcoursedetails';
  return type.trim().toUpperCase() === 'MASTER' ? 'masterdetails' : 'details';
}

/** Where something to learn is: the address, for links, and what opens it here. */
export interface LearningPlace {
  readonly address: string;
  /**
   * Also notes what the page needs to know and its address doesn't tell. `isInternal` is false when
   * a page of another module leads there, whose trail isn't the way back.
   */
  readonly open: (isInternal?: boolean) => Promise<boolean>;
}

/** Leads to any learning item by its ids. */
@Service()
export class LearningLink {
  private readonly edition = inject(TenantEdition);
  private readonly navigation = inject(NavigationService);
  private readonly storage = inject(EncryptedStorage);
  private readonly wayHere = inject(WayHere);

  course(courseID: Id, topicID: Id, way: CourseWay = {}): LearningPlace {
    const words = ['elearn', 'courses', this.id(topicID), 'details', this.id(courseID)];
    return this.place(words, () => this.wayHere.toCourse(courseID, way));
  }

  assessment(assessID: Id, topicID: Id, fromPath?: Id): LearningPlace {
    const words = ['assess', 'assesslist', this.id(topicID), 'assessdetails', this.id(assessID)];
    return this.place(words, () => this.wayHere.toAssessment(assessID, fromPath));
  }

  /** With `isNoted` the pages that follow know that they were opened from this path. */
  learningPath(pathID: Id, page: PathPage = 'details', isNoted = true): LearningPlace {
    const words = ['learningpath', page, this.id(pathID)];
    return this.place(words, () => this.wayHere.toPath(isNoted ? pathID : undefined));
  }

  /** The path's page that the list of paths opens, too. The portal has one for all kinds. */
  path({ id, type }: { readonly id: Id; readonly type?: string }): LearningPlace {
    return this.learningPath(id, this.edition.isB2c() ? 'masterdetails' : pathPage(type));
  }

  /** The feedback form on a path or one of its modules; it leads back to the path's page. */
  openFeedback(
    ownerID: Id,
    formID: Id,
    from: { readonly pathID: Id; readonly page: PathPage },
  ): LearningPlace {
    const words = ['feedback', 'feedbackform', this.id(ownerID), this.id(formID), this.id(0)];
    const query = { on: 'path', path: this.id(from.pathID), page: from.page };
    return this.place(words, () => this.wayHere.fromPath(from.pathID, from.page), query);
  }

  agenda(batchID: Id, userType: string, fromPath?: Id): LearningPlace {
    const words = ['classroomtraining', 'agenda', this.id(batchID), this.id(userType)];
    return this.place(words, () => this.wayHere.toPath(fromPath));
  }

  /** A module's page, by its word. */
  page(word: string): LearningPlace {
    return this.place([word]);
  }

  /** A step of a learning path; none for what has no page. */
  step({ batchID, id, kind, topicID }: PathStep, pathID: Id): LearningPlace | undefined {
    if (kind === 'ELEARNING') return this.course(id, topicID, { fromPath: pathID });
    if (kind === 'ASSESSMENT') return this.assessment(id, topicID, pathID);
    return kind === 'TMS' ? this.agenda(batchID, 'User', pathID) : undefined;
  }

  private place(words: readonly string[], note?: () => void, query?: Params): LearningPlace {
    const address = this.navigation.addressOf(words, query);
    const open = (isInternal?: boolean) => {
      if (note) this.navigation.onceLeft(note);
      return this.navigation.follow(address, isInternal);
    };
    return { address, open };
  }

  private id(id: Id): string {
    return this.storage.addressId(id);
  }
}
