/* Fakes of the phone's native code. Only calls whose result the app needs return something. All others do nothing. */

export type Members = Record<string, unknown>;

export const doNothing = () => undefined;
export const subscription = { remove: doNothing };

/**
 * Returns an object that seems to have every member: the given ones, and for all other names functions that do nothing.
 */
export function createFake(
  members: Members = {},
  missing: (name: string) => unknown = () => async () => undefined,
) {
  return new Proxy(members, {
    has: () => true,
    get: (_, name) =>
      typeof name === 'symbol' || name === 'then' || name in members
        ? members[name as string]
        : missing(name),
  });
}

/**
 * Whether the released app lacks this native module: it belongs to development builds, or to libraries that the app
 * doesn't use. Some libraries check for such modules, so the fakes must not have them.
 */
export const isMissingNativeModule = (name: string) =>
  /^(DevSettings|EXDev|ExpoGo|ExpoObserve|ExpoUpdates)/.test(name);
