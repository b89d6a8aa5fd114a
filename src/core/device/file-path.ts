import { DeviceError } from './device';

const roots = ['data', 'external', 'cache'];

/** The names between the slashes of a root, or of a folder or file below one. */
export function folderPath(path: string): string[] {
  const names = path.split('/');
  const isOdd = names.some((name) => ['', '.', '..'].includes(name) || name.includes('\\'));
  if (isOdd || !roots.includes(names[0] ?? '')) {
    throw new DeviceError('refused', `No path of the app: "${path}"`);
  }
  return names;
}

/** Like `folderPath`, but refuses a root, which can be neither written nor removed. */
export function filePath(path: string): string[] {
  const names = folderPath(path);
  if (names.length < 2) throw new DeviceError('refused', `A root stays as it is: "${path}"`);
  return names;
}
