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
import { type InstallationData, productAnalytics } from './productAnalytics';

/**
 * Time limit for the location lookup. Keep it short: the cloud connection waits for the profile, and cooks wait for the
 * connection.
 */
const LOOKUP_TIMEOUT_MS = 3000;

type Fields = Record<string, unknown>;

/** Merges two changes. Undefined values in the later one are ignored. */
function merge(earlier: Fields, later: Fields): Fields {
  const merged = { ...earlier };
  for (const [key, value] of Object.entries(later)) {
    const before = merged[key];
    if (value !== undefined) merged[key] = isRecord(before) && isRecord(value) ? merge(before, value) : value;
  }
  return merged;
}

/** Sends all changes of a batch as one, for the user who is signed in now. */
export async function batchUpdateEndpointHandler(changes: InstallationData[]): Promise<void> {
  const merged = changes.reduce<InstallationData>(
    (all, change) => merge(all as Fields, change as Fields),
    {},
  );
  const userId = getUserId();
  if (!userId) {
    // Drop the changes while no user is signed in. The next sign-in sends the whole profile.
    analyticsLog.info('Analytics.updateEndpoint skipped - user not logged in');
    return;
  }
  await productAnalytics.identifyUser({ userProfile: {}, ...merged, userId });
}

const changes = createBatchProcessor<InstallationData>({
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

/** Queues the whole profile of this installation. The cloud connection calls this after a start and after a sign-in. */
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
  // Read these settings last. If the user chooses a theme during the location lookup, the old theme must not overwrite
  // it.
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

/** Returns the phone's language, model and versions. In browsers, some of these are undefined. */
export async function getDemographicData() {
  const { properties } = phoneInfo;
  return {
    locale: localeService.getLocale().languageTag,
    appVersion: properties.getVersion?.(),
    make: await properties.getManufacturer?.(),
    model: properties.getModel?.(),
    modelVersion: properties.getDeviceId?.(),
    platformVersion: properties.getSystemVersion?.(),
    platform: properties.getSystemName?.(),
    uniqueId: await properties.getUniqueId?.(),
  };
}

interface LookupResponse {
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

/** Returns the phone's approximate location. Empty if it is unknown. */
export async function getLocationData(): Promise<PhoneLocation> {
  if (!config.IP_API) return {};
  const cancellation = new AbortController();
  const timer = setTimeout(() => cancellation.abort(), LOOKUP_TIMEOUT_MS);
  try {
    const query = { key: config.IP_API_KEY };
    const { data } = await sendHttp({ url: config.IP_API, query, signal: cancellation.signal });
    const found = (data || {}) as LookupResponse;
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
