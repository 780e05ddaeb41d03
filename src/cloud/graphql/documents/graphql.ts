import type { DocumentNode } from 'graphql';
import { documents } from './define';
import { print } from './print';
import './baskets';
import './cookingHistory';
import './sharing';
import './sharingEvents';
import './profiles';

type Documents = typeof import('./baskets') &
  typeof import('./cookingHistory') &
  typeof import('./sharing') &
  typeof import('./sharingEvents') &
  typeof import('./profiles');

type Kind = 'query' | 'mutation' | 'subscription';
type TextOf<Name extends string> = `\n  ${Kind} ${Name}${'(' | ' '}${string}`;

/** Type of the document whose operation begins with the given text. */
type DocumentOf<Text extends string> = {
  [Key in keyof Documents]: Key extends `${infer Name}Document`
    ? Text extends TextOf<Name | Uncapitalize<Name>>
      ? Documents[Key]
      : never
    : never;
}[keyof Documents];

/** Documents, keyed by their text. Undefined until the first call of `graphql`: the app starts without these texts. */
let documentsByText: Map<string, DocumentNode> | undefined;

/**
 * Returns the document of an operation by its complete text, without parsing. Empty if the text differs, even by a
 * space.
 */
export function graphql<const Text extends string>(text: Text): DocumentOf<Text> {
  documentsByText ??= new Map([...documents].map(([definition, document]) => [print(definition), document]));
  return (documentsByText.get(text) ?? {}) as DocumentOf<Text>;
}
