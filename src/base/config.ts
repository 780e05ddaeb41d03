/**
 * Values of this build. The bundler replaces each `process.env.EXPO_PUBLIC_…` with its value, so every name must be
 * written out. By default, the app uses the simulator on this machine.
 */
const SIMULATOR_URL = process.env.EXPO_PUBLIC_SIMULATOR_URL || 'http://localhost:4010';
const SIMULATOR_SOCKET_URL = SIMULATOR_URL.replace(/^http/, 'ws');

const stages = ['DEV', 'BETA', 'PROD'] as const;
export type BuildStage = (typeof stages)[number];

function buildStage(text: string | undefined): BuildStage {
  if (!text) return 'DEV';
  const stage = stages.find((name) => name === text);
  // Reject unknown names: a misspelt "PROD" would publish the developer pages.
  if (!stage) throw new Error(`EXPO_PUBLIC_ENV is "${text}", not one of ${stages.join(', ')}`);
  return stage;
}

/** A product's ids at the radio authorities of the United States (FCC) and Canada (IC). */
export interface RadioCertification {
  fcc: string;
  ic: string;
}

interface BuildConfig {
  ENV: BuildStage;
  API_VERSION: string;
  /** Base address of a REST service. "{service}" stands for the service's key. */
  PRISMA_ENDPOINT: string;
  /** Base address of requests without a service name. Ends with "/". */
  API_ENDPOINT: string;
  GRAPHQL_ENDPOINT: string;
  /** Message broker that connects appliances and the app. */
  PUBSUB_ENDPOINT: string;
  /** Service that provides an account's temporary credentials for the message broker. */
  IDENTITY_POOL_ENDPOINT: string;
  AWS_REGION: string;
  /** Address of uploaded photos. */
  MEDIA_ENDPOINT: string;
  /** Address of the maker's own pictures and videos. */
  ASSET_ENDPOINT: string;
  /**
   * Base address of hosts that serve media in several sizes. "{host}" stands for the host's name. The simulator
   * replaces all of these hosts.
   */
  MEDIA_CDN: string;
  /** The project's client key at the identity provider. If empty, the simulator manages the accounts. */
  IDENTITY_API_KEY: string;
  IDENTITY_SIMULATOR_URL: string;
  /** The project's host at the identity provider. Browsers open its pages to sign in with a Google or Apple account. */
  IDENTITY_AUTH_DOMAIN: string;
  /** Id of the web client at Google. Phones use it to request Google's ID tokens. */
  GOOGLE_WEB_CLIENT_ID: string;
  /** If empty, no crash reports are sent. */
  SENTRY_DSN: string;
  /**
   * Registration of the web app for app analytics and remote configuration. Without an `appId`, the simulator is used.
   */
  WEB_APP: { appId: string; projectId: string; measurementId: string };
  APP_ANALYTICS_SIMULATOR_URL: string;
  /** Address of the product analytics service. If empty, no events are sent. */
  PRODUCT_ANALYTICS_ENDPOINT: string;
  /** Service that returns the approximate location of a phone's IP address. */
  IP_API: string;
  IP_API_KEY: string;
  /** Resource name of the recipe assistant's runtime. If empty, there is no assistant. */
  RECIPE_AGENT_RUNTIME_ARN: string;
  /** Scheme and host that replace those of the assistant's cloud provider. Empty for the provider's own address. */
  RECIPE_AGENT_ORIGIN: string;
  /** The maker's website. Deep links into the app also begin with this address. */
  WEBSITE_URL: string;
  SUPPORT_EMAIL: string;
  /** Ten digits. */
  SUPPORT_PHONE: string;
  /** Id of the organisation that receives the app's cases at the support desk: 15 letters and digits. */
  SUPPORT_ORGANISATION_ID: string;
  /** Certifications of first-generation probes and of later ones. Empty ids aren't shown. */
  PROBE_CERTIFICATIONS: Record<'first' | 'later', RadioCertification>;
  SHORT_LINK_DOMAIN: string;
  /** The app's id in the app stores. */
  APP_BUNDLE_ID: string;
  /** The app's number in Apple's App Store. */
  APP_STORE_ID: string;
  /** Address of the simulated phone hardware (radio, camera, notifications) for browsers. If empty, there is none. */
  PHONE_WORLD_URL: string;
}

const ENV = buildStage(process.env.EXPO_PUBLIC_ENV);
// Returns an empty address in a released app, which must not connect to a simulator on the user's own machine.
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
