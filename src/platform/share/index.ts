import { File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import { Share } from 'react-native';
import type { ShareSheet } from './types';

export const { openShareSheet, shareTextFile }: ShareSheet = {
  async openShareSheet({ title, message, subject, excludedActivityTypes }) {
    await Share.share({ title, message }, { subject, excludedActivityTypes });
  },
  async shareTextFile({ name, type, text }) {
    const file = new File(Paths.cache, name);
    try {
      // One of the same name stays behind when the app is ended while the sheet is open.
      file.create({ overwrite: true });
      await file.write(text);
      await shareAsync(file.uri, { mimeType: type, dialogTitle: name });
    } finally {
      if (file.exists) file.delete();
    }
  },
};
