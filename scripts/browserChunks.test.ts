/*
 * Runs `mergeChunks` on a small made-up program and executes the resulting code, so the tests see
 * which files each lazy import would really load. `define` writes the modules, `makeChunk` wraps
 * them as files, and `readNeeds` runs a file's code to read its tables back.
 */
import { runInNewContext } from 'node:vm';
import { expect, test } from 'vitest';
import { type Chunk, mergeChunks } from './browserChunks.ts';

/**
 * The digit must be hexadecimal: names are only shortened if they end in 32 such digits, of which
 * the first twelve stay.
 */
const content = (digit: string) => digit.repeat(32);
const nameOf = (name: string) => `_expo/static/js/web/${name}.js`;
const home = nameOf(`Home-${content('a')}`);
const shared = nameOf(`__shared-0123456789abcdef-${content('b')}`);
const workers = nameOf(`families-${content('c')}`);
const forWorkers = nameOf(`__shared-fedcba9876543210-${content('d')}`);

/**
 * `paths` has to come last and the call has to end its line, or the pattern for tables of lazy
 * imports won't match.
 */
const define = (id: number, needs: Record<number, string[]> = {}) => {
  const paths = Object.entries(needs).map(([target, files]) => [target, files.map((file) => `/${file}`)]);
  return `__d(function(){},${id},${JSON.stringify({ 0: 7, paths: Object.fromEntries(paths) })});`;
};
const makeChunk = (filename: string, source: string, metadata: Chunk['metadata'] = {}): Chunk => ({
  filename,
  type: 'js',
  metadata,
  source,
});

/**
 * Returns the files that a browser loads for each lazy import, keyed by the ids of the importing and the imported
 * module.
 */
function readNeeds(code = ''): Record<number, Record<number, string[]>> {
  const needs: Record<number, Record<number, string[]>> = {};
  const __d = (_: unknown, id: number, { paths }: { paths: Record<number, string[]> }) => {
    needs[id] = paths;
  };
  // The first table in a file stores `$chunks` on `self`, and later ones call it as a global, so
  // both must be the same object.
  const page: Record<string, unknown> = { __d };
  page.self = page;
  runInNewContext(code, page);
  return JSON.parse(JSON.stringify(needs));
}

/**
 * `shared` is in both lists, so it stays a separate file. Only `workers` and `forWorkers` are
 * joined.
 */
const entryChunks = {
  '/app/src/app/entry/App.tsx': [shared],
  '/app/src/app/store/families.ts': [workers, shared, forWorkers],
};
const program = [
  makeChunk(
    nameOf(`index-${content('e')}`),
    `${define(1, { 11: [home, shared], 12: [shared] })}\n${define(2)}`,
    {
      entryChunks,
    },
  ),
  makeChunk(home, define(11, { 13: [workers, shared, forWorkers], 14: [home, forWorkers] })),
  makeChunk(shared, define(12)),
  makeChunk(workers, define(13)),
  makeChunk(forWorkers, define(14)),
];

test('after merging, each lazy import finds its module, and the files of the sagas are one file', () => {
  const files = mergeChunks(program);
  const findFile = (start: string) =>
    files.find(({ filename }) => filename.startsWith(nameOf(start).slice(0, -3)));
  const address = (start: string) => `/${findFile(start)?.filename}`;
  expect(files).toHaveLength(4);
  expect(readNeeds(findFile('index')?.source)).toEqual({
    1: { 11: [address('Home'), address('shared')], 12: [address('shared')] },
    2: {},
  });
  // Module 13 needed three files. Two of them now have the same address, which is listed once.
  expect(readNeeds(findFile('Home')?.source)).toEqual({
    11: { 13: [address('workers'), address('shared')], 14: [address('Home'), address('workers')] },
  });
  expect(Object.keys(readNeeds(findFile('workers')?.source))).toEqual(['13', '14']);
});

test('browsers compile files while they load them, except the program, the first screens and libraries', () => {
  // Padding takes the file over the limit of 150,000 characters for compiling on load.
  const library = makeChunk(nameOf(`library-${content('f')}`), define(15).padEnd(200_000));
  const others = mergeChunks([...program, library]).filter(
    ({ source }) => !source.startsWith('//# allFunctionsCalledOnLoad\n__d('),
  );
  expect(others.map(({ filename }) => filename)).toEqual(
    ['index-eeeeeeeeeeee', 'shared-bbbbbbbbbbbb', 'library-ffffffffffff'].map(nameOf),
  );
});

test('with source maps, no files are joined and no lines move', () => {
  const map = { ...makeChunk(`${home}.map`, '{}'), type: 'map' };
  const files = mergeChunks([...program, map]);
  const countLines = ({ source }: Chunk) => source.split('\n').length;
  expect(files.map(countLines)).toEqual([...program, map].map(countLines));
});
