/*
 * Runs the file service against a test phone, and once against a plain browser device. Each test
 * starts with a new phone whose web offers one picture; results are read from the service's status
 * texts or from the phone's disk. Steps within a test build on each other, so their order matters.
 */
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { BrowserDevice } from './device/browser-device';
import type { Device } from './device/device';
import { escapeAddress } from './file-address';
import { FileManagerService } from './file-manager.service';

/**
 * One blank is encoded and the other isn't. `escapeAddress` makes both "%20", which is the address
 * that the phone's web knows.
 */
const picture = 'https://tenant.example/logos/our%20new logo.png';
let phone: TestPhone;

beforeEach(() => {
  phone = new TestPhone();
  phone.disk.web.set('https://tenant.example/logos/our%20new%20logo.png', 'picture');
});

const filesOn = (device: Device) => new TestClient({ device }).get(FileManagerService);

it('keeps a picture for offline use, once', async () => {
  const files = filesOn(phone);
  const store = () => files.offlineImagesStore(picture, 'commonImages');
  phone.isOnline.set(false);
  expect(await store()).toBe('no internet');
  phone.isOnline.set(true);
  expect(await store()).toBe('data/commonImages/ournewlogo.png');
  // The stored copy is looked for first, so nothing is downloaded again.
  expect(await store()).toBe('file exists');
  // `downloadInApp` passes the address on as given, so it is escaped here.
  expect(await files.downloadInApp(escapeAddress(picture), 'logo.png')).toBe('data/app/logo.png');
  // The lone "%" becomes "%25", and the web has no such picture. The failure arrives as a text,
  // not as a rejection.
  expect(await files.offlineImagesStore('https://tenant.example/100%.png', 'commonImages')).toBe(
    'Download Failed, please try again.',
  );
});

it('replaces a spreadsheet, and keeps the old one when there is no new one', async () => {
  const files = filesOn(phone);
  const save = () => files.downloadExcleFileInExrenal(picture, 'reports');
  const path = 'external/reports/ournewlogo.png';
  phone.disk.write(path, 'old');
  expect(await save()).toBe(path);
  expect(phone.disk.read(path)).toBe('picture');
  // With nothing left to download the next save fails, and the copy from the first one must
  // survive that.
  phone.disk.web.clear();
  expect(await save()).toBe('Failed');
  expect(phone.disk.read(path)).toBe('picture');
});

it('finds, lists and removes what is there', async () => {
  const files = filesOn(phone);
  phone.disk.write('data/downloadedpackeged/7/index.html', 'course');
  await files.createDir('downloadedpackeged');
  await files.createFile('new.json');
  expect(await files.checkdir('downloadedpackeged/7')).toBe('Directory found');
  expect(await files.checkdir('downloadedpackeged/8')).toBe('Directory not found');
  expect(await files.checkFile('downloadedpackeged/7', 'index.html')).toBe('file found');
  expect(await files.checkFile('', 'new.json')).toBe('file found');
  expect(await files.readDirectory('downloadedpackeged/7')).toHaveLength(1);
  expect(await files.readDirectory('downloadedpackeged')).toEqual([]); // folders don't count
  expect(await files.readDirectory('nowhere')).toBeUndefined();
  expect(await files.removeFile(files.folderDirectory, 'new.json')).toBe('file deleted');
  expect(await files.removeFile(files.folderDirectory, 'new.json')).toBe('file deleted error');

  // Folder 7 is still inside, so `removeDir` leaves the folder alone.
  await files.removeDir('downloadedpackeged');
  // An empty name gives a path that ends with "/", and the folder is still found afterwards. The
  // call with its name removes it.
  await files.removeRecursively(files.folderDirectory + 'downloadedpackeged/', '');
  expect(await files.checkdir('downloadedpackeged')).toBe('Directory found');
  await files.removeRecursively(files.folderDirectory, 'downloadedpackeged');
  expect(await files.checkdir('downloadedpackeged')).toBe('Directory not found');
});

it('finds nothing in a browser that is no phone, and writes nothing', async () => {
  const files = filesOn(new BrowserDevice());
  expect(await files.checkFile('', 'courseList.json')).toBe('file not found');
  // Unlike `checkFile`, writing catches nothing, so the device's failure reaches the caller.
  await expect(files.writeExistingFile('', 'new.json', '[]')).rejects.toThrow();
});
