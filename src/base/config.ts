/**
 * The values of this build. The bundler replaces each `process.env.EXPO_PUBLIC_…` by its text, so every name is
 * written out. Without any, the app talks to the simulator on this machine.
 */
const SIMULATOR_URL = process.env.EXPO_PUBLIC_SIMULATOR_URL || 'http://localhost:4010';
const SIMULATOR_SOCKET_URL = SIMULATOR_URL.replace(/^http/, 'ws');

const stages = ['DEV', 'BETA', 'PROD'] as const;
export type BuildStage = (typeof stages)[number];

function buildStage(text: string | undefined): BuildStage {
  if (!text) return 'DEV';
  const stage = stages.find((name) => name === text);
  // A misspelt "PROD" must not publish the developers' screens.
  if (!stage) throw new Error(`EXPO_PUBLIC_ENV is "${text}", not one of ${stages.join(', ')}`);
  return stage;
}

/** What the radio authorities of the United States (FCC) and Canada (IC) know a product as. */
export interface RadioCertification {
  fcc: string;
  ic: string;
}

interface BuildConfig {
  ENV: BuildStage;
  API_VERSION: string;
  /** Base address of one REST service; "{service}" stands for its key. */
  PRISMA_ENDPOINT: string;
  /** Base address of calls that name no service; ends in "/". */
  API_ENDPOINT: string;
  GRAPHQL_ENDPOINT: string;
  /** The message broker that appliances and app meet on. */
  PUBSUB_ENDPOINT: string;
  /** Where an account's identity gets the temporary credentials that open the broker. */
  IDENTITY_POOL_ENDPOINT: string;
  AWS_REGION: string;
  /** Where uploaded photos are served. */
  MEDIA_ENDPOINT: string;
  /** The maker's own pictures and videos. */
  ASSET_ENDPOINT: string;
  /** Base address of a host that serves media in sizes; "{host}" stands for its name. The simulator is all of them. */
  MEDIA_CDN: string;
  /** The project's client key at the identity provider; without one accounts live in the simulator. */
  IDENTITY_API_KEY: string;
  IDENTITY_SIMULATOR_URL: string;
  /** The project's host at the identity provider, whose pages the browser opens for Google and Apple accounts. */
  IDENTITY_AUTH_DOMAIN: string;
  /** The web client at Google, for which phones ask Google's ID tokens. */
  GOOGLE_WEB_CLIENT_ID: string;
  /** Crash reports are sent only when it is set. */
  SENTRY_DSN: string;
  /** The page's registration for app analytics and remote configuration; without an `appId` the simulator stands in. */
  WEB_APP: { appId: string; projectId: string; measurementId: string };
  APP_ANALYTICS_SIMULATOR_URL: string;
  /** Product analytics; it is told nothing when this is empty. */
  PRODUCT_ANALYTICS_ENDPOINT: string;
  /** A service that says roughly where a phone is, by its address on the internet. */
  IP_API: string;
  IP_API_KEY: string;
  /** The resource name of the runtime in which the recipe assistant runs; there is no assistant without one. */
  RECIPE_AGENT_RUNTIME_ARN: string;
  /** Takes the place of the scheme and host of the cloud's vendor. */
  RECIPE_AGENT_ORIGIN: string;
  /** The maker's web site, which also carries links into the app. */
  WEBSITE_URL: string;
  SUPPORT_EMAIL: string;
  /** Ten digits. */
  SUPPORT_PHONE: string;
  /** The organisation at the support desk that gets the app's cases: 15 letters and digits. */
  SUPPORT_ORGANISATION_ID: string;
  /** The probes of the first generation, and those that came after. What is empty isn't shown. */
  PROBE_CERTIFICATIONS: Record<'first' | 'later', RadioCertification>;
  SHORT_LINK_DOMAIN: string;
  /** The app's name in the phones' stores. */
  APP_BUNDLE_ID: string;
  /** The app's number in the App Store. */
  APP_STORE_ID: string;
  /** What only a phone has (radio, camera, notifications), for the browser; empty when there is none. */
  PHONE_WORLD_URL: string;
}

const ENV = buildStage(process.env.EXPO_PUBLIC_ENV);
// A released app must not knock at its user's own machine.
const unlessReleased = (simulatorAddress: string) => (ENV === 'PROD' ? '' : simulatorAddress);
const IDENTITY_API_KEY = process.env.EXPO_PUBLIC_IDENTITY_API_KEY || '';
const RECIPE_AGENT_RUNTIME_ARN = process.env.EXPO_PUBLIC_RECIPE_AGENT_RUNTIME_ARN || '';

export const config: BuildConfig = {
  ENV,
  API_VERSION: process.env.EXPO_PUBLIC_API_VERSION || 'dev',
  PRISMA_ENDPOINT: process.env.EXPO_PUBLIC_PRISMA_ENDPOINT || `${SIMULATOR_URL}/{service}`,
  API_ENDPOINT: process.env.EXPO_PUBLIC_API_ENDPOINT || `${SIMULATOR_URL}/`,
  GRAPHQL_ENDPOINT: process.env.EXPO_PUBLIC_GRAPHQL_ENDPOINT || `${SIMULATOR_URL}/graphql`,
  PUBSUB_ENDPOINT: process.env.EXPO_PUBLIC_PUBSUB_ENDPOINT || `${SIMULATOR_SOCKET_URL}/mqtt`,
  IDENTITY_POOL_ENDPOINT:
    process.env.EXPO_PUBLIC_IDENTITY_POOL_ENDPOINT || `${SIMULATOR_URL}/cognito-identity.amazonaws.com`,
  AWS_REGION: process.env.EXPO_PUBLIC_AWS_REGION || 'us-east-1',
  MEDIA_ENDPOINT: process.env.EXPO_PUBLIC_MEDIA_ENDPOINT || `${SIMULATOR_URL}/media`,
  ASSET_ENDPOINT: process.env.EXPO_PUBLIC_ASSET_ENDPOINT || `${SIMULATOR_URL}/media`,
  MEDIA_CDN: process.env.EXPO_PUBLIC_MEDIA_CDN || `${SIMULATOR_URL}/media`,
  IDENTITY_API_KEY,
  IDENTITY_SIMULATOR_URL: IDENTITY_API_KEY ? '' : SIMULATOR_URL,
  IDENTITY_AUTH_DOMAIN: process.env.EXPO_PUBLIC_IDENTITY_AUTH_DOMAIN || '',
  GOOGLE_WEB_CLIENT_ID: process.env.EXPO_PUBLIC_GOOGLE_WEB_CLIENT_ID || '',
  SENTRY_DSN: process.env.EXPO_PUBLIC_SENTRY_DSN || '',
  WEB_APP: {
    appId: process.env.EXPO_PUBLIC_FIREBASE_APP_ID || '',
    projectId: process.env.EXPO_PUBLIC_FIREBASE_PROJECT_ID || '',
    measurementId: process.env.EXPO_PUBLIC_FIREBASE_MEASUREMENT_ID || '',
  },
  APP_ANALYTICS_SIMULATOR_URL: unlessReleased(`${SIMULATOR_URL}/analytics/app`),
  PRODUCT_ANALYTICS_ENDPOINT:
    process.env.EXPO_PUBLIC_PRODUCT_ANALYTICS_ENDPOINT ||
    unlessReleased(`${SIMULATOR_URL}/analytics/product`),
  IP_API: process.env.EXPO_PUBLIC_IP_API || unlessReleased(`${SIMULATOR_URL}/location/json`),
  IP_API_KEY: process.env.EXPO_PUBLIC_IP_API_KEY || '',
  RECIPE_AGENT_RUNTIME_ARN:
    RECIPE_AGENT_RUNTIME_ARN ||
    unlessReleased('arn:aws:bedrock-agentcore:us-east-1:000000000000:runtime/recipes'),
  RECIPE_AGENT_ORIGIN: RECIPE_AGENT_RUNTIME_ARN ? '' : unlessReleased(SIMULATOR_URL),
  WEBSITE_URL: (process.env.EXPO_PUBLIC_WEBSITE_URL || SIMULATOR_URL).replace(/\/+$/, ''),
  SUPPORT_EMAIL: process.env.EXPO_PUBLIC_SUPPORT_EMAIL || 'support@torvel.example',
  SUPPORT_PHONE: process.env.EXPO_PUBLIC_SUPPORT_PHONE || '8005550142',
  SUPPORT_ORGANISATION_ID: process.env.EXPO_PUBLIC_SUPPORT_ORGANISATION_ID || 'torvel000000001',
  PROBE_CERTIFICATIONS: {
    first: {
      fcc: process.env.EXPO_PUBLIC_PROBE_V1_FCC || '',
      ic: process.env.EXPO_PUBLIC_PROBE_V1_IC || '',
    },
    later: {
      fcc: process.env.EXPO_PUBLIC_PROBE_V2_V3_FCC || '',
      ic: process.env.EXPO_PUBLIC_PROBE_V2_V3_IC || '',
    },
  },
  SHORT_LINK_DOMAIN: process.env.EXPO_PUBLIC_SHORT_LINK_DOMAIN || SIMULATOR_URL.replace(/^https?:\/\//, ''),
  APP_BUNDLE_ID: process.env.EXPO_PUBLIC_APP_BUNDLE_ID || 'com.ardelun.torvel',
  APP_STORE_ID: process.env.EXPO_PUBLIC_APP_STORE_ID || '',
  PHONE_WORLD_URL: process.env.EXPO_PUBLIC_PHONE_WORLD_URL || unlessReleased(`${SIMULATOR_SOCKET_URL}/phone`),
};
