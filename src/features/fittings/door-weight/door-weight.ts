import type { DoorMaterial } from '#protocol/fittings/records';
import { measureOf } from '../fields/calc-numbers-only.directive';

/** A door as the user has described it. Measures are texts. */
export interface Door {
  readonly height: string;
  readonly width: string;
  readonly thickness: string;
  readonly material: string;
  /** The kind of wood, which other materials don't need. */
  readonly typeOfWood: string;
  readonly handleWeight: string;
}

export const wood = 'Wood';

/** The material's density in grams per cubic millimetre; undefined if it is unknown. */
function densityOf({ material, typeOfWood }: Door, rows: readonly DoorMaterial[]) {
  const [type, name] = material === wood ? ['TypeOfWood', typeOfWood] : ['Material', material];
  const found = rows.find(({ Type, Name }) => Type === type && Name === name);
  return measureOf(String(found?.Value ?? ''));
}

/** The door's weight in kilograms, with two decimals; "" while a value is missing. */
export function doorWeight(door: Door, rows: readonly DoorMaterial[]): string {
  const [height, width, thickness] = [door.height, door.width, door.thickness].map(measureOf);
  const density = densityOf(door, rows);
  if (height === undefined || width === undefined || thickness === undefined) return '';
  if (density === undefined) return '';
  const handle = measureOf(door.handleWeight) ?? 0;
  return ((height * width * thickness * density) / 1000 + handle).toFixed(2);
}
