import type { ConfigContext, ExpoConfig } from 'expo/config';
import {
  AndroidConfig,
  type ConfigPlugin,
  withAndroidManifest,
  withMainActivity,
  withProjectBuildGradle,
} from 'expo/config-plugins';
import { withLockScreen } from './modules/live-activities/withLockScreen.ts';

/** Path prefixes of the website's pages that open in the app. Its other pages open in the browser. */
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
 * Adds this build's hosts to `app.json`, so that links to them open in the app instead of the browser. Phones ask each
 * host to confirm this. The simulator is left out because it has no public host name.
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

/** Last Android API level (Android 11) on which Bluetooth scans need the location permission. */
const LAST_WITH_LOCATION = '30';

/**
 * Requests the location permission only up to `LAST_WITH_LOCATION`. The Bluetooth library's manifest requests it on
 * every Android version, without a limit. `replace` overrides that entry, because merging the two would drop the limit.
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

/**
 * Declares the camera as optional. Otherwise Google Play hides the app from devices without a camera at the back, such as
 * many Chromebooks, because the app requests the camera permission.
 */
const withOptionalCamera: ConfigPlugin = (config) =>
  withAndroidManifest(config, (mod) => {
    mod.modResults.manifest['uses-feature'] = ['camera', 'camera.autofocus'].map((name) => ({
      $: { 'android:name': `android.hardware.${name}`, 'android:required': 'false' },
    }));
    return mod;
  });

const START = `super.onCreate(null)
  }
`;

/**
 * Changes how the Android app handles the links and messages that open it:
 * - When the user reopens a screen, for example from the list of open apps, Android passes the original link again. The
 *   app then ignores it.
 * - If Android has ended the app in the meantime, a new link or message arrives before the app listens. It is kept
 *   until the app asks for it.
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
 * Sets the Gradle properties `compileSdk` and `targetSdk`, which the Bluetooth library reads. Without them it would be
 * built against an old Android SDK, which other libraries refuse in release builds.
 */
const withVersionsForAll: ConfigPlugin = (config) =>
  withProjectBuildGradle(config, (mod) => {
    const names = ['compileSdk', 'targetSdk'].map((name) => `ext.${name} = ext.${name}Version\n`).join('');
    const { contents } = mod.modResults;
    if (!contents.includes(names)) mod.modResults.contents = `${contents.trimEnd()}\n\n${names}`;
    return mod;
  });

/**
 * Returns the plugin that uploads source maps, if the build has a token for it. Crash reports then show lines of the
 * source.
 */
function getCrashReporting(): NonNullable<ExpoConfig['plugins']> {
  const {
    SENTRY_AUTH_TOKEN,
    SENTRY_ORG: organization,
    SENTRY_PROJECT: project,
    SENTRY_URL: url,
  } = process.env;
  return SENTRY_AUTH_TOKEN ? [['@sentry/react-native', { organization, project, url }]] : [];
}

/**
 * Entitlement for critical alerts, only set in builds with `CRITICAL_ALERTS`. Apple grants it to a company. Nobody else
 * can sign an app that requests it.
 */
const criticalAlerts = process.env.CRITICAL_ALERTS
  ? { 'com.apple.developer.usernotifications.critical-alerts': true }
  : undefined;

/** Number of this build. The app stores only accept builds with a higher number than the builds uploaded before. */
const buildNumber = process.env.BUILD_NUMBER || '1';

/**
 * Transforms modules with the bundler's native worker, in half the time. The worker is experimental, so only builds for
 * tests use it.
 */
const quick = { noxcturnalTransformWorker: !!process.env.NATIVE_TRANSFORMS };

export default ({ config }: ConfigContext) => {
  const app = addHosts(config);
  const own: ExpoConfig = {
    ...app,
    ios: { ...app.ios, buildNumber, entitlements: { ...app.ios?.entitlements, ...criticalAlerts } },
    android: { ...app.android, versionCode: Number(buildNumber) },
    plugins: [...(app.plugins ?? []), ...getCrashReporting()],
    experiments: { ...app.experiments, ...quick },
  } as ExpoConfig;
  return withLockScreen(
    withLinksFollowedOnce(withOptionalCamera(withLimitedLocation(withVersionsForAll(own)))),
  );
};
