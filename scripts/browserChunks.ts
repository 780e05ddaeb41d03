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
 * Comment in a file's first line that makes Chromium browsers compile all its functions while they load it. Other
 * browsers ignore it.
 */
const COMPILE_ON_LOAD = '//# allFunctionsCalledOnLoad\n';
/** Longer files are mostly libraries. A page calls only a few of their functions. */
const LONGEST_COMPILED_FILE = 150_000;

/** Returns a function that lists the files needed by a module that is loaded lazily. */
function readRequiredChunks(files: readonly Chunk[]): (module: string) => readonly string[] {
  const needs = files.flatMap(({ metadata }) => Object.entries(metadata.entryChunks ?? {}));
  return (module) => needs.find(([path]) => withSlashes(path).endsWith(`/src/${module}`))?.[1] ?? [];
}

/**
 * Lets browsers compile the code of pages while they load it, usually before the user opens the page. Otherwise each
 * function would only be compiled when it is first called, which delays the first opening by about an eighth. The files
 * of the first screens stay as they are, because new users are waiting for them.
 */
function compileOnLoad<File extends Chunk>(files: readonly File[]): readonly File[] {
  const early = new Set(FIRST_SCREENS.flatMap(readRequiredChunks(files)));
  const isForPage = ({ filename, type, metadata, source }: File) =>
    type === 'js' && !metadata.entryChunks && !early.has(filename) && source.length <= LONGEST_COMPILED_FILE;
  return files.map((file) => (isForPage(file) ? { ...file, source: COMPILE_ON_LOAD + file.source } : file));
}

/**
 * Joins the files of the app's sagas into one. The bundler makes about seventy: one for each part that sagas share with
 * a page. Separate files save nothing, because no page opens without the sagas.
 */
function joinWorkers<File extends Chunk>(files: readonly File[]): readonly File[] {
  const listRequiredChunks = readRequiredChunks(files);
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

export function mergeChunks<File extends Chunk>(files: readonly File[]): File[] {
  // Don't move any lines if there are source maps, which would no longer match. Only developers build with source maps.
  const hasMaps = files.some(({ type }) => type === 'map');
  const arranged = hasMaps ? files : compileOnLoad(joinWorkers(files));
  return arranged.map((file) => ({
    ...file,
    filename: shortenNames(file.filename),
    metadata: JSON.parse(shortenNames(JSON.stringify(file.metadata))),
    source: shortenAddresses(shortenNames(file.source)),
  }));
}
