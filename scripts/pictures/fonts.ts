import { copyFileSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { EXTRA_WORD_SPACING } from '../../src/ui/design/tokens/typography.ts';

/**
 * Makes the fonts for phones, with wider spaces. In browsers the CSS property `word-spacing` widens the spaces, but
 * phones don't support it. After updating the font's package, run this and commit the files.
 */
const PACKAGE = 'node_modules/@expo-google-fonts/figtree';
const FOLDER = 'src/assets/fonts';
const fonts = { Regular: '400Regular', Medium: '500Medium', Bold: '700Bold' };

const BLANKS = [0x20, 0xa0];

/** Widens the space characters of an OpenType font. The file begins with a directory of its tables. */
function widenBlanks(file: Uint8Array): Uint8Array {
  const data = new DataView(file.slice().buffer);
  const entries = Array.from({ length: data.getUint16(4) }, (_, index) => 12 + 16 * index);
  function find(name: string) {
    const tag = [...name].reduce((sum, letter) => sum * 256 + letter.charCodeAt(0), 0);
    const entry = entries.find((at) => data.getUint32(at) === tag);
    if (entry === undefined) throw new Error(`The font has no table ${name}`);
    return { entry, start: data.getUint32(entry + 8), length: data.getUint32(entry + 12) };
  }
  const sum = (start: number, length: number) => {
    let total = 0;
    for (let at = start; at < start + length; at += 4) total = (total + data.getUint32(at)) >>> 0;
    return total;
  };

  const [head, metrics, characters] = [find('head'), find('hmtx'), find('cmap')];
  const unitsPerEm = data.getUint16(head.start + 18);
  for (const glyph of new Set(BLANKS.map((code) => findGlyph(data, characters.start, code)))) {
    const at = metrics.start + 4 * glyph;
    data.setUint16(at, data.getUint16(at) + Math.round(EXTRA_WORD_SPACING * unitsPerEm));
  }
  data.setUint32(metrics.entry + 4, sum(metrics.start, metrics.length));
  data.setUint32(head.start + 8, 0);
  data.setUint32(head.start + 8, (0xb1b0afba - sum(0, data.byteLength)) >>> 0);
  return new Uint8Array(data.buffer);
}

/** Returns the index of a character's glyph, from the `cmap` subtable of format 4, which every font has. */
function findGlyph(data: DataView, start: number, code: number): number {
  const tables = Array.from(
    { length: data.getUint16(start + 2) },
    (_, index) => start + data.getUint32(start + 8 + 8 * index),
  );
  const table = tables.find((at) => data.getUint16(at) === 4);
  if (table === undefined) throw new Error('The font has no table of segments');
  const size = data.getUint16(table + 6);
  let end = table + 14;
  while (data.getUint16(end) < code) end += 2;
  const [first, delta, range] = [end + size + 2, end + 2 * size + 2, end + 3 * size + 2];
  const offset = data.getUint16(range);
  const glyph = offset ? data.getUint16(range + offset + 2 * (code - data.getUint16(first))) : code;
  return (glyph + data.getUint16(delta)) & 0xffff;
}

mkdirSync(FOLDER, { recursive: true });
for (const [name, folder] of Object.entries(fonts)) {
  const file = readFileSync(`${PACKAGE}/${folder}/Figtree_${folder}.ttf`);
  writeFileSync(`${FOLDER}/${name}.ttf`, widenBlanks(file));
}
copyFileSync(`${PACKAGE}/LICENSE_FONT`, `${FOLDER}/LICENSE`);
