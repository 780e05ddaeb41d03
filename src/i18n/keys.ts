import type { english } from './english';
import type { Entry } from './translator';

/*
 * Keys are checked where they are written: t('titel') doesn't compile when no table has it. A key that is built from
 * values, as t(`step_${number}`), can't be checked and passes.
 */

type Tables = typeof english;
export type Namespace = keyof Tables;

/** The key itself when the tables have such an entry under a binding's namespace and prefix, else nothing. Of several keys each. */
export type KnownKey<
  K extends string,
  N extends Namespace,
  P extends string,
  Wanted = string,
> = K extends unknown ? ([Extract<EntryAt<K, N, P>, Wanted>] extends [never] ? never : K) : never;

/** What the tables hold under a key: a text, a list or a record. */
export type EntryAt<K extends string, N extends Namespace, P extends string> =
  IsOpen<K> extends true
    ? Entry
    : K extends `${infer Named}:${infer Path}`
      ? Find<Tables, `${Named}.${Path}`>
      : IsOpen<P> extends true
        ? Entry
        : Find<Tables[N], P extends '' ? K : `${P}.${K}`>;

/** True for `string` and for patterns with a part that is any text or number. */
type IsOpen<K extends string> = Record<never, never> extends Record<K, 1> ? true : false;

type Find<T, Path extends string> = Path extends `${infer Group}.${infer Rest}`
  ? Group extends keyof T
    ? Find<T[Group], Rest>
    : never
  : Path extends keyof T
    ? T[Path]
    : // The call's context or count completes the key.
      T[Extract<keyof T, `${Path}_${string}`>];
