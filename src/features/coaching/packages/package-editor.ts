import {
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import { type MessageLine, MessageLines } from '#ui/message-lines/message-lines';
import type { CoachingPackage } from './coaching-packages';
import { newPackage, packageFaults, plainName, readPackage } from './package-form';

/** The grants of a package: each kind with its numbers. */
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

/** A package's form. It is checked, but no service keeps it, and the page says so. */
@Component({
  selector: 'app-package-editor',
  template: `
    <app-edit-form
      button="CHECK_PACKAGE"
      [title]="row() ? 'CHANGE_PACKAGE' : 'NEW_PACKAGE'"
      [form]="form"
    >
      <app-message-lines
        [hasCounts]="false"
        [lines]="errorList()"
        (closed)="errorList.set($event)"
      />
      <p>{{ 'PACKAGES_NOT_KEPT' | translate }}</p>
      <section class="form-section">
        <header>
          <h2>{{ 'PACKAGE' | translate }}</h2>
        </header>
        <div class="fields">
          <app-form-row label="NAME" for="packagename">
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
          <app-form-row label="PACKAGE_COST" for="actualCost" [field]="form.actualCost">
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
        <section class="form-section">
          <header>
            <h2>{{ kind.title | translate }}</h2>
          </header>
          <div class="fields">
            <label class="whole">
              <input type="checkbox" [formField]="form[kind.flag]" />
              {{ 'IN_PACKAGE' | translate }}
            </label>
            @if (form[kind.flag]().value()) {
              @for (number of kind.numbers; track number[0]) {
                <app-form-row [field]="form[number[0]]" [label]="number[1]" [for]="number[0]">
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
  imports: [EditForm, FormField, FormRow, MessageLines, NumbersDirective, TranslatePipe],
})
export class PackageEditor {
  private readonly host = inject(FormHost);
  private readonly life = inject(DestroyRef);

  readonly row = input<CoachingPackage>();

  protected readonly kinds = kinds;
  protected readonly errorList = signal<readonly MessageLine[]>([]);
  private readonly start = computed(() => {
    const row = this.row();
    return row ? readPackage(row) : newPackage;
  });
  protected readonly form = form(
    linkedSignal(() => this.start()),
    { submission: { action: () => this.addPackage() } },
  );

  constructor() {
    // What is pasted, or typed on phones, passes no key filter.
    const filter = ({ target }: Event) => {
      if (target instanceof HTMLInputElement && target.id === 'packagename') {
        const text = plainName(target.value);
        if (text !== target.value) target.value = text;
      }
    };
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    nativeElement.addEventListener('input', filter, true);
  }

  private addPackage(): Promise<void> {
    const faults = packageFaults(this.form().value());
    this.errorList.set(faults.map((text) => ({ text, isRefusal: true })));
    if (faults.length) window.scrollTo({ top: 0 });
    else {
      return this.host.page().run('addPackage', async () => {
        await new Promise((done) => setTimeout(done, 2500));
        if (!this.life.destroyed) this.host.leave(); // else another form shows
      });
    }
    return Promise.resolve();
  }
}
