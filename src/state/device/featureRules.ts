/*
 * Answers whether an appliance's features can be used with the installed app and firmware, from a
 * list of compatibility entries. The factory captures the list, the identities and the app
 * version, so it must be called again when one of them changes. The support check looks up one
 * entry for a feature and requires both minimum versions, while the update check scans the whole
 * list.
 */
import {
  type FeatureCompatibility,
  type FeatureModel,
  type FeatureName,
  findFeatureCompatibility,
  matchesFeatureCompatibility,
} from '@/base/catalogue/features';
import { compareVersions } from '@/base/versions';

interface FeatureData {
  compatibilities: readonly FeatureCompatibility[] | undefined;
  /** Model and firmware of each appliance, keyed by device id. */
  identities: Record<string, FeatureModel | undefined>;
  appVersion: string | undefined;
}

interface FeatureQuery {
  feature: FeatureName;
  deviceId: string;
}

export function createFeatureRules({ compatibilities, identities, appVersion }: FeatureData) {
  function findEntry({ feature, deviceId }: FeatureQuery) {
    return findFeatureCompatibility(compatibilities, feature, identities[deviceId] ?? {});
  }

  function hasMinimumAppVersion(question: FeatureQuery): boolean {
    const entry = findEntry(question);
    // A feature without an entry counts as unsupported, also while the list is undefined. A
    // version equal to the minimum is enough.
    return !!entry && compareVersions(appVersion, entry.min_app_version) >= 0;
  }

  function hasMinimumFirmwareVersion(question: FeatureQuery): boolean {
    const entry = findEntry(question);
    const version = identities[question.deviceId]?.manifest_version;
    return !!entry && compareVersions(version, entry.min_fw_version) >= 0;
  }

  /** Whether the app has to be updated for the newest features of an appliance. */
  function isAppUpdateNeeded(deviceId: string): boolean {
    const { model_number: modelNumber, category_uuid: categoryId } = identities[deviceId] ?? {};
    let newest: FeatureCompatibility | undefined;
    for (const entry of compatibilities ?? []) {
      if (!entry.min_app_version) continue;
      if (!matchesFeatureCompatibility({ featureCompatibility: entry, modelNumber, categoryId })) continue;
      // Keeps the entry with the highest firmware minimum, and the earlier one on a tie. With
      // entries for firmware 1.0.0 (app 2.0.0) and 1.2.0 (app 3.0.0), the second wins, so app
      // 2.5.0 needs an update.
      if (!newest || compareVersions(entry.min_fw_version, newest.min_fw_version) > 0) newest = entry;
    }
    // Don't ask for an update before the app's version is known.
    return !!newest && !!appVersion && compareVersions(appVersion, newest.min_app_version) < 0;
  }

  return {
    isFeatureSupported: (question: FeatureQuery) =>
      hasMinimumAppVersion(question) && hasMinimumFirmwareVersion(question),
    hasMinimumAppVersion,
    hasMinimumFirmwareVersion,
    isAppUpdateNeeded,
  };
}
