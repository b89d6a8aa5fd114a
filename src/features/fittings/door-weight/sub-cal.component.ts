import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  type OnInit,
  output,
} from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { openPage } from '#core/open-page';
import type { DoorMaterial } from '#protocol/fittings/records';
import { listOf } from '#protocol/list-of';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { parsed } from '../data/bom-cal-requests';
import { BomCalService } from '../data/bom-cal.service';
import { MeasureField } from '../fields/measure-field';
import { type Door, doorWeight, wood } from './door-weight';

/** The result of the form. */
export interface DoorWeight {
  /** The weight in kilograms; "" if the user has closed the dialog without one. */
  readonly Value: string;
  /** Whether the dialog closes. */
  readonly hideModal: boolean;
  readonly object?: Pick<Door, 'height' | 'width'>;
}

const empty = { height: '', width: '', thickness: '', material: wood, handleWeight: '' };

/** The form that calculates a door's weight, in a dialog or within a page. */
@Component({
  selector: 'app-subcal',
  templateUrl: './sub-cal.component.html',
  styles: `
    @layer page {
      .choices > label {
        display: flex;
        align-items: center;
        gap: var(--s1);
        min-height: 32px;
      }
    }
  `,
  imports: [
    DialogFrame,
    FormField,
    FormRow,
    LoadFailed,
    MeasureField,
    NgTemplateOutlet,
    TranslatePipe,
  ],
})
export class SubCalComponent implements OnInit {
  private readonly calculators = inject(BomCalService);
  private readonly page = openPage('app-subcal');

  /** Whether the form stands within a page, not in a dialog. */
  readonly normalLoadHtmlTag = input(false, { transform: booleanAttribute });
  /** Whether the form within a page has a title. */
  readonly displayTextName = input(false, { transform: booleanAttribute });
  /** The dialog's id. */
  readonly subCalculatorLoad = input('');
  /** The calculator that opens the dialog. "Velmora" has no doors of glass. */
  readonly module = input('');
  /** The door's height, if it is known already. */
  readonly optional = input<{ readonly cabinetHeight?: string }>({});
  readonly returnCalculationValue = output<DoorWeight>();

  protected readonly wood = wood;
  protected readonly rows = this.page.load(
    'getDoorMaterialValue',
    () => defer(() => this.getDoorMaterialValue()),
    [],
  );
  protected readonly materials = computed(() =>
    this.rows
      .value()
      .filter(
        ({ Type, Name }) => Type === 'Material' && !(this.isWithoutGlass() && Name === 'Glass'),
      ),
  );
  protected readonly woods = computed(() =>
    this.rows.value().filter(({ Type }) => Type === 'TypeOfWood'),
  );
  private readonly isWithoutGlass = computed(() => this.module() === 'Velmora');

  protected readonly door = form(
    linkedSignal<readonly DoorMaterial[], Door>({
      source: this.woods,
      computation: ([first], before) => ({
        ...(before?.value ?? empty),
        typeOfWood: first?.Name ?? '',
      }),
    }),
    (path) => {
      for (const field of [path.height, path.width, path.thickness]) {
        required(field, { message: 'FIELD_MISSING' });
      }
    },
    {
      submission: {
        action: async () => {
          this.modalClose();
          return Promise.resolve();
        },
      },
    },
  );
  protected readonly calculationData = computed(() =>
    doorWeight(this.door().value(), this.rows.value()),
  );

  ngOnInit(): void {
    const { cabinetHeight } = this.optional();
    if (cabinetHeight) this.door.height().value.set(cabinetHeight);
  }

  /** Chooses the first kind of wood when the material changes to wood. */
  protected chooseWood(): void {
    this.door.typeOfWood().value.set(this.woods()[0]?.Name ?? '');
  }

  protected resetFormField(): void {
    this.door().reset({ ...empty, typeOfWood: this.woods()[0]?.Name ?? '' });
    this.returnCalculationValue.emit({ Value: '', hideModal: false });
  }

  /** Closes the dialog. With "close" the weight isn't used. */
  protected modalClose(action = ''): void {
    const { height, width } = this.door().value();
    const Value = action === 'close' ? '' : this.calculationData();
    if (!Value && action !== 'close') return; // the material is unknown
    this.returnCalculationValue.emit({ Value, hideModal: true, object: { height, width } });
  }

  private async getDoorMaterialValue(): Promise<readonly DoorMaterial[]> {
    const reply = await this.calculators.getDoorMaterialValue(this.page.visitor.domainID);
    return listOf(parsed(reply) as readonly DoorMaterial[] | null);
  }
}
