import { globSync, readFileSync } from 'node:fs';
import { dirname, join, normalize } from 'node:path';
import { expect, test } from 'vitest';
import { withSlashes } from './slashes.ts';

/**
 * The folders of `src/`, called rooms, in the order of ARCHITECTURE.md. A room may only import from those above it in
 * that list.
 */
const rooms = [
  ...readFileSync('ARCHITECTURE.md', 'utf8').matchAll(/^ {2}([a-z]\w*(?:\/[a-z]\w*)?)\/ {2,}/gim),
].map(([, name = '']) => name);

const roomOf = (path: string) => rooms.findIndex((room) => path.startsWith(`src/${room}/`));

/** Matches imports, including those of types. */
const IMPORT = /(?:from|import|import\()\s*'([@.][^']*)'/g;

function listImports(file: string): string[] {
  const text = readFileSync(file, 'utf8');
  return [...text.matchAll(IMPORT)].map(([, target = '']) =>
    target.startsWith('@/') ? `src/${target.slice(2)}` : withSlashes(normalize(join(dirname(file), target))),
  );
}

const isOfTests = (file: string) =>
  file.startsWith('src/testing/') || /\.test\.tsx?$|\/test(ing|[A-Z]\w*)\.tsx?$/.test(file);
const files = globSync('src/**/*.{ts,tsx}')
  .map(withSlashes)
  .filter((file) => !isOfTests(file));

test('every file of the app is in a room', () => {
  expect(files.filter((file) => roomOf(file) < 0)).toEqual([]);
});

test('no room imports from a room further down the list in ARCHITECTURE.md', () => {
  const wrong = files.flatMap((file) =>
    listImports(file)
      .filter((target) => roomOf(target) > roomOf(file))
      .map((target) => `${file} imports ${target}`),
  );
  expect(wrong).toEqual([]);
});
