import { Observable } from 'rxjs';
import type { Device } from '#core/device/device';

/** What a provider's page led back with: a code or token, or the reason why there is none. */
export interface ProviderAnswer {
  readonly code: string;
  readonly error: string;
  readonly state: string;
}

/** Codes come back in the query, tokens in the fragment, which no server sees. */
export function readAnswer(address: string): ProviderAnswer {
  const { hash, search } = new URL(address);
  const values = new URLSearchParams(`${search.slice(1)}&${hash.slice(1)}`);
  const value = (name: string) => values.get(name) ?? '';
  return {
    code: value('code') || value('id_token'),
    error: value('error_description') || value('error'),
    state: value('state'),
  };
}

export interface ProviderPage {
  readonly address: string;
  /** Where it leads back to. */
  readonly returnAddress: string;
  /** What to say when a phone can't load it. */
  readonly failure: string;
}

/** Shows a provider's page in a window of its own, which closes with the subscription. */
export function openProvider(device: Device, page: ProviderPage): Observable<ProviderAnswer> {
  return device.isPhone ? besideApp(device, page) : inPopUp(page);
}

/**
 * Opens the provider's page in a window. The page that this leads back to hands the answer over.
 */
function inPopUp({ address }: ProviderPage): Observable<ProviderAnswer> {
  return new Observable((answers) => {
    const popUp = window.open(address, 'abc', 'popup,width=600,height=700');
    // No event tells that somebody has closed it.
    const watch = setInterval(() => {
      if (popUp?.closed === false) return;
      answers.error(new Error(popUp ? 'PROVIDER_CLOSED' : 'PROVIDER_BLOCKED'));
    }, 300);
    window.oAuthResponse = (code, _, error, state) => {
      answers.next({ code, error, state });
      answers.complete();
    };
    return () => {
      clearInterval(watch);
      window.oAuthResponse = undefined;
      popUp?.close();
    };
  });
}

/** Opens the provider's page on a phone, and reads the answer from the address it leads to. */
function besideApp(device: Device, { address, failure, returnAddress }: ProviderPage) {
  return new Observable<ProviderAnswer>((answers) => {
    const opened = device.openWindow(address, (event, url) => {
      if (event === 'exit') answers.error(new Error('PROVIDER_CLOSED'));
      if (event === 'loaderror') answers.error(new Error(failure));
      if (event !== 'loadstop' || !url.startsWith(returnAddress)) return;
      void opened.run(markPhone);
      const answer = readAnswer(url);
      if (!answer.code && !answer.error) return;
      answers.next(answer);
      answers.complete();
    });
    return () => opened.close();
  });
}

/** Tells the tenant's page, which may be an older one, that an app waits for the answer. */
export const markPhone = `localStorage.setItem('response', 'no'); localStorage.setItem('isMObile', 'yes');`;
