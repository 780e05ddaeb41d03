import { globSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { IconList } from '@/assets/icons/iconList';
import { illustrationImages } from '@/assets/illustrations/illustrationImages';
import { animations } from '@/assets/pictures/animations';
import { heroes } from '@/assets/pictures/heroes';

/**
 * Patterns that find picture names in the code. The compiler can't check all of them, because some properties accept
 * any text.
 */
const places = [
  { use: /<Animation\b[^>]*?\bname=\{?['"]([^'"]+)/g, known: animations },
  { use: /<Illustration\b[^>]*?\bname=\{?['"]([^'"]+)/g, known: heroes },
  { use: /<DeprecatedIllustration\b[^>]*?\bname=\{?['"]([^'"]+)/g, known: illustrationImages },
  { use: /\billustration(?:=\{?|: )['"]([^'"]+)/g, known: illustrationImages },
  { use: /\bheroIcon(?:=\{?|: )['"]([^'"]+)/g, known: { ...IconList, ...heroes, ...animations } },
];

test('every picture that the code names exists', () => {
  const missing = globSync('src/**/*.{ts,tsx}', { exclude: ['src/**/*.test.*'] }).flatMap((file) => {
    const text = readFileSync(file, 'utf8');
    return places.flatMap(({ use, known }) =>
      [...text.matchAll(use)]
        .filter(([, name = '']) => !Object.hasOwn(known, name))
        .map(([, name]) => `${name} in ${file}`),
    );
  });
  expect(missing).toEqual([]);
});
