/*
 * Posts a form by XMLHttpRequest inside an Observable, so that progress, failure and cancelling
 * follow the subscription. `post` has the request signed and hands it to `send`, and the reply
 * passes through `withoutNulls` on its way back.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { map, Observable } from 'rxjs';
import { ApiService, type SignedRequest } from './api.service';
import { withoutNulls } from './without-nulls';

/** Hears the share that has left, from 0 to 1. */
type Progress = (share: number) => void;

/** Sends forms with large files, and tells how much has left, which `ApiService` can't. */
@Service()
export class FormSender {
  private readonly apiService = inject(ApiService);

  /** Signs and sends a form. Unsubscribing stops the upload. */
  post<Reply>(
    path: string,
    form: FormData,
    progress: Progress,
    isVisitors = false,
  ): Observable<Reply> {
    // Signing sits inside the function, so each call of it signs anew.
    const send = () =>
      this.send(this.apiService.sign('POST', path, form, isVisitors), form, progress);
    return this.apiService.withTodaysKey(send).pipe(map((reply) => withoutNulls(reply as Reply)));
  }

  send(
    { address, headers }: SignedRequest,
    form: FormData,
    progress: Progress,
  ): Observable<unknown> {
    return new Observable((caller) => {
      const request = new XMLHttpRequest();
      const fail = () => {
        // Without any reply, as when the network fails, the status is 0.
        const { response, status } = request as { response: unknown; status: number };
        caller.error(new HttpErrorResponse({ error: response, status, url: address }));
      };
      request.open('POST', address);
      request.responseType = 'json';
      // Headers can be set only after `open`; before it, this would throw.
      for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
      // Listens on `upload`, since the request's own progress event is about the reply. With 500
      // of 2000 bytes gone the share is 0.25.
      request.upload.onprogress = ({ loaded, total }) => progress(loaded / total);
      request.onerror = fail;
      request.onload = () => {
        // An error ends the Observable, so the `next` and `complete` below then have no effect.
        if (request.status >= 300) fail();
        caller.next(request.response);
        caller.complete();
      };
      request.send(form);
      // This also runs after a normal end, when there is nothing left to abort.
      return () => request.abort();
    });
  }
}
