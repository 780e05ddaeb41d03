import { createHash } from 'node:crypto';
import { withSlashes } from './slashes.ts';

/** A file that the bundler has made of the program. */
export interface Chunk {
  filename: string;
  type: string;
  metadata: {
    /** The program's first file knows which others each module needs that is loaded when it is used. */
    entryChunks?: Record<string, string[]>;
  };
  source: string;
}

const FOLDER = '/_expo/static/js/web/';

/** What people see before they have signed in. */
const FIRST_SCREENS = ['app/entry/App.tsx', 'account/signIn/SignIn.tsx', 'account/signUp/SignUp.tsx'];
const WORKERS = 'app/store/families.ts';

/**
 * Whatever the workers share with some page, the bundler puts into a file of its own, so that they would come in seventy. As
 * nobody gets to those pages without them, they are one file here.
 */
function joinWorkers<File extends Chunk>(files: readonly File[]): readonly File[] {
  // The maps tell of the files as they are. Only a developer who looks for a fault asks for them.
  if (files.some(({ type }) => type === 'map')) return files;
  const needs = files.flatMap(({ metadata }) => Object.entries(metadata.entryChunks ?? {}));
  const findNeeds = (module: string) =>
    needs.find(([path]) => withSlashes(path).endsWith(`/src/${module}`))?.[1] ?? [];
  const early = new Set(FIRST_SCREENS.flatMap(findNeeds));
  const names = findNeeds(WORKERS).filter((name) => !early.has(name));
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

/** Whose a shared file is, or the name of a module, before what tells one content from another. */
const FILE_NAME =
  /(?<=_expo\/static\/js\/web\/)(?:__(shared)-[0-9a-f]{16}|([\w.-]+?))-([0-9a-f]{12})[0-9a-f]{20}(?=\.js)/g;

const shortenNames = (text: string) =>
  text.replace(FILE_NAME, (_, shared = '', name = '', content) => `${shared || name}-${content}`);

/** What a module that loads others late says of them: by the id of each, all the files that it needs. */
const ADDRESSES = /(?<="paths":)\{(?:"\d+":\["[^\]]+"\],?)+\}(?=\}\);?$)/gm;

/** Becomes part of the program: gives each list of numbers the addresses that they stand for. */
const READ_ADDRESSES = `(t=>p=>{for(let k in p)p[k]=p[k].map(n=>"${FOLDER}"+t[n]+".js");return p})`;

/**
 * A page needs dozens of files, and the bundler writes all their addresses wherever it is loaded. Here each file of the program
 * has the addresses once, and numbers in their places. They stand behind the code of a module, so that source maps stay true.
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

/** The same program for browsers in fewer and shorter files. */
export const arrangeChunks = <File extends Chunk>(files: readonly File[]): File[] =>
  joinWorkers(files).map((file) => ({
    ...file,
    filename: shortenNames(file.filename),
    metadata: JSON.parse(shortenNames(JSON.stringify(file.metadata))),
    source: shortenAddresses(shortenNames(file.source)),
  }));
