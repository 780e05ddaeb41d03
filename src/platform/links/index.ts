import { Linking } from 'react-native';
import { createRestartTapStore } from '@/platform/restart/restartTap';
import { launchLink } from './launchLink';
import type { IncomingLinks } from './types';

const returnLink = createRestartTapStore<string>('links/left');

export const incomingLinks: IncomingLinks = {
  async getInitialUrl() {
    const left = returnLink.getPending();
    if (left || launchLink.isFollowed()) return left;
    const url = await Linking.getInitialURL();
    if (url) returnLink.remember(url);
    return url || undefined;
  },
  onUrl(listener) {
    const subscription = Linking.addEventListener('url', ({ url }) => {
      returnLink.remember(url);
      listener(url);
    });
    return () => subscription.remove();
  },
};
