/*
 * Shows a checkbox for each allowed setting of a question and, once it is ticked, the field that
 * suits it: one number for a length, two for the sizes of a file, or a select if several values
 * are on offer. Ticks and choices go to FormQuestions at once through updateSetting. Numbers are
 * handed over on each input through typeSetting, and saveTyped follows when the field's change
 * event fires. The fields are drawn from the settings input, and no edited copy is kept here.
 */
import { Component, computed, inject, input, viewChildren } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type FieldSetting, settingNames } from '#protocol/product-requests/forms';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormQuestions } from './form-questions';

/** The sizes of a rating, for servers that don't send any. */
const RatingCount = ['1', '3', '5'];

/**
 * The settings for a question's answers. Those with a value show its field once they are ticked.
 */
@Component({
  selector: 'app-question-settings',
  template: `
    @for (setting of allowed(); track setting.SettingCode) {
      <div>
        <label>
          <input
            #box
            type="checkbox"
            [checked]="setting.IsChecked"
            (change)="save(setting, { IsChecked: box.checked })"
          />
          {{ setting.SettingName }}
        </label>
        @if (setting.IsChecked) {
          @if (isLength(setting)) {
            <input
              #length="numbers"
              class="ant-input"
              Numbers
              [allowDecimals]="false"
              [attr.aria-label]="setting.SettingName"
              [value]="setting.SelectedValue"
              (input)="write(setting, length)"
              (change)="questions.saveTyped()"
            />
            @if (length.fault(); as fault) {
              <span class="late" role="status">{{ fault | translate }}</span>
            }
          } @else if (isFile(setting)) {
            @let sizes = setting.SelectedValue.split('-');
            <input
              #least="numbers"
              class="ant-input"
              Numbers
              [attr.aria-label]="'LEAST_MEGABYTES' | translate: { type: setting.SettingName }"
              [value]="sizes[0] || '0'"
              (input)="write(setting, least, most)"
              (change)="questions.saveTyped()"
            />
            –
            <input
              #most="numbers"
              class="ant-input"
              Numbers
              [attr.aria-label]="'MOST_MEGABYTES' | translate: { type: setting.SettingName }"
              [value]="sizes[1] || ''"
              (input)="write(setting, least, most)"
              (change)="questions.saveTyped()"
            />
            MB
            @if (least.fault() || most.fault(); as fault) {
              <span class="late" role="status">{{ fault | translate }}</span>
            }
          } @else if (choices(setting).length > 1) {
            <select
              #choice
              class="ant-input"
              [attr.aria-label]="setting.SettingName"
              (change)="save(setting, { SelectedValue: choice.value })"
            >
              @for (value of choices(setting); track value) {
                <option [selected]="value === setting.SelectedValue" [value]="value">
                  {{ value }}
                </option>
              }
            </select>
          }
        }
      </div>
    }
  `,
  styles: `
    @layer page {
      :host {
        display: flex;
        flex-wrap: wrap;
        gap: var(--s1) var(--s3);
        margin-top: var(--s2);
      }
      div {
        display: flex;
        align-items: center;
        gap: var(--s1);
      }
      .ant-input {
        width: 72px;
      }
    }
  `,
  imports: [NumbersDirective, TranslatePipe],
})
export class QuestionSettings {
  protected readonly questions = inject(FormQuestions);

  readonly settings = input.required<readonly FieldSetting[]>();

  /**
   * Holds just the number fields on display. Unticking a setting removes its fields, so an invalid
   * number in them no longer counts for isUnread.
   */
  private readonly numbers = viewChildren(NumbersDirective);
  /** Whether a value is invalid. */
  readonly isUnread = computed(() => this.numbers().some((one) => !one.isReadable()));

  protected readonly allowed = computed(() => this.settings().filter(({ IsAllowed }) => IsAllowed));

  /**
   * The template asks this first, then isFile, then choices, so a length gets a number field even
   * if it has several default values.
   */
  protected isLength({ SettingName }: FieldSetting): boolean {
    return SettingName === settingNames.shortest || SettingName === settingNames.longest;
  }

  /** Whether a setting is for a type of files. These are named like its ending. */
  protected isFile({ SettingName }: FieldSetting): boolean {
    // The template splits the value of such a setting at the hyphen: "2-10" fills the fields with
    // 2 and 10, while an empty value shows 0 and an empty field.
    return SettingName.startsWith('.');
  }

  /**
   * The values on offer without empty ones. RatingCount steps in only for the rating size, and
   * only if nothing is left; other settings may get an empty list, and a select needs at least two
   * values.
   */
  protected choices({ DefaultValues, SettingName }: FieldSetting): readonly string[] {
    const offered = DefaultValues.filter(Boolean);
    return offered.length || SettingName !== settingNames.ratingSize ? offered : RatingCount;
  }

  /** Saves a length, or the smallest and largest size of a file, once all fields are valid. */
  protected write(setting: FieldSetting, ...fields: readonly NumbersDirective[]): void {
    // The order of the fields matters: the smallest size comes first, as the template reads it
    // back that way. A length has one field and so no hyphen.
    const SelectedValue = fields.map((field) => field.value()).join('-');
    // Both sizes form one value, so a single unreadable field is enough to hand over null in place
    // of the setting.
    const isWhole = fields.every((field) => field.isReadable());
    this.questions.typeSetting(setting, isWhole ? this.whole({ ...setting, SelectedValue }) : null);
  }

  /**
   * Lays the change over the setting. Ticking a rating size that has no value and no defaults
   * sends "5", the last of RatingCount.
   */
  protected save(setting: FieldSetting, change: Partial<FieldSetting>): void {
    void this.questions.updateSetting(this.whole({ ...setting, ...change }));
  }

  /** A ticked setting with its first value, which is the last one on offer. */
  private whole(setting: FieldSetting): FieldSetting {
    // An empty text counts as no value here, which is why this isn't a check for undefined. A
    // value that is already set is kept, and without choices it stays empty.
    return {
      ...setting,
      SelectedValue: setting.SelectedValue || (this.choices(setting).at(-1) ?? ''),
    };
  }
}
