/*
 * These tests fix what the account and appliance helpers return for typical and broken input. The
 * first group turns failed sign-in attempts into an error code with a translation key, and reads
 * the sign-in methods from a user record. The second group turns appliances from the cloud into
 * records, decides whether firmware is checked, and counts appliances for analytics. The analytics
 * test swaps in its own sink, so that it can read the reported attributes from a plain object.
 */
import { expect, test } from 'vitest';
import type { DeviceCategory } from '@/base/catalogue/appliances';
import { Errors } from '@/base/errors';
import { provideAnalyticsSink } from '@/platform/analytics';
import { extractAuthProviders, getAuthPromiseError, getAuthProviderInfo } from './authProviders';
import { analyticsSetUserAppliances, generateDevices, shouldCheckUpdate } from './devices';

// A code without its own entry, such as `auth/popup-blocked`, ends as the default error, and so do
// a bare text and null. A network failure shares the default code but has another text, so callers
// can't tell it apart by `code` alone. The last row passes an error of the app itself instead of a
// raw failure.
test.each([
  [{ code: 'auth/wrong-password' }, 'auth/wrong-password', 'errors:auth.wrongPassword'],
  [{ code: 'auth/invalid-credential' }, 'auth/invalid-credential', 'errors:auth.invalidCredential'],
  [{ code: 'auth/popup-blocked', message: 'x' }, 'auth/default-error', 'errors:auth.default'],
  ['text', 'auth/default-error', 'errors:auth.default'],
  [{ code: 'auth/network-request-failed' }, 'auth/default-error', 'common:error.somethingWentWrong'],
  [null, 'auth/default-error', 'errors:auth.default'],
  [Errors.Auth.UserNotFound, 'auth/user-not-found', 'errors:auth.userNotFound'],
])('the failed account action %o has the error %s', (failure, code, translationKey) => {
  expect(getAuthPromiseError(failure)).toMatchObject({ code, translationKey });
});

test('only sign-in methods that the app knows are kept', () => {
  const ids = ['password', 'phone', 'google.com'];
  // 'phone' is dropped, and the other two keep their order.
  const authProviders = extractAuthProviders({ providerData: ids.map((providerId) => ({ providerId })) });
  expect(authProviders).toEqual(['password', 'google.com']);
  expect(extractAuthProviders(null)).toEqual([]);
  // The list holds 'google.com', yet the expected provider is Apple: `authMethod` decides over the
  // linked providers.
  const info = { hasPassword: true, isLoggedInWithSocialAuth: true, socialProvider: 'Apple' };
  expect(getAuthProviderInfo({ authProviders, authMethod: 'apple' })).toEqual(info);
});

test('appliances from the cloud are converted to records, also for unknown models', () => {
  const type = { id: 1, category_id: '2', name: 'Cooker', type: 'cooker', is_wifi_required: true };
  const entry = { ...type, device: { model_number: 'TP21-6-WIFI' } };
  const cooker: DeviceCategory = { id: '2', name: 'Cooker', order: 1, types: { 'TP21-6-WIFI': entry } };
  const [known, unknown] =
    generateDevices({
      devices: [{ device_id: 'a', model_number: 'TP21-6-WIFI', name: 'Pot', esp_version: '2' }, null],
      deviceCategories: { 2: cooker },
      categories: { x: { category_id: 'x', short_code: 'SC', name: 'Cooker' } },
    }) ?? [];
  // `category_uuid` is 'x', from `categories`, and not the catalogue's own id '2', which stays in
  // `category_id`.
  expect(known).toMatchObject({
    ...type,
    device_id: 'a',
    should_bt_reconnect_from_disconnect: true,
    device: { model_number: 'TP21-6-WIFI', device_name: 'Pot', esp_rev: '2', category_uuid: 'x' },
  });
  // A null entry still gives a record, so the result keeps the length of the cloud's list. It has
  // no catalogue fields.
  expect(unknown).toMatchObject({ device_id: undefined, device: { category_uuid: '' } });
  expect(unknown).not.toHaveProperty('category_id');
});

// With flag 0 and cloud status 1, the version decides: 0.9.0 is checked, 1.0.0 isn't. Flag 1 has
// even 1.0.0 checked, but cloud status 0 rules the check out, whatever the other two say.
test.each([
  [{ onboardingFlag: 0, cloudStatus: 1, manifestVersion: '0.9.0' }, true],
  [{ onboardingFlag: 0, cloudStatus: 1, manifestVersion: '1.0.0' }, false],
  [{ onboardingFlag: 1, cloudStatus: 1, manifestVersion: '1.0.0' }, true],
  [{ onboardingFlag: 1, cloudStatus: 0, manifestVersion: '0.9.0' }, false],
])('whether the firmware of %o is checked: %s', (appliance, expected) => {
  expect(shouldCheckUpdate(appliance)).toBe(expected);
});

test('the number of probes is only reported as 0 for users without a hub', () => {
  const attributes: Record<string, string> = {};
  const ignore = () => undefined;
  provideAnalyticsSink({
    setUserAttribute: (name, value) => Object.assign(attributes, { [name]: value }),
    setEndpointAttribute: ignore,
    setCampaign: ignore,
    setScreen: ignore,
    logEvent: ignore,
  });
  analyticsSetUserAppliances([{ model_number: 'TV12-4D-HUB' }]);
  // `toEqual` allows no further attribute, so this also proves that `number_of_probes` isn't
  // reported when there is a hub.
  expect(attributes).toEqual({
    number_of_smart_cookers: '0',
    number_of_smart_thermometers: '1',
    number_of_torvel_miniovens: '0',
  });
  // `attributes` still holds the values of the first call, and the new ones overwrite them. The
  // appliance without a model number isn't counted as a cooker.
  analyticsSetUserAppliances([{ model_number: 'TP21-6-WIFI' }, {}]);
  expect(attributes).toMatchObject({ number_of_smart_cookers: '1', number_of_probes: '0' });
});
