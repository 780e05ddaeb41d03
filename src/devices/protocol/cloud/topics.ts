import { type SagaGenerator, select } from 'typed-redux-saga';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { smartCookerTypes } from '@/base/catalogue/appliances';
import { FeatureCompatibilityNameEnum, isFeatureSupported } from '@/base/catalogue/features';
import { cognitoIdSelector } from '@/state/auth/selectors';
import {
  deviceDeviceSelector,
  deviceRoleSelector,
  featureCompatibilitiesSelector,
  modelNumberSelector,
  ownerCognitoIdSelector,
} from '@/state/device/selectors';

const PRESENCE = '$aws/events/presence/';

export const deviceHasConnected = (topic: string): boolean => topic.startsWith(`${PRESENCE}connected`);
export const deviceHasDisconnected = (topic: string): boolean => topic.startsWith(`${PRESENCE}disconnected`);
export const isV2 = (topic: string): boolean => topic.startsWith('tvl-v2');
export const isV3 = (topic: string): boolean => topic.startsWith('tvl-v3');

/** Returns the ID of the appliance that a topic belongs to. Empty if the topic contains no ID. */
export function getDeviceIdFromTopic(topic: string): string {
  const levels = topic.split('/');
  if (topic.startsWith(PRESENCE)) return levels[4] ?? '';
  if (!isV2(topic) && !isV3(topic)) return levels[0] ?? '';
  const [identity = '', deviceId = identity] = levels[3]?.split('~') ?? [];
  return deviceId;
}

interface TopicOptions {
  deviceId: string;
  /** The identity in the appliance's topics. */
  cognitoId: string | undefined;
  topics: readonly string[] | undefined;
}

/** Returns an appliance's topics. Without an identity, those that need one are left out. */
export function processTopics({ deviceId, cognitoId, topics = [] }: TopicOptions): string[] {
  return topics
    .filter((template) => cognitoId || !template.includes('{cognito_id}'))
    .map((template) =>
      template.replaceAll('{cognito_id}', () => cognitoId ?? '').replaceAll('{device_id}', () => deviceId),
    );
}

/**
 * Returns the identity that an appliance's topics contain: for a shared appliance the owner's, otherwise the current
 * user's.
 */
export function* getPubSubCognitoId(deviceId: string): SagaGenerator<string | undefined> {
  const role = yield* select(deviceRoleSelector, { deviceId });
  if (sharedDeviceRoles.includes(role)) return yield* select(ownerCognitoIdSelector, { deviceId });
  return yield* select(cognitoIdSelector);
}

/** Whether the appliance accepts commands with an identity in their topic. Old cookers don't. */
export function* getDeviceSharingSupported(deviceId: string): SagaGenerator<boolean> {
  const modelNumber = yield* select(modelNumberSelector, { deviceId });
  if (!smartCookerTypes.includes(modelNumber)) return true;
  return isFeatureSupported({
    feature: FeatureCompatibilityNameEnum.DeviceSharing,
    compatibilities: yield* select(featureCompatibilitiesSelector),
    deviceDevice: yield* select(deviceDeviceSelector, { deviceId }),
    appVersion: yield* select((state) => state.App.deviceInfo.APP_VERSION),
  });
}
