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

/** Splits event parameters into texts and numbers. Product analytics requires this, and limits the length of texts. */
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

/**
 * Returns the parameters that app analytics receives for an event. For some events, only a part of them is sent, under
 * other names.
 */
export function getFirebaseParams({ firebaseName, params }: FirebaseEvent): EventParameters | undefined {
  const newKeys = firebaseEventsParamMap[firebaseName];
  if (!newKeys || !params) return params;
  const renamedKeys = Object.entries(newKeys).filter(([key]) => params[key] !== undefined);
  return renamedKeys.length > 0
    ? Object.fromEntries(renamedKeys.map(([key, newKey]) => [newKey, params[key]]))
    : params;
}

function recordEvent(name: string, parameters?: EventParameters): void {
  try {
    productAnalytics.record({ name, ...getAttributesAndMetrics(parameters) });
  } catch (error) {
    // Don't throw if a parameter can't be converted to JSON. The code that logged the event must continue.
    analyticsLog.error('recordEvent error', describeFailure(error));
  }
}

/**
 * Sends events to product analytics and app analytics. Each call passes its event on before it waits for anything, so
 * that events stay in order.
 */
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
