/** The push service's script in a browser. */
export interface WebPush {
  /** Asks the user for permission. Resolves with his id at the push service, or null. */
  start(appId: string): Promise<string | null>;
  onPermissionChange(told: (playerId: string | null) => void): void;
}

/** The function of the web analytics library, which takes a command and its values. */
export type AnalyticsCommand = (command: string, ...values: unknown[]) => void;

/**
 * Warns users before their session ends, and ends it after a fixed time. All times are in
 * milliseconds.
 */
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
  /** Functions of the start page, each of which loads a script once. Other pages lack them. */
  interface Window {
    loadPushSdk?: () => Promise<WebPush>;
    loadGAScript?: (version: number) => Promise<void>;
    loadGTMScript?: (container: string) => Promise<void>;
    ganalytics?: AnalyticsCommand;
    /** The name under which the analytics library defines its function. */
    GoogleAnalyticsObject?: string;
    dataLayer?: object[];
    /** The app's own service, which ends sessions. */
    SessionTimeoutService?: SessionTimeout;
  }
}
