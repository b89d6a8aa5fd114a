/*
 * Takes one countdown through all that holds it up: focus on a button, an open dialog, and an
 * answer still due after the learner's return. Each hold lasts thirty seconds, three times the
 * full wait, so a countdown that ran on would be noticed.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it, vi } from 'vitest';
import { LearningLink } from '#data/learning-link';
import { NextStep } from './next-step';

it('leads on after ten seconds, but not while somebody makes up his mind there or reads a dialog, or it may be done already', async () => {
  // Only the interval is faked; the short timeout that starts the animation stays real and has no
  // part in the countdown.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: LearningLink, useValue: undefined }],
  });
  const fixture = TestBed.createComponent(NextStep);
  fixture.componentRef.setInput('path', { name: 'Quay', next: { kind: 'ELEARNING' } });
  const answer = Promise.withResolvers<undefined>();
  fixture.componentRef.setInput('paths', { renew: () => answer.promise });
  fixture.detectChanges();
  const follow = vi.fn();
  fixture.componentInstance.follow.subscribe(follow);
  const [button] = (fixture.nativeElement as HTMLElement).querySelectorAll('button');

  button?.focus();
  vi.advanceTimersByTime(30_000);
  expect(follow).not.toHaveBeenCalled();
  button?.blur();
  const certificate = document.body.appendChild(document.createElement('dialog'));
  certificate.open = true;
  vi.advanceTimersByTime(30_000);
  expect(follow).not.toHaveBeenCalled();
  certificate.remove();
  // Nine ticks leave one second, so without the reset on return the next tick would lead on.
  vi.advanceTimersByTime(9000);
  for (const turn of ['blur', 'focus']) dispatchEvent(new Event(turn)); // he was elsewhere
  vi.advanceTimersByTime(30_000);
  expect(follow).not.toHaveBeenCalled();
  answer.resolve(undefined);
  // The pending count drops only once the awaited answer has continued in a microtask, which
  // advancing the fake interval alone doesn't bring about.
  await Promise.resolve();
  await Promise.resolve();
  vi.advanceTimersByTime(9000);
  expect(follow).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1000);
  expect(follow).toHaveBeenCalledOnce();
});
