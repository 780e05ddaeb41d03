import { Share } from 'react-native';
import type { ShareSheet } from './types';

export const { openShareSheet }: ShareSheet = {
  async openShareSheet({ title, message, subject, excludedActivityTypes }) {
    await Share.share({ title, message }, { subject, excludedActivityTypes });
  },
};
