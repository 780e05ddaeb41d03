import { Directory, File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import { Share } from 'react-native';
import RNShare from 'react-native-share';
import type { ShareSheet } from './types';

/**
 * Empties the folder for shared files, and returns it. On Android, the share sheet may close before the chosen app
 * reads the file. So a file stays until the next one is shared.
 */
function clearFolder(): Directory {
  const folder = new Directory(Paths.cache, 'shared');
  if (folder.exists) folder.delete();
  folder.create();
  return folder;
}

/**
 * Copies a photo to the app's cache, and returns its address there. Android only shares files from this cache, and an
 * edited photo may be stored elsewhere.
 */
async function copyPhotoToCache(url: string): Promise<string> {
  const photo = new File(url);
  const copy = new File(clearFolder(), photo.name);
  await photo.copy(copy);
  return copy.uri;
}

export const shareSheet: ShareSheet = {
  async shareText({ title, message, ...options }) {
    await Share.share({ title, message }, options);
    return undefined;
  },
  async sharePhoto({ url, ...texts }) {
    const photo = url ? { url: await copyPhotoToCache(url), type: 'image/jpeg' } : {};
    const { success } = await RNShare.open({ ...texts, ...photo, failOnCancel: false });
    return { success };
  },
  async shareFile({ title, subject, url, type }) {
    await RNShare.open({ title, subject, url, type, failOnCancel: false });
  },
  async shareTextFile({ name, type, text }) {
    const file = new File(clearFolder(), name);
    await file.write(text);
    await shareAsync(file.uri, { mimeType: type, dialogTitle: name });
  },
};
