import { compareVersions } from '@/base/versions';
import { smartToafTypes } from './appliances';

/** Features that need a minimum version of the appliance's firmware and of the app. */
export const FeatureCompatibilityNameEnum = {
  ScaleCalibration: 'scale_calibration',
  Preheat: 'preheat',
  FermentTargetTemp: 'ferment_target_temp',
  SousVide: 'sous_vide',
  RemoveFromHeatRemaining: 'remove_from_heat_remaining',
  AmbientAlerts: 'ambient_alerts',
  FileTransfer: 'file_transfer',
  EnvSpecific: 'env_specific',
  DeviceSharing: 'device_sharing',
  SessionUuid: 'session_uuid',
  ProbeLimit: 'probe_limit',
  SkipWifi: 'skip_wifi',
  LanguageSettings: 'language_settings',
  ToastPresets: 'toast_presets',
} as const;
export type FeatureName = (typeof FeatureCompatibilityNameEnum)[keyof typeof FeatureCompatibilityNameEnum];

/**
 * Minimum versions for a feature on one model or in one category. `category_id` is the category's id in the devices
 * service.
 */
export interface FeatureCompatibility {
  name: string;
  model_number?: string | null;
  category_id?: string | null;
  min_app_version: string;
  min_fw_version: string;
}

/** Data of an appliance that decides which features it supports. */
export interface FeatureModel {
  model_number?: string;
  /** Id of the category in the devices service. */
  category_uuid?: string;
  manifest_version?: string;
}

export function matchesFeatureCompatibility({
  featureCompatibility,
  modelNumber,
  categoryId,
}: {
  featureCompatibility: FeatureCompatibility;
  modelNumber: string | undefined;
  categoryId: string | undefined;
}): boolean {
  const { model_number, category_id } = featureCompatibility;
  return (!!model_number && model_number === modelNumber) || (!!category_id && category_id === categoryId);
}

/** Returns the first entry for the feature that applies to the appliance. */
export function findFeatureCompatibility(
  compatibilities: readonly FeatureCompatibility[] | undefined,
  feature: FeatureName,
  { model_number: modelNumber, category_uuid: categoryId }: FeatureModel,
): FeatureCompatibility | undefined {
  return compatibilities?.find(
    (entry) =>
      entry.name === feature &&
      matchesFeatureCompatibility({ featureCompatibility: entry, modelNumber, categoryId }),
  );
}

export interface FeatureCheck {
  feature: FeatureName;
  compatibilities: readonly FeatureCompatibility[] | undefined;
  /** The appliance that must support the feature. If undefined, only the app's version is checked. */
  deviceDevice?: FeatureModel;
  appVersion: string | undefined;
}

export function isFeatureSupported({
  feature,
  compatibilities,
  deviceDevice,
  appVersion,
}: FeatureCheck): boolean {
  const entry = deviceDevice
    ? findFeatureCompatibility(compatibilities, feature, deviceDevice)
    : compatibilities?.find(({ name }) => name === feature);
  if (!entry || compareVersions(appVersion, entry.min_app_version) < 0) return false;
  return !deviceDevice || compareVersions(deviceDevice.manifest_version, entry.min_fw_version) >= 0;
}

interface ApplianceFeatureCheck {
  device: { device?: FeatureModel; is_wifi_required?: boolean };
  compatibilities: readonly FeatureCompatibility[] | undefined;
  appVersion: string | undefined;
}

export const isLanguageSettingsSupported = ({ device, ...facts }: ApplianceFeatureCheck): boolean =>
  isFeatureSupported({
    feature: FeatureCompatibilityNameEnum.LanguageSettings,
    deviceDevice: device.device,
    ...facts,
  });

/** Whether the user must connect the appliance to Wi-Fi during setup. */
export function checkIsWifiRequiredFromOnboarding({ device, ...facts }: ApplianceFeatureCheck): boolean {
  if (!smartToafTypes.includes(device.device?.model_number ?? '')) return device.is_wifi_required ?? true;
  const { SkipWifi } = FeatureCompatibilityNameEnum;
  return !isFeatureSupported({ feature: SkipWifi, deviceDevice: device.device, ...facts });
}

/** Whether a hub reports changes of the cooks on its probes. Older firmware doesn't. */
export const shouldSetupSessionListNotify = (manifestVersion: string | undefined): boolean =>
  compareVersions(manifestVersion, 'v1.0.0-dev') >= 0;
