/*
 * What stands in the place of the phone's native code. Only what the app can't do without has an answer of its own; all
 * other calls are taken and do nothing.
 */

export type Members = Record<string, unknown>;

export const nothing = () => undefined;
export const subscription = { remove: nothing };

/** An object that has every member: those given, and functions that do nothing. */
export function pretend(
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

/** Modules of development builds and of libraries that the app doesn't have, which others ask for. */
export const isMissing = (name: string) => /^(DevSettings|EXDev|ExpoGo|ExpoObserve|ExpoUpdates)/.test(name);
