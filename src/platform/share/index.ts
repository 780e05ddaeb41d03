import { Directory, File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import { Share } from 'react-native';
import RNShare from 'react-native-share';
import type { ShareSheet } from './types';

export const { openShareSheet, sharePhoto, shareTextFile }: ShareSheet = {
  async openShareSheet({ title, message, ...options }) {
    await Share.share({ title, message }, options);
  },
  async sharePhoto({ url, ...texts }) {
    const type = url ? { url, type: 'image/jpeg' } : {};
    const { success } = await RNShare.open({ ...texts, ...type, failOnCancel: false });
    return { success };
  },
  async shareTextFile({ name, type, text }) {
    // On Android the sheet may count as closed when the chosen app opens, which reads the file only then. So a file
    // stays until the next one is shared.
    const folder = new Directory(Paths.cache, 'shared');
    if (folder.exists) folder.delete();
    folder.create();
    const file = new File(folder, name);
    await file.write(text);
    await shareAsync(file.uri, { mimeType: type, dialogTitle: name });
  },
};
