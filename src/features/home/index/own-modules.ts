import type { AppSessionObject } from '#core/app-session-object';

/** Whether the user has the module; who has no list of them has them all. */
export function hasModule(session: AppSessionObject, name: string): boolean {
  const modules = session.getUserModules();
  return !modules.length || modules.some(({ Name }) => Name.toUpperCase() === name);
}
