import type { english } from './english';
import type { TextEntry } from './translator';

/*
 * The compiler checks the keys of texts: t('titel') doesn't compile if no table has that key. Keys built from values,
 * such as t(`step_${number}`), can't be checked and always compile.
 */

type Tables = typeof english;
export type Namespace = keyof Tables;

/**
 * The type of a key that the tables contain: the key itself, or `never` if there is no matching entry under the
 * namespace and prefix. Each member of a union is checked on its own.
 */
export type KnownKey<
  K extends string,
  N extends Namespace,
  P extends string,
  Wanted = string,
> = K extends unknown ? ([Extract<EntryAt<K, N, P>, Wanted>] extends [never] ? never : K) : never;

/** Type of the entry under a key: a text, a list or a record. */
export type EntryAt<K extends string, N extends Namespace, P extends string> =
  IsOpen<K> extends true
    ? TextEntry
    : K extends `${infer Named}:${infer Path}`
      ? Find<Tables, `${Named}.${Path}`>
      : IsOpen<P> extends true
        ? TextEntry
        : Find<Tables[N], P extends '' ? K : `${P}.${K}`>;

/** True for `string` and for template types such as `step_${number}`, whose exact text the compiler doesn't know. */
type IsOpen<K extends string> = Record<never, never> extends Record<K, 1> ? true : false;

type Find<T, Path extends string> = Path extends `${infer Group}.${infer Rest}`
  ? Group extends keyof T
    ? Find<T[Group], Rest>
    : never
  : Path extends keyof T
    ? T[Path]
    : // The tables may only have variants of the key, such as `title_one`. The call's `count` or `context` selects one.
      T[Extract<keyof T, `${Path}_${string}`>];
