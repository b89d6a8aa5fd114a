import { DOCUMENT, inject, Service } from '@angular/core';

interface LoadedScript {
  readonly src: string;
  /** Whether the script has arrived. */
  readonly loaded: boolean;
}

/** Adds outside services' scripts to the page; the client's own code needs none. */
@Service()
export class ScriptLoaderService {
  private readonly document = inject(DOCUMENT);
  private readonly scripts = new Map<string, Promise<LoadedScript>>();

  /** Adds scripts. Resolves when all have run or failed. */
  loadScripts(
    selector: string,
    sources: readonly string[],
    skipLoaded = false,
  ): Promise<LoadedScript[]> {
    return Promise.all(sources.map((src) => this.loadScript(selector, src, skipLoaded)));
  }

  /** Adds scripts again, also those that have run. */
  load(selector: string, ...sources: readonly string[]): Promise<LoadedScript[]> {
    return this.loadScripts(selector, sources);
  }

  /**
   * Adds a script. One that is loaded, or on its way, is added again only when `skipLoaded` is
   * false.
   */
  loadScript(selector: string, src: string, skipLoaded = false): Promise<LoadedScript> {
    const known = this.scripts.get(src);
    if (known && skipLoaded) return known;
    const loading = this.add(selector, src);
    this.scripts.set(src, loading);
    void loading.then(({ loaded }) => loaded || this.scripts.delete(src));
    return loading;
  }

  private add(selector: string, src: string): Promise<LoadedScript> {
    const script = this.document.createElement('script');
    script.async = false; // they run in the order in which they were asked for
    script.src = src;
    const settled = new Promise<LoadedScript>((resolve) => {
      script.onload = () => resolve({ src, loaded: true });
      script.onerror = () => resolve({ src, loaded: false });
    });
    (this.document.querySelector(selector) ?? this.document.body).append(script);
    return settled;
  }
}
