import { i18n } from '@/i18n/i18n';
import { DEFAULT_LANGUAGE, DEFAULT_REGION, localeService } from '@/platform/locale';
import { countryCodeSetting } from '@/state/settings/settings';

/** The headers that every request to the maker's services carries, added to the given ones. */
export function setHttpHeaders(headers: Record<string, string> = {}): Record<string, string> {
  const region = countryCodeSetting.appValue;
  return {
    ...headers,
    'Accept-Language': i18n.language || DEFAULT_LANGUAGE,
    // "US" stands for every region without features of its own, so the phone's country says more.
    'tvl-region': region === 'US' ? localeService.getCountry() || DEFAULT_REGION : region,
  };
}
