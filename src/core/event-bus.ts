import { Service } from '@angular/core';
import type { TranslateService } from '@ngx-translate/core';

/** The app-wide events, each with its payload. */
export interface AppEvents {
  domainLoaded: [domainID: string];
  switchDomainModel: [businessModel: string];
  switchProtocol: [protocol: 'http:' | 'https:'];
  changeLanguage: [{ readonly lngcode: string; readonly translate: TranslateService }];
  checkForThirdParty: [partnerName: string];
  signOut: [];
  signIn: [];
  /** A mandatory update was found: the user's offline data goes. */
  clearUserData: [];
  eraseUserofflineData: [domainID: string, userID: string];
  /** This device or account is no longer valid. */
  logoutDevice: [];
  'network:online': [];
  'network:offline': [];
  'serach:backbutton': [];
  afterDownloadFile: [];
}

type Handler<Name extends keyof AppEvents> = (...payload: AppEvents[Name]) => void;

/** Tells everybody what happened, at once and in the order in which they subscribed. */
@Service()
export class EventBus {
  private readonly handlers = new Map<keyof AppEvents, Handler<never>[]>();

  publish<Name extends keyof AppEvents>(name: Name, ...payload: AppEvents[Name]): void {
    for (const handler of [...(this.handlers.get(name) ?? [])]) {
      try {
        (handler as unknown as Handler<Name>)(...payload);
      } catch (error) {
        console.error(`A handler of "${name}" failed:`, error);
      }
    }
  }

  subscribe<Name extends keyof AppEvents>(name: Name, handler: Handler<Name>): void {
    this.handlers.set(name, [...(this.handlers.get(name) ?? []), handler]);
  }

  /** Removes the handler once; without one, all handlers of that name. */
  unsubscribe<Name extends keyof AppEvents>(name: Name, handler?: Handler<Name>): void {
    const handlers = [...(this.handlers.get(name) ?? [])];
    if (handler) handlers.splice(handlers.indexOf(handler) >>> 0, 1);
    this.handlers.set(name, handler ? handlers : []);
  }
}
