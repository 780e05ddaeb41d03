/*
 * Checks that the picture files on disk equal what the code generates now, and that their names
 * stay unique once flattened.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createPictureFiles, listFiles, PICTURES_FOLDER } from './make.ts';

const files = createPictureFiles();

test('the files match the code: after a change run `node scripts/pictures/make.ts`', () => {
  // Compared first, so a missing file shows up as a missing name and not as a read error below.
  expect(listFiles().sort()).toEqual([...files.keys()].sort());
  const outdated = [...files].filter(
    ([path, text]) => readFileSync(join(PICTURES_FOLDER, path), 'utf8') !== text,
  );
  expect(outdated.map(([path]) => path)).toEqual([]);
});

test('no two pictures have the same name on Android, which keeps only small letters, digits and _', () => {
  const names = [...files.keys()].map((path) =>
    path
      .toLowerCase()
      .replaceAll('/', '_')
      .replace(/[^a-z0-9_]/g, ''),
  );
  // Keeps only later repeats: `a/b.svg` and `a_b.svg` both become `a_bsvg`.
  expect(names.filter((name, i) => names.indexOf(name) !== i)).toEqual([]);
});
