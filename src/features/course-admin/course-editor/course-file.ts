/*
 * Edits a course's type and its file or address directly in the form it is given, without a copy
 * of its own. When the type changes, the stored course decides what happens: if it came with a
 * kept file, that is restored or given up, otherwise a newly chosen file is tested against the new
 * type's rule.
 */
import { Component, computed, inject, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { fileName } from '#core/file-address';
import { FileStore } from '#core/file-store';
import { courseTypes } from '#protocol/course-admin/courses';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { courseFileRule, scorm, youTube } from './course-files';
import type { CourseForm } from './course-form';

/** The fields for a course's type and its file, package or film. */
@Component({
  selector: 'app-course-file',
  templateUrl: './course-file.html',
  imports: [ChoiceField, FileField, FormField, FormRow, TranslatePipe],
  host: { class: 'whole' },
})
export class CourseFile {
  private readonly fileStore = inject(FileStore);

  readonly form = input.required<FieldTree<CourseForm>>();
  /** The form's values for the stored course. */
  readonly initial = input.required<CourseForm>();
  /** Why the server has refused the file. */
  readonly refusal = input<string>();

  protected readonly types = courseTypes.map(({ id, name }) => ({ id, text: name }));
  protected readonly scorm = scorm;
  protected readonly youTube = youTube;
  protected readonly typeID = computed(() => this.form().courseTypeID().value());
  protected readonly typeName = computed(
    () => this.types.find(({ id }) => id === this.typeID())?.text ?? '',
  );
  protected readonly rule = computed(() => courseFileRule(this.typeID()));
  protected readonly keeps = computed(() => this.form().keepsFile().value());
  /**
   * An address comes before a file's name; without either, the name is empty.
   */
  protected readonly keptName = computed(() => {
    const { address, file } = this.initial();
    return address || (typeof file === 'string' ? fileName(file) : '');
  });

  /** Changes the type. With the stored one the course keeps its file, any other needs a new one. */
  protected courseTypeDpd(): void {
    // Looks at the initial keepsFile, not the form's present one, so that going back to the stored
    // type restores the file even after it was given up.
    const { courseTypeID, keepsFile } = this.initial();
    if (keepsFile) this.KeepOldPackage(this.typeID() === courseTypeID);
    else void this.dropUnfit();
  }

  protected KeepOldPackage(keep: boolean): void {
    const { address, courseTypeID, file } = this.initial();
    const form = this.form();
    form.keepsFile().value.set(keep);
    form.isDecided().value.set(true);
    // The stored file only fits the stored type, so keeping it brings that back too. Giving it up
    // leaves the type and address as they are and empties just the file.
    if (keep) form.courseTypeID().value.set(courseTypeID);
    form.file().value.set(keep ? file : '');
    if (keep) form.address().value.set(address);
  }

  private async dropUnfit(): Promise<void> {
    const rule = this.rule();
    const file = this.form().file();
    const chosen = file.value();
    // A stored path is a string and stays, as does any file while the type has no rule.
    if (!(chosen instanceof File) || !rule) return;
    // A result from the check means that the file doesn't fit. The user may have chosen another
    // one during the wait, which must not be cleared for the old one's fault.
    if ((await this.fileStore.check(chosen, rule)) && file.value() === chosen) file.value.set('');
  }
}
