import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { form, FormField, required } from '@angular/forms/signals';
import { provideTranslateService } from '@ngx-translate/core';
import { FormRow } from './form-row';

@Component({
  template: `
    <app-form-row for="city" label="City" [field]="city">
      <input id="city" [formField]="city" />
    </app-form-row>
  `,
  imports: [FormField, FormRow],
})
class Host {
  protected readonly city = form(signal(''), (city) =>
    required(city, { message: 'Choose a city' }),
  );
}

it('ties what is wrong to the control, for whoever comes back to it', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(Host);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const field = element.querySelector('input') as HTMLInputElement;
  const said = () => {
    const id = field.getAttribute('aria-describedby') ?? '';
    return [field.ariaInvalid, element.querySelector(`#${id}`)?.textContent.trim()];
  };
  expect(said()).toEqual(['false', '']);

  field.dispatchEvent(new Event('blur'));
  await fixture.whenStable();
  expect(said()).toEqual(['true', 'Choose a city']);
});
