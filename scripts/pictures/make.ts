/*
 * Turns the picture sets into SVG files, the animations into Lottie JSON, and adds TypeScript
 * tables that import them by name. `drawAll` builds everything in memory as a map from path to
 * text, so importing this module writes nothing. Only running it directly brings `FOLDER` in line
 * with that map, and this deletes files the map doesn't hold: nothing made by hand can be kept
 * there.
 */
import { mkdirSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import { withSlashes } from '../slashes.ts';
import { type Picture, toSvg } from './kit/drawing.ts';
import { toLottie } from './kit/lottie.ts';
import type { Film } from './kit/motion.ts';
import { animations } from './sets/animations.ts';
import { appliances } from './sets/appliances.ts';
import { errors } from './sets/errors.ts';
import { heroes, illustrations } from './sets/illustrations.ts';
import { probes } from './sets/probes.ts';
import { screens } from './sets/screens.ts';

/** Where the pictures of the app lie. */
export const FOLDER = fileURLToPath(new URL('../../src/assets/pictures', import.meta.url));

/** Each collection becomes a folder and a table of its names: `src/assets/pictures/probes.ts`. */
export const collections: Record<string, Record<string, Picture>> = {
  appliances,
  errors,
  heroes,
  illustrations,
  probes,
  screens,
};

/** Every file by its path below `FOLDER`. */
export function drawAll(): Map<string, string> {
  const files = new Map<string, string>();
  for (const [collection, pictures] of Object.entries(collections)) {
    // Sorted, so that reordering a set doesn't change the table.
    const names = Object.keys(pictures).sort();
    for (const name of names) files.set(`${collection}/${name}.svg`, toSvg(pictures[name] as Picture));
    // Makes an identifier for the import: `TV12-PR-01` becomes `_TV12_PR_01`. The leading
    // underscore allows names that begin with a digit. Within a collection, names must differ in
    // more than their punctuation.
    const variable = (name: string) => `_${name.replace(/\W/g, '_')}`;
    files.set(
      `${collection}.ts`,
      [
        '// Written by scripts/pictures/make.ts.',
        ...names.map((name) => `import ${variable(name)} from './${collection}/${name}.svg';`),
        '',
        `export const ${collection} = {`,
        ...names.map((name) => `  '${name}': ${variable(name)},`),
        '} as const;',
        '',
      ].join('\n'),
    );
  }
  const names = Object.keys(animations).sort();
  for (const name of names)
    files.set(`animations/${name}.json`, `${JSON.stringify(toLottie(name, animations[name] as Film))}\n`);
  // The names are written as keys without quotes, so an animation's name must be a valid
  // identifier.
  files.set(
    'animations.ts',
    [
      '// Written by scripts/pictures/make.ts.',
      '/** Each is fetched when it is first called for. */',
      'export const animations = {',
      ...names.map((name) => `  ${name}: () => import('./animations/${name}.json'),`),
      '};',
      '',
    ].join('\n'),
  );
  return files;
}

/** The files that lie in the folder now. */
export const listFiles = (): string[] =>
  readdirSync(FOLDER, { recursive: true, withFileTypes: true })
    // Macs leave hidden files wherever somebody has looked.
    .filter((entry) => entry.isFile() && !entry.name.startsWith('.'))
    .map((entry) => withSlashes(relative(FOLDER, join(entry.parentPath, entry.name))));

if (import.meta.main) {
  const files = drawAll();
  // Must come before `listFiles`, which throws if the folder doesn't exist.
  mkdirSync(FOLDER, { recursive: true });
  // Removes what is left of renamed or dropped pictures. Hidden files stay, because `listFiles`
  // skips them.
  for (const path of listFiles()) if (!files.has(path)) rmSync(join(FOLDER, path));
  for (const [path, text] of files) {
    mkdirSync(dirname(join(FOLDER, path)), { recursive: true });
    writeFileSync(join(FOLDER, path), text);
  }
  console.log(`${files.size} files in ${relative(process.cwd(), FOLDER)}`);
}
