/*
 * Shows a field for sizes on a small host page, and checks that each kind of unreadable input gets
 * its own message.
 */
import { Component } from '@angular/core';
import { TestClient } from '#testing/test-client';
import { readQuestion } from './questions';
import { RequestField } from './request-field';

@Component({
  template: '<app-request-field answer="" [question]="question" />',
  imports: [RequestField],
})
class Page {
  /**
   * The kind is replaced after reading, and the option's text names the size to enter.
   */
  readonly question = {
    ...readQuestion({ FormCreatorFieldCode: 'Q', OptionList: [{ DefaultValue: 'Length' }] }),
    kind: 'sizes' as const,
  };
}

it('says why it can’t take a number', async () => {
  const client = new TestClient();
  await client.show(Page);
  for (const [text, fault] of [
    ['1,250', 'Leave out the thousands separator.'],
    ['long', 'Enter numbers only.'],
  ] as const) {
    await client.fill('app-request-field input', text);
    expect(client.text()).toContain(fault);
  }
});
