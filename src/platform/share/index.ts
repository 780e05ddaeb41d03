import { Directory, File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import { Share } from 'react-native';
import type { ShareSheet } from './types';

export const { openShareSheet, shareTextFile }: ShareSheet = {
  async openShareSheet({ title, message, ...options }) {
    await Share.share({ title, message }, options);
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
