import { config } from '@/base/config';
import { isRecord } from '@/base/isRecord';
import { analyticsLog } from '@/base/log';
import { sendHttp } from '@/cloud/rest/http';
import type { Campaign } from '@/platform/analytics/types';
import { localeService } from '@/platform/locale';
import { phoneInfo } from '@/platform/phoneInfo';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';
import { createBatchProcessor } from './batchProcessor';
import { describeFailure } from './failure';
import { type Endpoint, productAnalytics } from './productAnalytics';

/** The connection to the cloud waits for the profile, and a cook for the connection. */
const LOOKUP_TIMEOUT_MS = 3000;

type Fields = Record<string, unknown>;

/** What is absent later leaves what was there. */
function merge(earlier: Fields, later: Fields): Fields {
  const merged = { ...earlier };
  for (const [key, value] of Object.entries(later)) {
    const before = merged[key];
    if (value !== undefined) merged[key] = isRecord(before) && isRecord(value) ? merge(before, value) : value;
  }
  return merged;
}

/** Sends the changes of one batch as one, in the name of the account that is signed in by now. */
export async function batchUpdateEndpointHandler(changes: Endpoint[]): Promise<void> {
  const merged = changes.reduce<Endpoint>((all, change) => merge(all as Fields, change as Fields), {});
  const userId = getUserId();
  if (!userId) {
    // The next sign-in sends the whole profile.
    analyticsLog.info('Analytics.updateEndpoint skipped - user not logged in');
    return;
  }
  await productAnalytics.identifyUser({ userProfile: {}, ...merged, userId });
}

const changes = createBatchProcessor<Endpoint>({
  retryCount: 1,
  handler: batchUpdateEndpointHandler,
  onError: (error) => analyticsLog.error('batchUpdateEndpointProcessor error', describeFailure(error)),
});

export function setEndpointAttributes(name: string, value: unknown): void {
  changes.add({ userProfile: { customProperties: { [name]: [String(value)] } } });
}

export function setEndpointUserAttributes(name: string, value: string): void {
  changes.add({ options: { userAttributes: { [name]: [value] } } });
}

export function setEndpointUserCampaignAttributes({ source, medium, campaign }: Campaign): void {
  changes.add({
    options: { userAttributes: { source: [source], medium: [medium], campaign: [campaign] } },
  });
}

/** Queues the whole profile of this installation; the cloud connection calls it after a sign-in and after a start. */
export async function setEndpointData(userId: string): Promise<void> {
  try {
    changes.add({ userId, userProfile: await getUserProfileData() });
  } catch (error) {
    analyticsLog.error('setEndpointData error', describeFailure(error));
  }
}

export async function getUserProfileData() {
  const { uniqueId: _, ...phone } = await getDemographicData();
  const { timezone, ...location } = await getLocationData();
  // Read last: a theme picked during the lookup is queued already, and this must not take it back.
  const { theme, notificationEnabled, notificationSettings } = getStore().getState().App;
  return {
    customProperties: {
      app_theme: [theme ?? ''],
      push_notifications: [String(Boolean(notificationEnabled))],
      critical_alerts: [String(Boolean(notificationSettings?.criticalAlert))],
    },
    demographic: { ...phone, timezone },
    location,
  };
}

/** A browser leaves some of it open. */
export async function getDemographicData() {
  const { readings } = phoneInfo;
  return {
    locale: localeService.getLocale().languageTag,
    appVersion: readings.getVersion?.(),
    make: await readings.getManufacturer?.(),
    model: readings.getModel?.(),
    modelVersion: readings.getDeviceId?.(),
    platformVersion: readings.getSystemVersion?.(),
    platform: readings.getSystemName?.(),
    uniqueId: await readings.getUniqueId?.(),
  };
}

interface LookupAnswer {
  city?: string;
  countryCode?: string;
  lat?: number;
  lon?: number;
  zip?: string;
  regionName?: string;
  timezone?: string;
}

interface PhoneLocation {
  city?: string;
  country?: string;
  latitude?: number;
  longitude?: number;
  postalCode?: string;
  region?: string;
  timezone?: string;
}

/** Roughly where the phone is; an empty record when nobody can say. */
export async function getLocationData(): Promise<PhoneLocation> {
  if (!config.IP_API) return {};
  const cancellation = new AbortController();
  const timer = setTimeout(() => cancellation.abort(), LOOKUP_TIMEOUT_MS);
  try {
    const query = { key: config.IP_API_KEY };
    const { data } = await sendHttp({ url: config.IP_API, query, signal: cancellation.signal });
    const found = (data || {}) as LookupAnswer;
    return {
      city: found.city,
      country: found.countryCode,
      latitude: found.lat,
      longitude: found.lon,
      postalCode: found.zip,
      region: found.regionName,
      timezone: found.timezone,
    };
  } catch (error) {
    analyticsLog.error('error retrieving IP info', describeFailure(error));
    return {};
  } finally {
    clearTimeout(timer);
  }
}
