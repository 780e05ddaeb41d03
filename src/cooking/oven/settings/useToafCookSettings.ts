import { useCallback, useState } from 'react';
import { mergeFields } from '@/base/mergeFields';
import { randomUuid } from '@/base/randomIds';
import type { ChosenCookSettings, CookSettingsChange, OvenCookSettings } from './types';

/** A function keeps its id from the start: views would draw its card anew if each completion gave it another. */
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

/** Lays a change over the record: probe settings one by one, but the list of functions as a whole. */
export function applyChange(
  settings: OvenCookSettings,
  { updates, actionIndex }: CookSettingsChange,
): OvenCookSettings {
  if (actionIndex === undefined) return mergeFields(settings, updates, replaceLists);
  const change = (method: OvenCookSettings['cooking_methods'][number], index: number) =>
    index === actionIndex ? mergeFields(method, updates, replaceLists) : method;
  return { ...settings, cooking_methods: settings.cooking_methods.map(change) };
}

/** Holds the settings of a cook for a screen, which may hold only what the person chose. The initial record counts once. */
export function useToafCookSettings(initialCookSettings: ChosenCookSettings) {
  const [cookSettings, hold] = useState(() => identifyAll(initialCookSettings));

  const setCookSettings = useCallback((settings: ChosenCookSettings) => hold(identifyAll(settings)), []);
  const updateCookSettings = useCallback(({ updates, actionIndex }: CookSettingsChange) => {
    const change = { updates: identify(updates), actionIndex };
    hold((settings) => applyChange(settings, change));
  }, []);
  return { cookSettings, setCookSettings, updateCookSettings };
}
