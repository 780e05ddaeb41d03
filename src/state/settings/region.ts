import { createNextState } from '@reduxjs/toolkit';
import { localeService } from '@/platform/locale';
import { countryCodeSetting } from './settings';

/** Returns `config` with the overrides for the current region. The original isn't changed. */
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

/** Returns a function that picks a table's entry for the current key, or else its "default" entry. */
export function createValueSelector(getKey: () => string) {
  return <Value>(table: Readonly<Partial<Record<string, Value>>>): Value | undefined => {
    const key = getKey();
    return Object.hasOwn(table, key) ? table[key] : table.default;
  };
}

export const regionSelect = createValueSelector(() => countryCodeSetting.appValue);
export const languageSelect = createValueSelector(() => localeService.getSupportedLanguage());
