/** Safari and iOS 17.0 to 17.3 lack it; the PDF library needs it, in the page and in its worker. */
function withResolvers<Value>(): PromiseWithResolvers<Value> {
  const made = {} as PromiseWithResolvers<Value>;
  made.promise = new Promise<Value>((resolve, reject) => Object.assign(made, { resolve, reject }));
  return made;
}
if (!('withResolvers' in Promise)) Object.assign(Promise, { withResolvers });
