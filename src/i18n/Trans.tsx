import { cloneElement, Fragment, type ReactElement } from 'react';
import type { Translate } from './i18n';
import type { KnownKey, Namespace } from './keys';
import type { TextValues } from './translator';

interface Props<N extends Namespace, P extends string, K extends string> {
  t: Translate<N, P>;
  i18nKey: KnownKey<K, N, P>;
  values?: TextValues;
  count?: number;
  context?: string | number;
  /**
   * The element at index N renders the text between the tags `<N>` and `</N>`, with the element's style and press
   * handler.
   */
  components: ReactElement[];
}

/**
 * A translated text with parts that look or act differently, such as a link or a highlighted time. Put it inside a
 * `Text`.
 */
export function Trans<N extends Namespace, P extends string, K extends string>(props: Props<N, P, K>) {
  const { t, i18nKey, values, count, context, components } = props;
  const runs = t.runs(i18nKey, { count, context, ...values });
  return runs.map(({ text, tag }, index) => {
    const element = tag === undefined ? undefined : components[tag];
    // Use the position as React key, because the parts of a text have no id.
    const key = String(index);
    return element ? cloneElement(element, { key }, text) : <Fragment key={key}>{text}</Fragment>;
  });
}
