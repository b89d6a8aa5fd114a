/*
 * Shows one package as a form, either filled from a given row or with the values of a new package.
 * The row becomes text values through readPackage, edits go into a writable copy of them, and
 * packageFaults judges that copy after each change. Its result is used twice: to attach each fault
 * to its field, and to tell the edit form in which order to list them. A listener on the host
 * element cleans the name before the form sees it.
 */
import {
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { form, FormField, validateTree } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import type { CoachingPackage } from './coaching-packages';
import { newPackage, packageFaults, plainName, readPackage } from './package-form';

/** The kinds of services in a package, with their numbers. */
const kinds = [
  { flag: 'activeChatFlag', title: 'CHAT', numbers: [['chatValidity', 'CHAT_VALIDITY']] },
  {
    flag: 'activeAudioFlag',
    title: 'AUDIO',
    numbers: [
      ['audioValidity', 'AUDIO_VALIDITY'],
      ['audioCalls', 'AUDIO_CALLS'],
    ],
  },
  {
    flag: 'activeVideoFlag',
    title: 'VIDEO',
    numbers: [
      ['videoValidity', 'VIDEO_VALIDITY'],
      ['videoCalls', 'VIDEO_CALLS'],
    ],
  },
] as const;

/** The form of a package. It is checked, but can't be saved yet, and the page says so. */
@Component({
  selector: 'app-package-editor',
  template: `
    <app-edit-form
      long
      button="CHECK_PACKAGE"
      [title]="row() ? 'CHANGE_PACKAGE' : 'NEW_PACKAGE'"
      [form]="form"
      [faultOrder]="errorList()"
    >
      <p>{{ 'PACKAGES_NOT_KEPT' | translate }}</p>
      <section class="form-section">
        <header>
          <h2>{{ 'PACKAGE' | translate }}</h2>
        </header>
        <div class="fields">
          <app-form-row needed label="NAME" for="packagename">
            <input
              class="ant-input"
              id="packagename"
              autocomplete="off"
              [formField]="form.packagename"
            />
          </app-form-row>
          <app-form-row class="whole" label="DEFINITION_ABOUT" for="packagedescription">
            <textarea
              class="ant-input"
              id="packagedescription"
              rows="2"
              [formField]="form.packagedescription"
            ></textarea>
          </app-form-row>
          <app-form-row needed label="PACKAGE_COST" for="actualCost" [field]="form.actualCost">
            <input
              class="ant-input"
              Numbers
              id="actualCost"
              [allowDecimals]="false"
              [formField]="form.actualCost"
            />
          </app-form-row>
          <app-form-row label="DISCOUNTED_COST" for="discountedCost" [field]="form.discountedCost">
            <input
              class="ant-input"
              Numbers
              id="discountedCost"
              [allowDecimals]="false"
              [formField]="form.discountedCost"
            />
          </app-form-row>
        </div>
      </section>
      @for (kind of kinds; track kind.flag) {
        <section class="form-section" [attr.aria-label]="kind.title | translate">
          <header>
            <h2>{{ kind.title | translate }}</h2>
          </header>
          <div class="fields">
            <label class="whole">
              <input type="checkbox" [formField]="form[kind.flag]" />
              {{ 'IN_PACKAGE' | translate }}
            </label>
            @let flag = form[kind.flag]();
            @if (flag.touched() && flag.errors()[0]?.message; as fault) {
              <p class="whole ant-form-item-explain-error">{{ fault | translate }}</p>
            }
            @if (form[kind.flag]().value()) {
              @for (number of kind.numbers; track number[0]) {
                <app-form-row
                  [field]="form[number[0]]"
                  [label]="number[1]"
                  [for]="number[0]"
                  [needed]="kind.numbers.length === 1"
                >
                  <input
                    class="ant-input"
                    Numbers
                    [allowDecimals]="false"
                    [formField]="form[number[0]]"
                    [id]="number[0]"
                  />
                </app-form-row>
              }
            }
          </div>
        </section>
      }
    </app-edit-form>
  `,
  imports: [EditForm, FormField, FormRow, NumbersDirective, TranslatePipe],
})
export class PackageEditor {
  private readonly host = inject(FormHost);
  /**
   * Asked after the wait in addPackage, when the editor may be gone already.
   */
  private readonly life = inject(DestroyRef);

  /**
   * Undefined for a new package, which also picks the form's title.
   */
  readonly row = input<CoachingPackage>();

  /**
   * Templates see only class members, hence this copy. A kind's number fields show only while its
   * box is ticked, but their values stay in the form, so unticking and ticking again brings them
   * back. Only a kind with a single number marks it as needed, since for audio and video one of
   * the two numbers is enough.
   */
  protected readonly kinds = kinds;
  private readonly start = computed(() => {
    const row = this.row();
    return row ? readPackage(row) : newPackage;
  });
  /**
   * A linked signal can be written by the fields and still starts over when the row changes, which
   * discards the edits made so far. A computed one would be read-only.
   */
  protected readonly form = form(
    linkedSignal(() => this.start()),
    (path) => {
      // The whole form is checked at once because some rules span several fields. With audio
      // ticked and both its numbers '0', the single fault goes to audioValidity, and audioCalls
      // gets none.
      validateTree(path, ({ fieldTree, value }) =>
        packageFaults(value()).map(({ at, message }) => ({
          kind: 'package',
          message,
          fieldTree: fieldTree[at],
        })),
      );
    },
    { submission: { action: () => this.addPackage() } },
  );
  /**
   * Keeps the order of the checks in packageFaults. An untouched new package gives the name first,
   * then the chat validity, then the cost.
   */
  protected readonly errorList = computed(() =>
    packageFaults(this.form().value()).map(({ message }) => message),
  );

  constructor() {
    // Removes other characters when they are pasted, or typed on phones, where keys can't be
    // checked.
    const filter = ({ target }: Event) => {
      // Only the name is filtered. The description may hold any characters.
      if (target instanceof HTMLInputElement && target.id === 'packagename') {
        const text = plainName(target.value);
        // Setting the value from code fires no further input event, so the filter doesn't call
        // itself.
        if (text !== target.value) target.value = text;
      }
    };
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    // The capture phase is needed: it reaches this element before the input inside it, so the
    // form's own listener reads the text that is already filtered. A bubbling listener would run
    // after it, and the form would keep "Café" while the field shows "Caf".
    nativeElement.addEventListener('input', filter, true);
  }

  /**
   * Runs as the form's submission, so it isn't reached while packageFaults finds anything.
   */
  private addPackage(): Promise<void> {
    return this.host.page().run('addPackage', async () => {
      await new Promise((done) => setTimeout(done, 2500));
      // The editor can be closed during the 2.5 seconds above. Leaving then would close whatever
      // was opened since.
      if (!this.life.destroyed) this.host.leave(); // else another form shows
    });
  }
}
