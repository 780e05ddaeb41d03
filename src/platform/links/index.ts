import { Linking } from 'react-native';
import { createReturnTap } from '@/platform/restart/returnTap';
import { launchLink } from './launchLink';
import type { IncomingLinks } from './types';

const returnLink = createReturnTap<string>('links/left');

export const incomingLinks: IncomingLinks = {
  async getInitialUrl() {
    const left = returnLink.getLeft();
    if (left || launchLink.isFollowed()) return left;
    const url = await Linking.getInitialURL();
    if (url) returnLink.note(url);
    return url || undefined;
  },
  onUrl(listener) {
    const subscription = Linking.addEventListener('url', ({ url }) => {
      returnLink.note(url);
      listener(url);
    });
    return () => subscription.remove();
  },
};
