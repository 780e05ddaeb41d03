/*
 * Checks that the hand-built documents equal what a GraphQL parser makes of their text, and that
 * `graphql` finds each by exactly that text. Importing the document modules registers their
 * documents; the tests then print, parse and look them up. The first lookup builds the index by
 * text, which later lookups reuse.
 */
import { type DocumentNode, parse } from 'graphql';
import { expect, test } from 'vitest';
import * as baskets from './baskets';
import * as cookingHistory from './cookingHistory';
import { graphql } from './graphql';
import { print } from './print';
import * as profiles from './profiles';
import * as sharing from './sharing';
import * as sharingEvents from './sharingEvents';

/**
 * Selects exports by the end of their name, `Doc` or `Document`. `cookingHistory` contributes
 * nine: five fragments and four queries.
 */
const documents = Object.entries({
  ...baskets,
  ...cookingHistory,
  ...sharing,
  ...sharingEvents,
  ...profiles,
}).filter((entry): entry is [string, DocumentNode] => /Doc(ument)?$/.test(entry[0]));

const definitionsOf = (document: DocumentNode) =>
  document.definitions.map((definition) => ('name' in definition ? definition.name?.value : undefined));

/**
 * Prints only the first definition, because `register` puts the document's own definition before
 * its fragments, and `graphql` uses that same text as the key.
 */
const textOf = ({ definitions: [definition] }: DocumentNode) =>
  definition?.kind === 'OperationDefinition' || definition?.kind === 'FragmentDefinition'
    ? print(definition)
    : '';

test('every document is found by its text, and has the same syntax tree as the parsed text', () => {
  // Catches exports that the name filter would silently skip. The number has to change whenever
  // one of these modules gains or loses a document.
  expect(documents).toHaveLength(65);
  for (const [name, document] of documents) {
    const text = textOf(document);
    const [definition] = parse(text, { noLocation: true }).definitions;
    // `toEqual` ignores properties that are undefined, so the built nodes may omit what the parser
    // leaves undefined.
    expect(document.definitions[0], name).toEqual(definition);
    // `toBe` demands the registered object itself, not an equal copy.
    expect(graphql(text), name).toBe(document);
    expect(
      text.split('\n').every((line) => line.length <= 80),
      name,
    ).toBe(true);
  }
});

/**
 * Has to match the printed form exactly, including the first line break and the indentation. The
 * arguments are on separate lines because together they would take 94 columns, over the limit of
 * 80.
 */
const getSessionsCookingHistory = `
  query GetSessionsCookingHistory($cooking_history_id: ID, $session_id: ID) {
    sessionsCookingHistory(
      cooking_history_id: $cooking_history_id
      session_id: $session_id
    ) {
      ...SessionCookingHistory
    }
  }
`;

test.each([
  [getSessionsCookingHistory, ['GetSessionsCookingHistory', 'CookingHistoryUsers', 'SessionCookingHistory']],
  [
    `
  subscription onCookLeft($cooking_history_id: ID!) {
    cookLeft(cooking_history_id: $cooking_history_id) {
      ...CookJoinOrLeave
    }
  }
`,
    ['onCookLeft', 'CookJoinOrLeave'],
  ],
  [
    `
  mutation UpdateRole(
    $permission: SharedDevicePermission!
    $shared_device_id: ID!
  ) {
    sharedDeviceUpdate(
      shared_device_id: $shared_device_id
      permission: $permission
    ) {
      shared_device_id
      status
      device_id
      permission
      requester_email
      accepter_email
      owner_id
    }
  }
`,
    ['UpdateRole'],
  ],
])('the text of an operation returns its document: %s', (text, definitions) => {
  // The operation comes first, then its fragments in the order of their definition:
  // `CookingHistoryUsers` precedes `SessionCookingHistory`, which spreads it.
  expect(definitionsOf(graphql(text))).toEqual(definitions);
});

test('a text with different white space has no document', () => {
  // Removes only the leading line break, which is already enough to miss the key.
  expect(graphql(getSessionsCookingHistory.slice(1))).toEqual({});
  expect(graphql(getSessionsCookingHistory.replace(': ID,', ':  ID,'))).toEqual({});
});

test.each([
  [
    cookingHistory.CookingHistoryUsersConnectionFragmentDoc,
    ['CookingHistoryUsersConnection', 'CookingHistoryUsers', 'CookingHistory'],
  ],
  [
    cookingHistory.GetCookingHistoryUsersDocument,
    ['GetCookingHistoryUsers', 'CookingHistoryUsers', 'CookingHistory', 'CookingHistoryUsersConnection'],
  ],
  [sharing.GetSharedDevicesDocument, ['GetSharedDevices', 'SharedDevicesDevice', 'SharedDevices']],
  [sharing.SharedDevicesFragmentDoc, ['SharedDevices', 'SharedDevicesDevice']],
  [
    profiles.GetProfilesDocument,
    ['GetProfiles', 'BasicProfile', 'ProfileRecipe', 'ProfileRecipeCard', 'Profile'],
  ],
])('a document includes all fragments that it needs, in order', (document, definitions) => {
  // The same fragment can have another place: `CookingHistoryUsersConnection` leads its own
  // document but comes last in the query's, as it was defined after the two it needs.
  expect(definitionsOf(document)).toEqual(definitions);
});
