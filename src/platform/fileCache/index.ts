import { File, Paths } from 'expo-file-system';
import type { FileCache } from './types';

export const fileCache: FileCache = {
  async read(name) {
    const file = new File(Paths.cache, name);
    return file.exists ? file.text() : undefined;
  },
  async write(name, text) {
    const draft = new File(Paths.cache, `${name}.part`);
    draft.create({ overwrite: true });
    await draft.write(text);
    await draft.move(new File(Paths.cache, name), { overwrite: true });
  },
  async remove(name) {
    const file = new File(Paths.cache, name);
    if (file.exists) file.delete();
  },
};
