/*
 * Renders a form row around one required field and sends it plain DOM events, to check when the
 * fault appears and how the input refers to it.
 */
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
  /**
   * Being empty, the field is faulty from the start; the row keeps silent only until it is
   * touched.
   */
  protected readonly city = form(signal(''), (city) =>
    required(city, { message: 'Choose a city' }),
  );
}

async function openCity() {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(Host);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const field = element.querySelector('input') as HTMLInputElement;
  const tell = async (target: EventTarget, type: string) => {
    target.dispatchEvent(new Event(type, { bubbles: true }));
    await fixture.whenStable();
  };
  return { element, field, tell };
}

it('ties what is wrong to the control, for whoever comes back to it', async () => {
  const { element, field, tell } = await openCity();
  // Follows the id in aria-describedby, so a link that leads nowhere fails as well.
  const said = () => {
    const id = field.getAttribute('aria-describedby') ?? '';
    return [field.ariaInvalid, element.querySelector(`#${id}`)?.textContent.trim()];
  };
  expect(said()).toEqual(['false', '']);

  await tell(field, 'blur');
  expect(said()).toEqual(['true', 'Choose a city']);
});

it('moves nothing under the mouse until the press is over', async () => {
  const { element, field, tell } = await openCity();
  // The pressed state is shared by the whole module and ends by itself after 1000 ms; until then
  // the row keeps its earlier, empty message.
  await tell(document.body, 'mousedown');
  await tell(field, 'blur');
  expect(element.textContent).not.toContain('Choose a city');
  await tell(document.body, 'mouseup');
  // The release takes effect in a timer of 0 ms, which the wait in `tell` needn't cover, hence the
  // polling.
  await vi.waitFor(() => expect(element.textContent).toContain('Choose a city'));
});
