declare global {
  interface Window {
    /** Replies by path, which the start page asked for while the app's code was on its way. */
    ahead?: Record<string, Promise<unknown>>;
  }
}

export {};
