import type { ConfigContext, ExpoConfig } from 'expo/config';
import {
  AndroidConfig,
  type ConfigPlugin,
  withAndroidManifest,
  withMainActivity,
  withProjectBuildGradle,
} from 'expo/config-plugins';
import { withLockScreen } from './modules/live-activities/withLockScreen.ts';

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

/** Up to Android 11, Bluetooth finds nothing without the location. Later ones needn't ask anybody where they are. */
const LAST_WITH_LOCATION = '30';

/**
 * The Bluetooth library's manifest asks for the location on every Android. The app's lines replace those of libraries: Expo's
 * build would drop a limit that any of them lacks.
 */
const withLimitedLocation: ConfigPlugin = (config) =>
  withAndroidManifest(config, (mod) => {
    const { manifest } = AndroidConfig.Manifest.ensureToolsAvailable(mod.modResults);
    const names = ['COARSE', 'FINE'].map((kind) => `android.permission.ACCESS_${kind}_LOCATION`);
    const others = manifest['uses-permission']?.filter(({ $ }) => !names.includes($['android:name']));
    const limited = names.map((name) => ({
      $: { 'android:name': name, 'android:maxSdkVersion': LAST_WITH_LOCATION, 'tools:node': 'replace' },
    }));
    manifest['uses-permission'] = [...(others ?? []), ...limited];
    return mod;
  });

const START = `super.onCreate(null)
  }
`;

/**
 * Android gives a screen that it opens again, as from the list of open apps, the link that had opened it first. And what opens
 * a screen whose app it has ended meanwhile, a link or a message, it tells before anybody listens: the app asks for it later.
 */
const withLinksFollowedOnce: ConfigPlugin = (config) =>
  withMainActivity(config, (mod) => {
    const { contents } = mod.modResults;
    if (!contents.includes(START)) throw new Error('The main activity starts in another way by now');
    const forgetLink = `// A link was followed when the screen was opened first.
    val isReopened = savedInstanceState != null ||
      intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY != 0
    if (isReopened && intent.action == android.content.Intent.ACTION_VIEW) {
      intent = android.content.Intent(android.content.Intent.ACTION_MAIN)
    }
    `;
    const keepLatest = `
  override fun onNewIntent(intent: android.content.Intent) {
    setIntent(intent)
    super.onNewIntent(intent)
  }
`;
    if (!contents.includes(forgetLink)) {
      mod.modResults.contents = contents.replace(START, forgetLink + START + keepLatest);
    }
    return mod;
  });

/**
 * The Bluetooth library reads Android's versions under other names than Expo gives them, and would be built against an old one.
 * Libraries beside it refuse that, but only in a program for a store.
 */
const withVersionsForAll: ConfigPlugin = (config) =>
  withProjectBuildGradle(config, (mod) => {
    const names = ['compileSdk', 'targetSdk'].map((name) => `ext.${name} = ext.${name}Version\n`).join('');
    const { contents } = mod.modResults;
    if (!contents.includes(names)) mod.modResults.contents = `${contents.trimEnd()}\n\n${names}`;
    return mod;
  });

/** Crash reports name the lines of the source where the build may send its source maps. */
function getCrashReporting(): NonNullable<ExpoConfig['plugins']> {
  const {
    SENTRY_AUTH_TOKEN,
    SENTRY_ORG: organization,
    SENTRY_PROJECT: project,
    SENTRY_URL: url,
  } = process.env;
  return SENTRY_AUTH_TOKEN ? [['@sentry/react-native', { organization, project, url }]] : [];
}

/** Apple grants them to a company, and nobody else can sign an app that asks for them. */
const criticalAlerts = process.env.CRITICAL_ALERTS
  ? { 'com.apple.developer.usernotifications.critical-alerts': true }
  : undefined;

/** The bundler's native code reads modules in half the time. It is an experiment still: programs for people are made without. */
const quick = { noxcturnalTransformWorker: !!process.env.NATIVE_TRANSFORMS };

export default ({ config }: ConfigContext) => {
  const app = addHosts(config);
  const own: ExpoConfig = {
    ...app,
    ios: { ...app.ios, entitlements: { ...app.ios?.entitlements, ...criticalAlerts } },
    plugins: [...(app.plugins ?? []), ...getCrashReporting()],
    experiments: { ...app.experiments, ...quick },
  } as ExpoConfig;
  return withLockScreen(withLinksFollowedOnce(withLimitedLocation(withVersionsForAll(own))));
};
