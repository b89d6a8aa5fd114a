/** The push service in a browser, once its script has arrived. */
export interface WebPush {
  /** Asks the user for permission; answers his id there, or null. */
  start(appId: string): Promise<string | null>;
  onPermissionChange(told: (playerId: string | null) => void): void;
}

/** The web analytics library's one function: a command and its values. */
export type AnalyticsCommand = (command: string, ...values: unknown[]) => void;

/** Ends a session after a fixed time, and warns before; all times are in milliseconds. */
export interface SessionTimeout {
  init(
    warnAfter: number,
    redirAfter: number,
    validUpTo: unknown,
    unused: unknown,
    title: string,
    message: string,
  ): void;
  getvalidUpTo(): unknown;
}

declare global {
  /** What the start page offers. Each function loads its script once; absent where none is. */
  interface Window {
    loadPushSdk?: () => Promise<WebPush>;
    loadGAScript?: (version: number) => Promise<void>;
    loadGTMScript?: (container: string) => Promise<void>;
    ganalytics?: AnalyticsCommand;
    /** What the analytics library is to call its function. */
    GoogleAnalyticsObject?: string;
    dataLayer?: object[];
    /** The app's own. */
    SessionTimeoutService?: SessionTimeout;
  }
}
