import { createHash } from 'node:crypto';
import { withSlashes } from './slashes.ts';

/** A file of the bundler's output. */
export interface Chunk {
  filename: string;
  type: string;
  metadata: {
    /** For each module that is loaded lazily, the files that it needs. Only the program's first file has this table. */
    entryChunks?: Record<string, string[]>;
  };
  source: string;
}

const FOLDER = '/_expo/static/js/web/';

/** Screens for users who haven't logged in. */
const FIRST_SCREENS = ['app/entry/App.tsx', 'account/signIn/SignIn.tsx', 'account/signUp/SignUp.tsx'];
const WORKERS = 'app/store/families.ts';

/**
 * Joins the files of the app's sagas into one. The bundler makes about seventy: one for each part that sagas share with
 * a page. Separate files save nothing, because no page opens without the sagas.
 */
function joinWorkers<File extends Chunk>(files: readonly File[]): readonly File[] {
  // Keep the files as they are if there are source maps, which would no longer match. Only developers build with source
  // maps.
  if (files.some(({ type }) => type === 'map')) return files;
  const needs = files.flatMap(({ metadata }) => Object.entries(metadata.entryChunks ?? {}));
  const listRequiredChunks = (module: string) =>
    needs.find(([path]) => withSlashes(path).endsWith(`/src/${module}`))?.[1] ?? [];
  const early = new Set(FIRST_SCREENS.flatMap(listRequiredChunks));
  const names = listRequiredChunks(WORKERS).filter((name) => !early.has(name));
  const parts = files.filter(({ filename }) => names.includes(filename));
  const [first] = parts;
  if (!first) return files;

  const content = createHash('md5').update(names.join()).digest('hex');
  const joined = `${FOLDER.slice(1)}workers-${content}.js`;
  const toJoined = (text: string) => text.replace(new RegExp(names.join('|'), 'g'), joined);
  const others = files.filter((file) => !parts.includes(file));
  const whole = { ...first, filename: joined, source: parts.map(({ source }) => source).join('\n') };
  return [...others, whole].map((file) => ({
    ...file,
    metadata: JSON.parse(toJoined(JSON.stringify(file.metadata))),
    source: toJoined(file.source),
  }));
}

/** Matches the name of a file: "shared" or the name of a module, then the hash of its content. */
const FILE_NAME =
  /(?<=_expo\/static\/js\/web\/)(?:__(shared)-[0-9a-f]{16}|([\w.-]+?))-([0-9a-f]{12})[0-9a-f]{20}(?=\.js)/g;

const shortenNames = (text: string) =>
  text.replace(FILE_NAME, (_, shared = '', name = '', content) => `${shared || name}-${content}`);

/** Matches a module's table of lazy imports: for the id of each imported module, the files to load. */
const ADDRESSES = /(?<="paths":)\{(?:"\d+":\["[^\]]+"\],?)+\}(?=\}\);?$)/gm;

/**
 * Code that is added to the program. It turns the numbers in a table of lazy imports back into the addresses of files.
 */
const READ_ADDRESSES = `(t=>p=>{for(let k in p)p[k]=p[k].map(n=>"${FOLDER}"+t[n]+".js");return p})`;

/**
 * Replaces the files' addresses with numbers. A page needs dozens of files, and the bundler repeats their addresses at
 * each import of the page. Instead, each file gets one list of addresses. The list is added after a module's code, so
 * that source maps stay correct.
 */
function shortenAddresses(code: string): string {
  const numbers = new Map<string, number>();
  const getNumber = (address: string) => {
    const name = address.slice(FOLDER.length, -'.js'.length);
    if (!numbers.has(name)) numbers.set(name, numbers.size);
    return numbers.get(name);
  };
  const shorter = code.replace(ADDRESSES, (lists) => {
    const numbered = lists.replace(/\[[^\]]+\]/g, (list) => {
      const addresses = new Set<string>(JSON.parse(list));
      return `[${[...addresses].map(getNumber).join()}]`;
    });
    return `$chunks(${numbered})`;
  });
  const table = `$chunks=${READ_ADDRESSES}("${[...numbers.keys()].join()}".split(","))`;
  return shorter.replace('$chunks(', () => `(self.${table})(`);
}

export const mergeChunks = <File extends Chunk>(files: readonly File[]): File[] =>
  joinWorkers(files).map((file) => ({
    ...file,
    filename: shortenNames(file.filename),
    metadata: JSON.parse(shortenNames(JSON.stringify(file.metadata))),
    source: shortenAddresses(shortenNames(file.source)),
  }));
