import { i18n } from '@/i18n/i18n';
import { DEFAULT_LANGUAGE, DEFAULT_REGION, localeService } from '@/platform/locale';
import { countryCodeSetting } from '@/state/settings/settings';

/** Adds the headers that all requests to the maker's services need. */
export function setHttpHeaders(headers: Record<string, string> = {}): Record<string, string> {
  const region = countryCodeSetting.appValue;
  return {
    ...headers,
    'Accept-Language': i18n.language || DEFAULT_LANGUAGE,
    // In the app's settings, "US" also stands for regions without their own features. For these, send the phone's
    // country, which is more precise.
    'tvl-region': region === 'US' ? localeService.getCountry() || DEFAULT_REGION : region,
  };
}
