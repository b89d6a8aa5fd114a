import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it, vi } from 'vitest';
import { NextStep } from './next-step';

it('leads on after ten seconds, but not while somebody makes up his mind there', () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(NextStep);
  fixture.componentRef.setInput('pathName', 'Quay');
  fixture.componentRef.setInput('next', { name: 'Ropes' });
  fixture.detectChanges();
  const follow = vi.fn();
  fixture.componentInstance.follow.subscribe(follow);
  const [button] = (fixture.nativeElement as HTMLElement).querySelectorAll('button');

  button?.focus();
  vi.advanceTimersByTime(30_000);
  expect(follow).not.toHaveBeenCalled();
  button?.blur();
  vi.advanceTimersByTime(10_000);
  expect(follow).toHaveBeenCalledOnce();
});
