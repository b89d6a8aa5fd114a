/*
 * Follows the text that the control emits, from its initial keys through a search to one more
 * tick. The keys hold 9, which no item has, and stand in another order than the list, so the
 * result shows both rules of ordering.
 */
import { inputBinding, outputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { MultiselectControlComponent } from './multiselect-control.component';

it('tells the ticked values as one text; a search hides rows, but no ticks', async () => {
  const told: string[] = [];
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const list = TestBed.createComponent(MultiselectControlComponent, {
    bindings: [
      inputBinding('option', () => ({ textField: 'city', valueField: 'no' })),
      inputBinding('checkedKeys', () => '9,3,1'),
      outputBinding<string>('selectValues', (text) => told.push(text)),
    ],
  });
  const cities = ['Oslo', 'Rome', 'Osaka'].map((city, i) => ({ city, no: i + 1 }));
  list.componentInstance.initialize(cities);
  await list.whenStable();
  const element = list.nativeElement as HTMLElement;

  const search = element.querySelector('input') as HTMLInputElement;
  search.value = 'rome';
  search.dispatchEvent(new Event('input'));
  await list.whenStable();
  [...element.querySelectorAll('input')].at(-1)?.click();

  // The initial keys are passed on as they came. After the tick on Rome the offered values lead in
  // list order, 1, 2, 3, though the search hides two of them, and 9 follows.
  expect(told).toEqual(['9,3,1', '1,2,3,9']);
});
