import { useCallback, useState } from 'react';
import { mergeFields } from '@/base/mergeFields';
import { randomUuid } from '@/base/randomIds';
import type { ChosenCookSettings, CookSettingsChange, OvenCookSettings } from './types';

/**
 * Gives each cooking function an id once. If the id changed with each update, views would render the card of the
 * cooking function from scratch.
 */
function identify<Settings extends Partial<ChosenCookSettings>>(settings: Settings) {
  const { cooking_methods } = settings;
  if (!cooking_methods) return settings;
  return {
    ...settings,
    cooking_methods: cooking_methods.map((method) => ({
      ...method,
      method_id: method.method_id ?? randomUuid(),
    })),
  };
}

const identifyAll = (settings: ChosenCookSettings) => identify(settings) as OvenCookSettings;

const replaceLists = (_: unknown, next: unknown) => (Array.isArray(next) ? next : undefined);

/**
 * Applies a change to the settings. Probe settings are merged one by one, but the list of cooking functions is
 * replaced.
 */
export function applyChange(
  settings: OvenCookSettings,
  { updates, actionIndex }: CookSettingsChange,
): OvenCookSettings {
  if (actionIndex === undefined) return mergeFields(settings, updates, replaceLists);
  const change = (method: OvenCookSettings['cooking_methods'][number], index: number) =>
    index === actionIndex ? mergeFields(method, updates, replaceLists) : method;
  return { ...settings, cooking_methods: settings.cooking_methods.map(change) };
}

/**
 * Returns the settings of a cook that a screen shows, and functions to change them. The settings may be incomplete and
 * contain only the user's choices. Later changes of `initialCookSettings` are ignored.
 */
export function useToafCookSettings(initialCookSettings: ChosenCookSettings) {
  const [cookSettings, storeCookSettings] = useState(() => identifyAll(initialCookSettings));

  const setCookSettings = useCallback(
    (settings: ChosenCookSettings) => storeCookSettings(identifyAll(settings)),
    [],
  );
  const updateCookSettings = useCallback(({ updates, actionIndex }: CookSettingsChange) => {
    const change = { updates: identify(updates), actionIndex };
    storeCookSettings((settings) => applyChange(settings, change));
  }, []);
  return { cookSettings, setCookSettings, updateCookSettings };
}
