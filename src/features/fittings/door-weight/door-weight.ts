import type { DoorMaterial } from '#protocol/fittings/records';
import { measureOf } from '../fields/calc-numbers-only.directive';

/** A door as somebody has described it; measures are typed. */
export interface Door {
  readonly height: string;
  readonly width: string;
  readonly thickness: string;
  readonly material: string;
  /** Counts only for wood. */
  readonly typeOfWood: string;
  readonly handleWeight: string;
}

export const wood = 'Wood';

/** Grams in a cubic millimetre; nothing while the material isn't known. */
function densityOf({ material, typeOfWood }: Door, rows: readonly DoorMaterial[]) {
  const [type, name] = material === wood ? ['TypeOfWood', typeOfWood] : ['Material', material];
  const found = rows.find(({ Type, Name }) => Type === type && Name === name);
  return measureOf(String(found?.Value ?? ''));
}

/** Kilograms, with two decimals; "" while something is missing. */
export function doorWeight(door: Door, rows: readonly DoorMaterial[]): string {
  const [height, width, thickness] = [door.height, door.width, door.thickness].map(measureOf);
  const density = densityOf(door, rows);
  if (height === undefined || width === undefined || thickness === undefined) return '';
  if (density === undefined) return '';
  const handle = measureOf(door.handleWeight) ?? 0;
  return ((height * width * thickness * density) / 1000 + handle).toFixed(2);
}
