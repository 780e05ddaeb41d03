import { Linking } from 'react-native';
import { launchLink } from './launchLink';
import type { IncomingLinks } from './types';

export const incomingLinks: IncomingLinks = {
  getInitialUrl: async () => (!launchLink.isFollowed() && (await Linking.getInitialURL())) || undefined,
  onUrl(listener) {
    const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
    return () => subscription.remove();
  },
};
