import type { ConfigContext, ExpoConfig } from 'expo/config';

/** How the paths begin that the app opens. The web site's other pages stay in the browser. */
export const linkedPaths = [
  '/recipes/',
  '/comments/',
  '/basket',
  '/devices/',
  '/support/videos',
  '/appliance-share-invitation',
  '/onboarding',
];

/**
 * Adds the hosts of this build to `app.json`: their addresses open the app instead of the browser. Each phone asks the
 * host whether that is right. The simulator's has no name that a phone could ask.
 */
export default ({ config }: ConfigContext): ExpoConfig => {
  const website = process.env.EXPO_PUBLIC_WEBSITE_URL || '';
  const shortLinks = process.env.EXPO_PUBLIC_SHORT_LINK_DOMAIN;
  const site = website.startsWith('https://') ? new URL(website).hostname : undefined;
  const data = [
    ...(shortLinks ? [{ scheme: 'https', host: shortLinks }] : []),
    ...(site ? linkedPaths.map((pathPrefix) => ({ scheme: 'https', host: site, pathPrefix })) : []),
  ];
  if (data.length === 0) return config as ExpoConfig;
  const hosts = new Set(data.map(({ host }) => host));
  return {
    ...(config as ExpoConfig),
    ios: { ...config.ios, associatedDomains: [...hosts].map((host) => `applinks:${host}`) },
    android: {
      ...config.android,
      intentFilters: [...hosts].map((host) => ({
        action: 'VIEW',
        autoVerify: true,
        category: ['BROWSABLE', 'DEFAULT'],
        data: data.filter((link) => link.host === host),
      })),
    },
  };
};
