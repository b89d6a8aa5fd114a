import type { AppSessionObject } from '#core/app-session-object';

/** Whether the user has a module. Without a list of modules he has all. */
export function hasModule(session: AppSessionObject, name: string): boolean {
  const modules = session.getUserModules();
  return !modules.length || modules.some(({ Name }) => Name.toUpperCase() === name);
}
