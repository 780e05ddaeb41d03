import { findDocument } from './define';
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

/** The typed document of the operation that a text begins with. */
type DocumentOf<Text extends string> = {
  [Key in keyof Documents]: Key extends `${infer Name}Document`
    ? Text extends TextOf<Name | Uncapitalize<Name>>
      ? Documents[Key]
      : never
    : never;
}[keyof Documents];

/**
 * The prepared document of an operation, by its complete source text; nothing is parsed. A text that differs by as
 * much as a blank gets an empty record.
 */
export function graphql<const Text extends string>(text: Text): DocumentOf<Text> {
  return (findDocument(text) ?? {}) as DocumentOf<Text>;
}
