import { compareVersions } from '@/base/versions';
import { smartToafTypes } from './appliances';

/** What an appliance can do only from some version of its firmware and of the app on. */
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

/** The devices service's word on one feature, for one model or one category (by the service's id). */
export interface FeatureCompatibility {
  name: string;
  model_number?: string | null;
  category_id?: string | null;
  min_app_version: string;
  min_fw_version: string;
}

/** The part of an appliance's identity that decides about features. */
export interface FeatureOwner {
  model_number?: string;
  /** The devices service's id of the category. */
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

/** The entry that decides about a feature: the first that names it and is about the appliance. */
export function findFeatureCompatibility(
  compatibilities: readonly FeatureCompatibility[] | undefined,
  feature: FeatureName,
  { model_number: modelNumber, category_uuid: categoryId }: FeatureOwner,
): FeatureCompatibility | undefined {
  return compatibilities?.find(
    (entry) =>
      entry.name === feature &&
      matchesFeatureCompatibility({ featureCompatibility: entry, modelNumber, categoryId }),
  );
}

export interface FeatureQuestion {
  feature: FeatureName;
  compatibilities: readonly FeatureCompatibility[] | undefined;
  /** Without an appliance only the app's version counts. */
  deviceDevice?: FeatureOwner;
  appVersion: string | undefined;
}

export function isFeatureSupported({
  feature,
  compatibilities,
  deviceDevice,
  appVersion,
}: FeatureQuestion): boolean {
  const entry = deviceDevice
    ? findFeatureCompatibility(compatibilities, feature, deviceDevice)
    : compatibilities?.find(({ name }) => name === feature);
  if (!entry || compareVersions(appVersion, entry.min_app_version) < 0) return false;
  return !deviceDevice || compareVersions(deviceDevice.manifest_version, entry.min_fw_version) >= 0;
}

interface ApplianceQuestion {
  device: { device?: FeatureOwner; is_wifi_required?: boolean };
  compatibilities: readonly FeatureCompatibility[] | undefined;
  appVersion: string | undefined;
}

export const isLanguageSettingsSupported = ({ device, ...facts }: ApplianceQuestion): boolean =>
  isFeatureSupported({
    feature: FeatureCompatibilityNameEnum.LanguageSettings,
    deviceDevice: device.device,
    ...facts,
  });

/** Whether the person who sets the appliance up has to bring it into a Wi-Fi. */
export function checkIsWifiRequiredFromOnboarding({ device, ...facts }: ApplianceQuestion): boolean {
  if (!smartToafTypes.includes(device.device?.model_number ?? '')) return device.is_wifi_required ?? true;
  const { SkipWifi } = FeatureCompatibilityNameEnum;
  return !isFeatureSupported({ feature: SkipWifi, deviceDevice: device.device, ...facts });
}

/** Older hubs don't tell when the cooks on their probes change. */
export const shouldSetupSessionListNotify = (manifestVersion: string | undefined): boolean =>
  compareVersions(manifestVersion, 'v1.0.0-dev') >= 0;
