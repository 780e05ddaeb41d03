import type { CookSettingsChange, OvenCookSettings } from '@/cooking/oven/settings/types';
import type { EventParameters } from '@/platform/analytics/types';

interface Edit extends CookSettingsChange {
  presetPath: string;
  /** The settings before the first change. */
  originalCookSettings: OvenCookSettings;
  isProbeCook: boolean;
}

/**
 * Returns an event that describes how a preset's setting was changed. Undefined if the setting has its original value
 * again.
 */
export function getEventParams({
  updates: { probe, ...updates },
  actionIndex,
  presetPath,
  originalCookSettings,
  isProbeCook,
}: Edit): EventParameters | undefined {
  const method = actionIndex === undefined ? undefined : originalCookSettings.cooking_methods[actionIndex];
  const original: Readonly<Record<string, unknown>> = {
    ...(method ?? { ...originalCookSettings, ...originalCookSettings.probe }),
  };
  const [change] = Object.entries({ ...updates, ...probe });
  if (!change) return undefined;
  const [setting, value] = change;
  if (value === original[setting]) return undefined;
  return {
    preset_path: presetPath,
    setting,
    value,
    original_value: original[setting],
    cooking_method: method?.cooking_method,
    is_probe_cook: isProbeCook,
  };
}
