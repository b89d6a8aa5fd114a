/*
 * Lets a user enter a new course or change a stored one, depending on the id in the route. A
 * stored course is loaded, turned into form values and held back until the user has closed a
 * message about the people who have it. Saving takes two steps: withFiles fetches the course
 * again, merges the user's entries with it and stores the files, then send builds the record and
 * posts it. Refused files don't throw; their reasons wait in the refusals signal, which save reads
 * before it decides whether to stay or leave.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { form, FormField, validateTree } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { firstValueFrom, map, of } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { FileStore } from '#core/file-store';
import { load } from '#core/load';
import { ModalService } from '#core/modal.service';
import { leaveAfter } from '#core/leave-after';
import { openPage } from '#core/open-page';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import { noCompetencies } from '#data/competencies/competencies-by-type';
import { AdminCourseService } from '#data/course-admin/admin-course.service';
import type { StoredCourse } from '#protocol/course-admin/courses';
import type { EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
import { numberOf } from '#protocol/number-of';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DayField } from '#ui/day-field/day-field';
import { dayOrder } from '#ui/day-field/day-input';
import { afterUploads } from '#ui/edit-form/after-uploads';
import { EditForm } from '#ui/edit-form/edit-form';
import { EquivalenceApproachComponent } from '#ui/equivalence-approach/equivalence-approach.component';
import { equivalentsOverLatest } from '#ui/equivalence-approach/equivalence-rows';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FileField } from '#ui/file-field/file-field';
import { UploadsUnderWay } from '#ui/file-field/uploads-under-way';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { showControl } from '#ui/form-row/first-fault';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PickTree } from '#ui/pick-tree/pick-tree';
import { findTicked } from '#ui/pick-tree/topic-rows';
import { QuickAdd, type QuickAddPlan } from '#ui/quick-add/quick-add';
import { TagField } from '#ui/tag-field/tag-field';
import { CourseCompetencies } from './course-competencies';
import { CourseFeedback } from './course-feedback';
import { CourseFile } from './course-file';
import { courseFaults } from './course-faults';
import { courseFileRule, packageIn, scorm, thumbnailRule, youTube } from './course-files';
import {
  type CourseForm,
  courseOverLatest,
  courseRecord,
  readCourse,
  type SavedFiles,
} from './course-form';
import { loadCourseLists } from './course-lists';
import { courseReplies } from './course-replies';
import { courseQuickAdds, type QuickAddName } from './quick-adds';
import { sectionLines } from './section-lines';

const forumChoices = [
  { id: 1, text: 'On Assignment' },
  { id: 2, text: 'On Course Completion' },
];

/** The message after a failure, which also shows on the next page. */
const failure = { type: 'error', text: 'SOMETHING_WENT_WRONG', keep: true } as const;

/**
 * The ids are names of form members, and "as const" keeps them as literal types, so that they can
 * serve as keys of the form.
 */
const prices = [
  { id: 'coursePrice', label: 'COURSE_PRICE' },
  { id: 'discountInAmount', label: 'COURSE_DISCOUNT' },
  { id: 'discountInPercentage', label: 'COURSE_DISCOUNT_SHARE' },
  { id: 'courseExpireDays', label: 'COURSE_EXPIRE_DAYS' },
] as const;

/**
 * What withFiles hands to send. The merged form and the stored record come from the same fetch, so
 * the record isn't built on an older version.
 */
interface SentCourse {
  readonly course: CourseForm;
  readonly files: SavedFiles;
  /** Nothing for a new one. */
  readonly stored: StoredCourse | undefined;
}

/** The editor for a course. Missing authors, topics and the like can be added in dialogs. */
@Component({
  selector: 'app-elearn-admin',
  templateUrl: './elearn-admin.component.html',
  imports: [
    ChoiceField,
    CourseCompetencies,
    CourseFeedback,
    CourseFile,
    DayField,
    EditForm,
    EquivalenceApproachComponent,
    FileField,
    FormField,
    FormRow,
    FormSection,
    LoadFailed,
    NgTemplateOutlet,
    NumbersDirective,
    NzIconModule,
    PickTree,
    QuickAdd,
    TagField,
    TranslatePipe,
    UploadsUnderWay,
  ],
  host: { '(window:beforeunload)': 'warn($event)' },
})
export class ElearnAdminComponent extends BaseComponent {
  private readonly alertService = inject(AlertService);
  private readonly courseService = inject(AdminCourseService);
  private readonly fileStore = inject(FileStore);
  private readonly modalService = inject(ModalService);
  private readonly say = injectSay();
  private readonly dayOrder = dayOrder();

  protected readonly page = openPage('addmodifycourse', { component: 'elearnadmin.component' });
  private readonly domainID = this.page.visitor.domainID;
  /**
   * A falsy value means a new course throughout this class. The snapshot is read once, so a later
   * change of the route's parameter isn't noticed here.
   */
  protected readonly courseRef = this._base._encryptedStorage.idIn(
    inject(ActivatedRoute).snapshot.params['refCourseID'] as string | undefined,
  );

  /** Whether the user has read how many people have the course. The form shows only after that. */
  private readonly isTold = signal(!this.courseRef);
  /** The stored course; undefined for a new one. */
  protected readonly stored = this.page.load(
    'getCourseDetails',
    () => (this.courseRef ? this.loadCourse() : of(undefined)),
    undefined,
  );
  protected readonly lists = loadCourseLists(this.page);
  protected readonly competencies = load(
    ['lna', 'trainingadd', 'Get'],
    () => this.courseService.getCompetencyProficiencyType(this.domainID),
    noCompetencies,
  );
  protected readonly forums = forumChoices;
  protected readonly prices = prices;

  /**
   * Loading alone isn't enough: for a course that people have, isTold turns true after the message
   * is closed.
   */
  protected readonly isReady = computed(() => this.stored.isReady() && this.isTold());
  /**
   * The stored value is undefined for a new course, which then gets the values of a blank one.
   */
  protected readonly initial = computed(() => readCourse(this.stored.value() ?? {}));
  /**
   * The linked signal can be edited, but starts again from the stored values whenever these
   * change. A fault with a row number is attached to that row of the managers' forms, and one
   * whose place doesn't exist to the whole form, so that it still blocks the save. Submitting runs
   * save.
   */
  protected readonly form = form(
    linkedSignal(() => this.initial()),
    (path) =>
      validateTree(path, ({ fieldTree, value }) =>
        courseFaults(value()).map(({ field, message, row }) => {
          const place = row === undefined ? fieldTree[field] : fieldTree.managerFeedback[row];
          return { kind: 'course', message, fieldTree: place ?? fieldTree };
        }),
      ),
    { submission: { action: () => this.save() } },
  );
  /**
   * Uses the same function as the validation above, so both agree on the faults; here they keep
   * the order in which courseFaults finds them.
   */
  protected readonly faultOrder = computed(() =>
    courseFaults(this.form().value()).map(({ message }) => message),
  );
  protected readonly equivalents = viewChild(EquivalenceApproachComponent);
  protected readonly taught = viewChild(CourseCompetencies);
  /** The changed equivalents of the course; undefined if they are as stored. */
  protected readonly equivalence = signal<readonly EquivalenceRow[] | undefined>(undefined);
  protected readonly thumbnailRule = thumbnailRule;
  /** Why a file was refused, until another one is chosen. */
  protected readonly refusals = linkedSignal((): { file?: string; thumbnail?: string } => {
    // The values are read just to depend on them: a change of either file clears both reasons.
    this.form.file().value();
    this.form.thumbnail().value();
    return {};
  });
  protected readonly offers = this.readOffers();
  protected readonly lines = computed(() =>
    sectionLines(this.form().value(), this.lists, this.say, this.dayOrder),
  );

  protected readonly adding = signal<QuickAddName | undefined>(undefined);
  /**
   * The last argument looks up the first ticked topic at the time of the call, with 0 for none.
   */
  protected readonly quickAdds = courseQuickAdds(
    this.page,
    this.lists,
    {
      // A function rather than a list, so that types that arrive or are reloaded later are seen.
      types: () =>
        this.competencies
          .value()
          .competencyType.map(({ competencyTypeCode, competencyTypeName }) => ({
            id: competencyTypeCode,
            text: competencyTypeName,
          })),
      reload: () => this.competencies.reload(),
    },
    () => Number([...this.form.topics().value()][0] ?? 0),
  );

  protected planOf(name: QuickAddName): QuickAddPlan {
    return this.quickAdds[name];
  }

  private loadCourse() {
    return this.courseService.getModifyCourse(this.domainID, this.courseRef).pipe(
      map((rows: readonly StoredCourse[] | null) => {
        // The reply may be null or empty. Of several rows, the first counts.
        const [course] = rows ?? [];
        // Thrown inside map, this fails the request instead of opening a blank form for a missing
        // course.
        if (!course) throw new NotThere('There is no such course');
        const count = numberOf(course.assignedUserCount);
        // Without any users the form may show at once. Otherwise this hides it, also when a reload
        // finds users after an earlier load had found none.
        this.isTold.set(count === 0);
        if (count > 0) {
          const text = `This course is assigned to ${count} user(s)`;
          // Not awaited, because the course itself may arrive while the message is still open;
          // isReady waits for both.
          void this.modalService.success(text).then(() => this.isTold.set(true));
        }
        // Without its id, the save would add another course.
        return { ...course, ref_CourseID: this.courseRef };
      }),
    );
  }

  /** The fields that the tenant's settings allow. */
  private readOffers() {
    const session = this._base._appSessionObject;
    // The value has to match exactly, including its capitals.
    const isTicked = (key: string, value: string) => session.tickedValues(key).includes(value);
    return {
      isOffline: isTicked('chkCourseCompatibility', 'MOBILE OFFLINE'),
      isMobile: isTicked('chkCourseCompatibility', 'MOBILE ONLY'),
      workPlace: isTicked('rbtPublishOnWorkPlace', 'YES'),
      isCatalogue: isTicked('chkModules', 'CATALOGUE'),
      forum: isTicked('chkModules', 'FORUM'),
      competencies: isTicked('chkModules', 'COMPETENCY-PROFICIENCY FRAMEWORK'),
      equivalents: isTicked('rbtEquivalenceApproach', 'YES'),
      price: isTicked('rbtBusinessModel', 'B2C'),
    };
  }

  /** Called when the first day changes: clears the last one. */
  protected startDateEvent(): void {
    // The former last day could lie before the new first one, which courseFaults refuses; an empty
    // one passes.
    this.form.courseEndDate().value.set('');
  }

  protected leave(): Promise<boolean> {
    return this._base._navigation.leaveFor(['searchcourse']);
  }

  protected warn(event: Event): void {
    // Preventing the default makes the browser ask before it closes the page, which is needed just
    // while files are on their way.
    if (this.fileStore.uploads().length) event.preventDefault();
  }

  private async save(): Promise<void> {
    // Compared with false because the competencies may not be on the page; undefined then lets the
    // save go on.
    if (this.taught()?.check() === false) return;
    // Reasons from an earlier try have to go, since a reason found after the run is taken as this
    // try's refusal.
    this.refusals.set({});
    const entered = this.form().value();
    // The entered values just name the two files for afterUploads. withFiles reads the form again
    // when it is called.
    const sent = await this.page.run('getPathSingleFileUpload()', () =>
      afterUploads([entered.file, entered.thumbnail], () => this.withFiles()),
    );
    // False for a stored course, the component itself for a new one.
    const adding = !this.courseRef && this;
    const isSaved =
      sent && (await this.page.run('addCourse', () => this.send(sent), { failure, adding }));
    // A refused file ends the first step without an error, so it shows here and not in isSaved.
    // The course's file comes before the thumbnail, and the user stays at the control concerned.
    const { file, thumbnail } = this.refusals();
    if (file || thumbnail) {
      showControl(file ? this.form.file : this.form.thumbnail);
      return;
    }
    // Reached after a success and after other failures, among them a package without a number,
    // which is reported by an alert instead of a reason at the field.
    window.scrollTo({ top: 0 });
    if (!isSaved) return;
    await leaveAfter(this.page, 5000, () => this.leave());
  }

  /** The course with its files at the server; undefined if one was refused. */
  private async withFiles(): Promise<SentCourse | undefined> {
    const topics = this.courseService.getTopicList({ domainID: this.domainID });
    const ticked = this.form.topics().value();
    // Comes first, so that nothing is uploaded if this step fails.
    await findTicked(ticked, this.initial().topics, topics, this.lists.topics);
    // The merge has to precede the upload, because storeFiles takes the files from the merged
    // form. If the user left the file alone, a colleague's newer one is kept.
    const { course, stored } = await this.latest();
    const files = await this.storeFiles(course);
    // Undefined files pass through as undefined, which keeps save from calling send.
    return files && { course, files, stored };
  }

  /** The course as it is to be saved, over what colleagues have made of it since. */
  private async latest(): Promise<Pick<SentCourse, 'course' | 'stored'>> {
    const entered = this.form().value();
    // A new course has no other version to merge with.
    if (!this.courseRef) return { course: entered, stored: undefined };
    const request = this.courseService.getModifyCourse(this.domainID, this.courseRef);
    const [found] = (await ask<readonly StoredCourse[] | null>(request)) ?? [];
    // The course may have been deleted since it was opened; going on without it would lose the
    // stored fields.
    if (!found) throw new NotThere('There is no such course');
    // As in loadCourse, the id has to be put back, or the save would add a course.
    const stored = { ...found, ref_CourseID: this.courseRef };
    // The version first opened tells which side changed a value: what the user left alone comes
    // from the latest one.
    return { course: courseOverLatest(entered, this.initial(), readCourse(stored)), stored };
  }

  private async send({ course, files, stored }: SentCourse): Promise<boolean> {
    const record = courseRecord(course, stored, files, this.domainID);
    // The equivalents aren't part of the form, so they get their own merge of changed, opened and
    // latest rows. If that gives nothing, the record's own rows are sent.
    const equivalence =
      equivalentsOverLatest(
        this.equivalence(),
        this.stored.value()?.equivalence,
        stored?.equivalence,
      ) ?? record.equivalence;
    const reply = await firstValueFrom(this.courseService.addCourse({ ...record, equivalence }));
    // The table depends on whether the course is active, since an inactive one gets its own
    // message of success.
    return this.page.tell(reply, courseReplies(course.courseActive));
  }

  /** Uploads the files. Resolves with undefined if one was refused, which the user has read. */
  private async storeFiles(course: CourseForm): Promise<SavedFiles | undefined> {
    // Goes first, so a refused course file stops the save before the thumbnail is stored.
    const file = await this.storeCourseFile(course);
    if (file === 'refused') return undefined;
    const { path, refusal } = await this.fileStore.store(course.thumbnail, thumbnailRule);
    if (refusal !== undefined) {
      // The value has to be set before the reason: its change resets the refusals and would wipe
      // out a reason set earlier.
      this.form.thumbnail().value.set(this.initial().thumbnail);
      this.refusals.set({ thumbnail: refusal });
      return undefined;
    }
    // An absent file leaves the member out, which tells courseRecord that the course keeps its
    // present one.
    return { thumbImage: path, ...(file && { file }) };
  }

  private async storeCourseFile(course: CourseForm): Promise<SavedFiles['file'] | 'refused'> {
    const { address, courseTypeID, file, keepsFile } = course;
    // Undefined means that there is nothing new to store, in contrast to "refused", which ends the
    // save.
    if (keepsFile) return undefined;
    // A film has no upload; its trimmed address takes the place of a path.
    if (courseTypeID === youTube) return { path: address.trim() };
    const rule = courseFileRule(courseTypeID);
    if (!rule) return undefined;
    // A text here is a former path or "", so no new file was chosen although the present one isn't
    // to be kept.
    const fault =
      file instanceof File ? await this.fileStore.check(file, rule) : 'Invalid Selected File.';
    // A file that fails the check is never sent. Both branches give an object with a refusal, so
    // one test below covers them.
    const stored = fault ? { refusal: fault } : await this.fileStore.store(file, rule);
    if (stored.refusal !== undefined) {
      // Emptied before the reason is set, in the same order as for the thumbnail.
      this.form.file().value.set('');
      this.refusals.set({ file: stored.refusal });
      return 'refused';
    }
    const { path } = stored;
    if (courseTypeID !== scorm) return { path };
    // For a package, the returned path carries a number behind a bar: "Courses/a|12" gives the
    // path "Courses/a" and the number 12.
    const unpacked = packageIn(path);
    // A number of 0, as for "Courses/a" or "Courses/a|0", means that the package can't be run, so
    // the save ends with the alert below.
    if (unpacked.scormItemID) return unpacked;
    this.alertService.error('INVALIDSCORMPACKAGE', true);
    return 'refused';
  }
}
