/*
 * Runs the pipe over markup it has to keep and markup it has to strip, then compares the strings.
 */
import { TestBed } from '@angular/core/testing';
import { DomSanitizer } from '@angular/platform-browser';
import { SecurityContext } from '@angular/core';
import { SafeHtmlPipe } from './safe-html.pipe';

it.each([
  ['<p style="color: red">Red</p>', '<p style="color: red">Red</p>'],
  ['<a href="/a" target="_blank">A</a>', '<a href="/a" target="_blank">A</a>'],
  ['<img src="a.png" onerror="alert(1)">', '<img src="a.png">'],
  ['<a href="javascript:alert(1)">A</a>', '<a>A</a>'],
  ['<style>body { display: none }</style>B', 'B'],
  ['<form action="//evil.test"><input name="password">C</form>', 'C'],
  [null, ''],
])('shows %s as %s', (html, shown) => {
  const safe = TestBed.runInInjectionContext(() => new SafeHtmlPipe()).transform(html);
  const sanitizer = TestBed.inject(DomSanitizer);
  // For a value from bypassSecurityTrustHtml this only unwraps the string; Angular's own cleaning,
  // which would drop the style attribute, doesn't run.
  expect(sanitizer.sanitize(SecurityContext.HTML, safe)).toBe(shown);
});
