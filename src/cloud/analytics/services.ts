import { analyticsLog } from '@/base/log';
import { firebaseEventsNameMap, firebaseEventsParamMap } from '@/platform/analytics/firebaseNames';
import type { AnalyticsSink, EventParameters } from '@/platform/analytics/types';
import { appAnalytics } from '@/platform/appAnalytics';
import {
  setEndpointAttributes,
  setEndpointUserAttributes,
  setEndpointUserCampaignAttributes,
} from './endpointProfile';
import { describeFailure } from './failure';
import { type ProductEvent, productAnalytics } from './productAnalytics';

const MAX_TEXT = 200;

/** Product analytics takes texts of limited length and numbers, each apart. */
export function getAttributesAndMetrics(parameters: EventParameters = {}): Omit<ProductEvent, 'name'> {
  const attributes: Record<string, string> = {};
  const metrics: Record<string, number> = {};
  for (const [key, value] of Object.entries(parameters)) {
    if (typeof value === 'number') metrics[key] = value;
    else if (typeof value === 'boolean') metrics[key] = Number(value);
    else if (typeof value === 'string') attributes[key] = value.slice(0, MAX_TEXT);
    else if (typeof value === 'object') attributes[key] = JSON.stringify(value).slice(0, MAX_TEXT);
    else continue;
    if (JSON.stringify(value).length > MAX_TEXT) attributes.is_truncated = 'true';
  }
  return { attributes, metrics };
}

interface FirebaseEvent {
  firebaseName: string;
  params?: EventParameters;
}

/** Some events tell app analytics only a part, under other names. */
export function getFirebaseParams({ firebaseName, params }: FirebaseEvent): EventParameters | undefined {
  const newKeys = firebaseEventsParamMap[firebaseName];
  if (!newKeys || !params) return params;
  const told = Object.entries(newKeys).filter(([key]) => params[key] !== undefined);
  return told.length > 0 ? Object.fromEntries(told.map(([key, newKey]) => [newKey, params[key]])) : params;
}

function recordEvent(name: string, parameters?: EventParameters): void {
  try {
    productAnalytics.record({ name, ...getAttributesAndMetrics(parameters) });
  } catch (error) {
    // A value that can't be written as JSON.
    analyticsLog.error('recordEvent error', describeFailure(error));
  }
}

/** Tells both services; each call reaches them before it waits, so that they see events in order. */
export const analyticsServices: AnalyticsSink = {
  async logEvent(name, parameters, target) {
    if (target !== 'firebase-only') recordEvent(name, parameters);
    if (target === 'aws-pinpoint-only') return;
    const firebaseName = firebaseEventsNameMap[name] ?? name;
    const params = getFirebaseParams({ firebaseName, params: parameters });
    await appAnalytics.analyticsLogEvent(firebaseName, params);
  },
  setScreen(view) {
    recordEvent('screen_view', view);
    appAnalytics.analyticsSetScreen(view.screen_name);
  },
  setUserAttribute(name, value) {
    setEndpointUserAttributes(name, value);
    appAnalytics.analyticsSetUserProperty(name, value);
  },
  setEndpointAttribute: setEndpointAttributes,
  setCampaign(campaign) {
    appAnalytics.analyticsLogCampaignDetails(campaign);
    setEndpointUserCampaignAttributes(campaign);
  },
};
