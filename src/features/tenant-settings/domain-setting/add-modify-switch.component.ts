import { Component, computed, inject, signal } from '@angular/core';
import { form, FormField, required, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import type { FileRule } from '#core/file-rule';
import { openPage } from '#core/open-page';
import type { PageLog } from '#core/reply-table';
import { whenDone } from '#core/when-done';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { FileField } from '#ui/file-field/file-field';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { OptionRows } from '#ui/option-rows/option-rows';
import { AddModifySwitchService } from './add-modify-switch.service';
import {
  defaultOf,
  emptySwitch,
  fileTypes,
  fitsFile,
  fitsOption,
  fitsText,
  hasOptions,
  switchRecord,
  textTypes,
} from './setting-record';

const mostOptions = 100;
const opening: PageLog = {
  module: 'ADDMODIFYSWITCH',
  section: 'ADDMODIFYUSER',
  action: 'LOADUSERMASTERDATA',
  message: 'LOADUSERMASTERDATA',
  result: 'LOADSUCCESSFUL',
  status: 'SUCCESS',
};
const missing = { message: 'FIELD_MISSING' };

/** The form for a new setting: its control, its possible values, and its default. */
@Component({
  selector: 'app-addmodifyswitch',
  templateUrl: './add-modify-switch.component.html',
  imports: [ChoiceField, EditForm, FileField, FormField, FormRow, OptionRows, TranslatePipe],
})
export class AddModifySwitchComponent extends BaseComponent {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly switchService = inject(AddModifySwitchService);

  protected readonly page = openPage('addmodifyswitch', { component: 'addmodifyswitch.component' });
  protected readonly categories = this.page.load(
    'getCategories()',
    () =>
      this.switchService
        .getCategories()
        .pipe(
          map((rows) =>
            listOf(rows).map((row) => ({ ...row, id: String(row.ID), text: row.Name })),
          ),
        ),
    [],
  );
  protected readonly controls = this.page.load(
    'getControlType()',
    () =>
      this.switchService
        .getControlType()
        .pipe(
          map((rows) =>
            listOf(rows).map(({ ControlType }) => ({ id: ControlType, text: ControlType })),
          ),
        ),
    [],
  );
  protected readonly textTypes = textTypes.map((id) => ({ id, text: id }));
  protected readonly fileTypes = Object.keys(fileTypes).map((id) => ({ id, text: id }));
  protected readonly switchOptions = [
    { text: 'Yes', value: true },
    { text: 'No', value: false },
  ];
  protected readonly newOption = { isChecked: false };

  private readonly fields = signal(emptySwitch);
  /** Identifies the entry in the form. Each new setting gets another object. */
  private entry = {};
  protected readonly form = form(
    this.fields,
    (field) => {
      required(field.category, missing);
      needed(field.switchName);
      required(field.switchType, missing);
      required(field.fieldSequence, missing);
      validate(field.fieldSequence, ({ value }) =>
        /^\d*$/.test(value()) ? undefined : { kind: 'number', message: 'NO_NUMBER' },
      );
      validate(field.defaultValue, ({ value, valueOf }) =>
        valueOf(field.switchType) === 'Switch' || fitsText(value(), valueOf(field.textType))
          ? undefined
          : { kind: 'text', message: 'SETTING_TEXT_TYPE' },
      );
      validate(field.optionValues, ({ value, valueOf }) => {
        const options = hasOptions(valueOf(field.switchType)) ? value() : [];
        if (options.length > mostOptions) return { kind: 'count', message: 'SETTING_OPTIONS_MOST' };
        const isFaulty = options.some(({ text }) => !text.trim() || !fitsOption(text));
        return isFaulty ? { kind: 'option', message: 'SETTING_OPTION_TEXT' } : undefined;
      });
    },
    {
      submission: {
        action: () => this.addSwitch(),
        onInvalid: () =>
          this._base._alertService.error(
            defaultOf(this.fields())
              ? 'PLEASEENTERVALIDINFORMATIONINRESPECTIVEFIELDS'
              : 'PLEASEENTERDEFAULTVALUE',
          ),
      },
    },
  );
  protected readonly control = computed(() => this.fields().switchType);
  protected readonly hasOptions = computed(() => hasOptions(this.control()));
  protected readonly optionFaults = computed(() =>
    this.fields().optionValues.map(({ text }) =>
      fitsOption(text) ? undefined : 'SETTING_OPTION_TEXT',
    ),
  );
  private made = 0;
  /** The type of files on offer. It only limits the choice, and isn't saved. */
  protected readonly fileType = signal('All');
  protected readonly rule = computed((): FileRule => {
    const fileType = this.fileType();
    return {
      moduleName: 'User',
      path: ({ domainID, userID }) =>
        queryText(classroomTrainingModuleKeys.saveFile, {
          DomainID: domainID,
          ModuleName: 'User',
          Ref_User_Id: userID,
        }),
      logPlace: ['addmodifyswitch', 'addmodifyswitch.component', 'uploadFile()'],
      accepts: ({ name }) => fitsFile(name, fileType),
      otherType: 'SELECTVALIDFILTETYPE',
    };
  });

  constructor() {
    super();
    this.page.log(opening);
  }

  protected chooseCategory(id: string): void {
    const sequence = this.categories.value().find((row) => row.id === id)?.Sequence;
    this.fields.update((fields) => ({ ...fields, fieldSequence: String(sequence ?? '') }));
  }

  protected readonly mayChangeControl = async (): Promise<boolean> => {
    const names = this.fields().optionValues.flatMap(({ text }) =>
      text.trim() ? `“${text}”` : [],
    );
    if (!names.length) return true;
    const params = { names: names.join(', ') };
    return this.dialogs.confirm('OPTIONS_GO', { params, button: 'CHANGE', isDanger: true });
  };

  /** Changes the control, and clears the options, which belonged to the old one. */
  protected chooseControl(): void {
    this.fields.update((fields) => ({ ...fields, optionValues: [] }));
  }

  /** Sets the number of options. Typed ones stay. Returns the number that there is then. */
  protected addOptions(wanted: string): string {
    const rows = this.fields().optionValues;
    const written = rows.findLastIndex(({ text }) => text.trim()) + 1;
    const count = /^\d+$/.test(wanted.trim())
      ? Math.max(written, Math.min(Number(wanted), mostOptions))
      : rows.length;
    const more = Array.from({ length: Math.max(0, count - rows.length) }, () => ({
      ...this.newOption,
      key: `made-${++this.made}`,
      text: '',
    }));
    const optionValues = [...rows.slice(0, count), ...more];
    this.fields.update((fields) => ({ ...fields, optionValues }));
    return String(count || '');
  }

  protected tick(at: number, isChecked: boolean): void {
    this.fields.update((fields) => ({
      ...fields,
      optionValues: fields.optionValues.map((row, i) => (i === at ? { ...row, isChecked } : row)),
    }));
  }

  protected cancel(): void {
    this.form().reset(emptySwitch);
    this.entry = {};
  }

  private async addSwitch(): Promise<void> {
    const fields = this.fields();
    if (!defaultOf(fields)) {
      this._base._alertService.error('PLEASEENTERDEFAULTVALUE');
      return;
    }
    const save = async () => {
      await whenDone(this.switchService.addSwitch(switchRecord(fields)));
      this._base._alertService.success('SETTING_ADDED');
      this.cancel();
    };
    await this.page.run('addSwitch()', save, { adding: this.entry, reasons: true });
  }
}
