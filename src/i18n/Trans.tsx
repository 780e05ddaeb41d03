import { cloneElement, Fragment, type ReactElement } from 'react';
import type { Translate } from './i18n';
import type { KnownKey, Namespace } from './keys';
import type { Values } from './translator';

interface Props<N extends Namespace, P extends string, K extends string> {
  t: Translate<N, P>;
  i18nKey: KnownKey<K, N, P>;
  values?: Values;
  count?: number;
  context?: string | number;
  /** Element N draws what stands between the tags `<N>` and `</N>`, with its own style and press. */
  components: ReactElement[];
}

/** A text with parts that look or act differently, as a link or a highlighted time. Stands inside a text view. */
export function Trans<N extends Namespace, P extends string, K extends string>(props: Props<N, P, K>) {
  const { t, i18nKey, values, count, context, components } = props;
  const runs = t.runs(i18nKey, { count, context, ...values });
  return runs.map(({ text, tag }, index) => {
    const element = tag === undefined ? undefined : components[tag];
    // A text's runs have no other identity than their place.
    const key = String(index);
    return element ? cloneElement(element, { key }, text) : <Fragment key={key}>{text}</Fragment>;
  });
}
