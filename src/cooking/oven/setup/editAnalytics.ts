import type { CookSettingsChange, OvenCookSettings } from '@/cooking/oven/settings/types';
import type { EventParameters } from '@/platform/analytics/types';

interface Edit extends CookSettingsChange {
  presetPath: string;
  /** As they were before the first change. */
  originalCookSettings: OvenCookSettings;
  isProbeCook: boolean;
}

/** Tells which setting of a preset people want otherwise, and how. A change that is taken back tells nothing. */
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
