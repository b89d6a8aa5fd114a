/*
 * Checks that `ask` turns a 404 into a `NotThere` whose message carries no query.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { throwError } from 'rxjs';
import { ask } from './asked-for';
import { NotThere } from './refusal';

it('names the request that the server can’t answer, without the secrets in its query', async () => {
  const url = 'https://quay.example/api/v1/Courses?token=secret';
  const error = new HttpErrorResponse({ status: 404, statusText: 'Not Found', url });
  const failure: unknown = await ask(throwError(() => error)).catch((one: unknown) => one);
  expect(failure).toBeInstanceOf(NotThere);
  // Angular writes a colon right after the address; it is cut along with `?token=secret`, so none
  // precedes 404.
  expect((failure as Error).message).toBe(
    'Http failure response for https://quay.example/api/v1/Courses 404 Not Found',
  );
});
