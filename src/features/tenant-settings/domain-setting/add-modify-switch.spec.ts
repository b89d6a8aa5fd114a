import { domainSwitch } from '#protocol/tenant-settings/domain-setting';
import { TestClient } from '#testing/test-client';
import { emptySwitch, fitsFile, fitsText, type SwitchForm, switchRecord } from './setting-record';

const options = [
  { key: 1, text: 'Red', isChecked: true },
  { key: 2, text: 'Green', isChecked: false },
  { key: 3, text: 'Blue', isChecked: true },
];

it.each<[Partial<SwitchForm>, object]>([
  [
    { switchType: 'Switch', defaultValue: 'x' },
    { DefaultValue: 'No', ControlsOptions: '' },
  ],
  [
    { switchType: 'DropDown', optionValues: options },
    { DefaultValue: 'Red#Blue', ControlsOptions: 'Red#Green#Blue' },
  ],
  [
    { switchType: 'TextBox', optionValues: options, defaultValue: 'x', fileLocation: '/a.png' },
    { DefaultValue: 'x', ControlsOptions: '', FileLocation: '' },
  ],
])('writes %j', (fields, record) => {
  expect(switchRecord({ ...emptySwitch, ...fields })).toMatchObject(record);
});

it.each([
  ['plan.pdf', 'Documents', true],
  ['plan.old.pdf', 'Documents', false],
  ['plan.pdf.exe', 'Documents', false],
  ['x.p', 'Documents', false],
  ['photo.PNG', 'Images', false],
  ['photo.jpeg', 'Certificate', true],
  ['x.exe', 'All', true],
])('judges %s as one of %s: %s', (name, type, isFit) => {
  expect(fitsFile(name, type)).toBe(isFit);
});

it('takes only texts of the chosen kind', () => {
  expect([
    fitsText('12', 'Numeric'),
    fitsText('1a', 'Numeric'),
    fitsText('a_b', 'Alphanumeric'),
  ]).toEqual([true, false, true]);
});

it('adds a setting, which the tenant has at once, none without a default, and none twice', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('tenant/settings');
  const describe = async () => {
    await client.type('Name', 'Greeting on the door');
    await client.choose('category', 'General');
    await client.choose('control', 'TextBox');
  };
  await describe();
  await client.click('Add the setting');
  expect(client.text()).toContain('Enter a default value');
  expect(client.requests.some(({ url }) => url.includes(domainSwitch.addModifyDomainSwitch))).toBe(
    false,
  );
  await client.type('Default value', 'Welcome');
  await client.click('Add the setting');
  expect(client.text()).toContain('The setting was added');
  expect(client.tenant.settings['txtGreetingonthedoorText']).toBe('Welcome');
  await describe();
  await client.type('Default value', 'Go away');
  await client.click('Add the setting');
  expect(client.text()).toContain('There is a setting “txtGreetingonthedoorText” already');
  expect(client.tenant.settings['txtGreetingonthedoorText']).toBe('Welcome');
});

it('makes as many options as wanted, 100 at most, and keeps what is written', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('tenant/settings');
  await client.choose('control', 'DropDown');
  const texts = () =>
    [...client.element().querySelectorAll<HTMLInputElement>('app-option-rows .text')].map(
      ({ value }) => value,
    );
  const want = async (count: string) => {
    const field = client.element().querySelector<HTMLInputElement>('#count');
    if (!field) throw new Error('No number');
    field.value = count;
    field.dispatchEvent(new Event('change'));
    await client.settle();
    return field.value;
  };
  await want('3');
  expect(texts()).toEqual(['', '', '']);
  const [first] = client.element().querySelectorAll<HTMLInputElement>('app-option-rows .text');
  await client.fill(first, 'Red');
  expect(await want('500')).toBe('100');
  expect(await want('many')).toBe('100');
  await want('2');
  expect(texts()).toEqual(['Red', '']);
  expect(await want('0')).toBe('1');
  await client.choose('control', 'RadioButton');
  expect(client.text()).toContain('Changing the control type removes the options');
  expect(texts()).toEqual(['Red']);
});
