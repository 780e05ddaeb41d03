import {
  type FeatureCompatibility,
  type FeatureName,
  type FeatureOwner,
  findFeatureCompatibility,
  matchesFeatureCompatibility,
} from '@/base/catalogue/features';
import { compareVersions } from '@/base/versions';

interface FeatureFacts {
  compatibilities: readonly FeatureCompatibility[] | undefined;
  /** By device id. */
  identities: Record<string, FeatureOwner | undefined>;
  appVersion: string | undefined;
}

interface FeatureQuestion {
  feature: FeatureName;
  deviceId: string;
}

export function createFeatureRules({ compatibilities, identities, appVersion }: FeatureFacts) {
  function findEntry({ feature, deviceId }: FeatureQuestion) {
    return findFeatureCompatibility(compatibilities, feature, identities[deviceId] ?? {});
  }

  function hasMinimumAppVersion(question: FeatureQuestion): boolean {
    const entry = findEntry(question);
    return !!entry && compareVersions(appVersion, entry.min_app_version) >= 0;
  }

  function hasMinimumFirmwareVersion(question: FeatureQuestion): boolean {
    const entry = findEntry(question);
    const version = identities[question.deviceId]?.manifest_version;
    return !!entry && compareVersions(version, entry.min_fw_version) >= 0;
  }

  /** Whether the appliance's newest features ask for a newer app than this one. */
  function isAppUpdateNeeded(deviceId: string): boolean {
    const { model_number: modelNumber, category_uuid: categoryId } = identities[deviceId] ?? {};
    let newest: FeatureCompatibility | undefined;
    for (const entry of compatibilities ?? []) {
      if (!entry.min_app_version) continue;
      if (!matchesFeatureCompatibility({ featureCompatibility: entry, modelNumber, categoryId })) continue;
      if (!newest || compareVersions(entry.min_fw_version, newest.min_fw_version) > 0) newest = entry;
    }
    // Before the phone has told the app's version nobody is sent to the store.
    return !!newest && !!appVersion && compareVersions(appVersion, newest.min_app_version) < 0;
  }

  return {
    isFeatureSupported: (question: FeatureQuestion) =>
      hasMinimumAppVersion(question) && hasMinimumFirmwareVersion(question),
    hasMinimumAppVersion,
    hasMinimumFirmwareVersion,
    isAppUpdateNeeded,
  };
}
