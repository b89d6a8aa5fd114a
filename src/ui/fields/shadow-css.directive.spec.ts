import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ShadowCssDirective } from './shadow-css.directive';

@Component({
  template: `
    <div appShadowCss [shadowCustomCss]="css()"></div>
    <input appShadowCss shadowCustomCss="input {}" />
  `,
  imports: [ShadowCssDirective],
})
class Page {
  readonly css = signal('p { color: red }');
}

it('adds styles to the shadow tree of an element that can have one', async () => {
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  fixture.componentInstance.css.set('p { color: blue }');
  await fixture.whenStable();
  const host = (fixture.nativeElement as HTMLElement).querySelector('div');
  const styles = [...(host?.shadowRoot?.children ?? [])].map(({ textContent }) => textContent);
  expect(styles).toEqual(['p { color: red }', 'p { color: blue }']);
});
