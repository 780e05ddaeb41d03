import { sep } from 'node:path';

/** Returns a path with forward slashes, as bundlers and `import` write it, also on Windows. */
export const withSlashes = (path: string) => path.replaceAll(sep, '/');
