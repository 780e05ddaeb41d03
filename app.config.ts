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
function addHosts(config: ConfigContext['config']): ConfigContext['config'] {
  const website = process.env.EXPO_PUBLIC_WEBSITE_URL || '';
  const shortLinks = process.env.EXPO_PUBLIC_SHORT_LINK_DOMAIN;
  const site = website.startsWith('https://') ? new URL(website).hostname : undefined;
  const data = [
    ...(shortLinks ? [{ scheme: 'https', host: shortLinks }] : []),
    ...(site ? linkedPaths.map((pathPrefix) => ({ scheme: 'https', host: site, pathPrefix })) : []),
  ];
  if (data.length === 0) return config;
  const hosts = new Set(data.map(({ host }) => host));
  return {
    ...config,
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
}

/** The bundler's native code reads modules in half the time. It is an experiment still: programs for people are made without. */
const quick = { noxcturnalTransformWorker: !!process.env.NATIVE_TRANSFORMS };

export default ({ config }: ConfigContext) =>
  ({ ...addHosts(config), experiments: { ...config.experiments, ...quick } }) as ExpoConfig;
