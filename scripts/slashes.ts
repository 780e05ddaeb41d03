import { sep } from 'node:path';

/** A path as bundlers and `import` write it. Windows has another sign between folders. */
export const withSlashes = (path: string) => path.replaceAll(sep, '/');
