import { nanoid } from '@reduxjs/toolkit';
import { config } from '@/base/config';
import { analyticsLog } from '@/base/log';
import { sendHttp } from '@/cloud/rest/http';
import { storage } from '@/platform/keyValue';
import { createBatchProcessor } from './batchProcessor';
import { describeFailure } from './failure';

export interface ProductEvent {
  name: string;
  attributes: Record<string, string>;
  metrics: Record<string, number>;
}

type Texts = Record<string, string[]>;

/** All data that the service stores about one installation. */
export interface InstallationData {
  userId?: string;
  userProfile?: {
    customProperties?: Texts;
    demographic?: Record<string, string | undefined>;
    location?: Record<string, string | number | undefined>;
  };
  options?: { userAttributes?: Texts };
}

const ENDPOINT_ID_KEY = 'productAnalytics.endpointId';

/** Returns a random id that is created once per installation. It contains no information about the phone. */
function getEndpointId(): string {
  const known = storage.getString(ENDPOINT_ID_KEY);
  if (known) return known;
  const id = nanoid();
  storage.set(ENDPOINT_ID_KEY, id);
  return id;
}

async function send(method: string, path: string, body: object): Promise<void> {
  const { PRODUCT_ANALYTICS_ENDPOINT: address } = config;
  if (address) await sendHttp({ method, url: `${address}/endpoints/${getEndpointId()}${path}`, body });
}

const events = createBatchProcessor<ProductEvent & { timestamp: string }>({
  retryCount: 0,
  handler: (batch) => send('POST', '/events', { events: batch }),
  onError: (error) => analyticsLog.error('recordEvent error', describeFailure(error)),
});

/** Sends events and user data to the product analytics service, which shows the maker how the app is used. */
export const productAnalytics = {
  record: (event: ProductEvent) => events.add({ ...event, timestamp: new Date().toISOString() }),
  /** Merges the given data into the installation's stored data. */
  identifyUser: (endpoint: InstallationData) => send('PATCH', '', endpoint),
};
