import { createNextState } from '@reduxjs/toolkit';
import { localeService } from '@/platform/locale';
import { countryCodeSetting } from './settings';

/** `config` as the current region changes it; the overrides work on a copy. */
export function createRegionConfig<Config>(
  config: Config,
  overrides: Partial<Record<string, (draft: Config) => void>>,
): Config {
  const override = overrides[countryCodeSetting.appValue];
  if (!override) return config;
  return createNextState(config, (draft) => {
    override(draft as Config);
  });
}

/** A function that picks the entry of the current key from a table, else its "default" entry. */
export function createValueSelector(getKey: () => string) {
  return <Value>(table: Readonly<Partial<Record<string, Value>>>): Value | undefined => {
    const key = getKey();
    return Object.hasOwn(table, key) ? table[key] : table.default;
  };
}

export const regionSelect = createValueSelector(() => countryCodeSetting.appValue);
export const languageSelect = createValueSelector(() => localeService.getSupportedLanguage());
