import { Directionality } from '@angular/cdk/bidi';
import { HttpClient } from '@angular/common/http';
import { inject, Service, signal } from '@angular/core';
import {
  NavigationCancel,
  NavigationError,
  type Event as NavigationStep,
  Router,
  RoutesRecognized,
} from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import type { NzI18nInterface } from 'ng-zorro-antd/i18n';
import { firstValueFrom } from 'rxjs';
import { languages } from '#protocol/languages';
import { pathSide } from '#protocol/page-address';
import { enAppSession } from '#protocol/session-keys';
import { takeAhead } from './ahead';
import { AppSessionObject } from './app-session-object';
import { EncryptedStorage } from './encrypted-storage';
import { EventBus } from './event-bus';
import { pageSide } from './page-address';
import { injectSay } from './say';

type Texts = Record<string, string>;

/** Chooses the language of the interface and tells everybody when it has changed. */
@Service()
export class MultiLingualService {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly directionality = inject(Directionality);
  private readonly encryptedStorage = inject(EncryptedStorage);
  private readonly events = inject(EventBus);
  private readonly http = inject(HttpClient);
  private readonly say = injectSay();
  private readonly translate = inject(TranslateService);

  private readonly files = new Map<string, Promise<unknown>>();
  private side = pageSide();
  /**
   * The language that was chosen last. Texts of an earlier choice that arrive later are ignored.
   */
  private wanted = '';
  /** What tables, lists and pickers say; undefined for English, which they bring along. */
  readonly controls = signal<NzI18nInterface | undefined>(undefined);

  constructor() {
    inject(Router).events.subscribe((step) => this.followSide(step));
  }

  /** Takes up the stored choice. Fails only when not even the English texts can be had. */
  initLanguage(): Promise<TranslateService> {
    return this.changeLanguage(this.appSessionObject.text(enAppSession.defaultLanguage));
  }

  /** The administration is always in English; there the user's choice stays as it was. */
  async changeLanguage(code: string): Promise<TranslateService> {
    const isKnown = this.side === 'user' && Object.hasOwn(languages, code);
    const wanted = (this.wanted = isKnown ? code : 'en');
    if (this.side === 'user') {
      this.encryptedStorage.set(enAppSession.defaultLanguage, wanted);
    }
    const [used, controls] = await Promise.all([this.loadTexts(wanted), this.loadControls(wanted)]);
    if (this.wanted === wanted) this.use(used, used === wanted ? controls : undefined);
    return this.translate;
  }

  /** The language whose texts are there: the one asked for, else English. */
  private async loadTexts(code: string): Promise<string> {
    try {
      this.translate.setTranslation(code, await this.file<Texts>(`${code}.json`));
      return code;
    } catch (error) {
      if (code === 'en') throw error;
      console.warn(`No texts in "${code}"`);
      return this.loadTexts('en');
    }
  }

  /**
   * Loads the texts of tables, lists and pickers; undefined for languages in which they have none.
   */
  private async loadControls(code: string): Promise<NzI18nInterface | undefined> {
    if (languages[code] === 'en') return undefined;
    return this.file<NzI18nInterface>(`controls/${code}.json`).catch(() => undefined);
  }

  /** Each file is requested once; one that could not be had is asked for again next time. */
  private file<Content extends object>(name: string): Promise<Content> {
    const known = this.files.get(name) as Promise<Content> | undefined;
    if (known) return known;
    const path = `/assets/i18n/${name}`;
    const reply = takeAhead<Content>(path) ?? firstValueFrom(this.http.get<Content>(path));
    const loading = reply.then((file) => {
      if (Object(file) !== file) throw new Error(`${name} holds no texts`);
      return file;
    });
    this.files.set(name, loading);
    loading.catch(() => this.files.delete(name));
    return loading;
  }

  private use(code: string, controls: NzI18nInterface | undefined): void {
    const standard = languages[code] ?? 'en';
    this.translate.use(code);
    this.controls.set(controls);
    this.dressPage(code, standard);
    this.events.publish('changeLanguage', { lngcode: code, translate: this.translate });
  }

  /** Tenants' stylesheets know the page by its language; classes of earlier ones stay. */
  private dressPage(code: string, standard: string): void {
    const page = document.documentElement;
    const direction = ['ar', 'he'].includes(code) ? 'rtl' : 'ltr';
    page.lang = standard;
    page.dir = direction;
    page.classList.remove('ltr', 'rtl');
    page.classList.add(direction, code);
    this.directionality.valueSignal.set(direction);
    this.directionality.change.emit(direction);
    const wait = document.getElementById('plzWait');
    if (wait) wait.textContent = this.say('Please Wait');
  }

  /** Changes the language on the way into the administration, which is English, and out of it. */
  private followSide(step: NavigationStep): void {
    const isRefused = step instanceof NavigationCancel || step instanceof NavigationError;
    if (!isRefused && !(step instanceof RoutesRecognized)) return;
    const [path = ''] = isRefused ? [] : step.urlAfterRedirects.split(/[?#]/);
    const side = isRefused ? pageSide() : pathSide(path);
    if (side === this.side) return;
    this.side = side;
    this.initLanguage().catch((error: unknown) => console.warn('The language stays:', error));
  }
}
