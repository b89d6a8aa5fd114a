type Operation = (...values: never[]) => Promise<unknown>;

/** An object whose operations all go through one function, by name and values. */
export function relay<Operations extends Record<keyof Operations, Operation>>(
  call: (name: keyof Operations, values: never[]) => Promise<unknown>,
): Operations {
  return new Proxy({} as Operations, {
    get: (_, name) =>
      name === 'then' // asked for when somebody awaits the object itself
        ? undefined
        : (...values: never[]) => call(name as keyof Operations, values),
  });
}
