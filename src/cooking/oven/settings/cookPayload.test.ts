/*
 * Checks the payload that starts a cook, built from default settings as `getDefaultCookSettings`
 * returns them. A probe address decides whether the probe or the cooking times end the cook, and
 * the settings for the other way must be gone. The last test runs the payloads through the checks
 * of the simulated oven.
 */
import { expect, test } from 'vitest';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { checkCookSettings, checkMethodEnds } from '../../../../simulator/appliances/oven/methodRun';
import { getDefaultCookSettings } from './cookDefaults';
import { getToafCookingPayload } from './cookPayload';

const getPayload = (methods: CookingMethod[], probeAddress?: string) => {
  const cookSettings = { cooking_methods: methods.map((cooking_method) => ({ cooking_method })) };
  const settings = { ...getDefaultCookSettings({ cookSettings, tempUnit: 0 }), type: 'MANUAL' } as const;
  // The copy reveals whether building the payload changes the caller's settings, which must stay
  // intact.
  const before = structuredClone(settings);
  const payload = getToafCookingPayload({ payload: settings, probeAddress });
  expect(settings).toEqual(before);
  return payload;
};

test('a cook with a probe has no times, and a cook with times has no probe', () => {
  const methods = [CookingMethod.Bake, CookingMethod.AirFry];
  const byProbe = getPayload(methods, 'AA:BB');
  expect(byProbe.probe).toEqual({ target_temp: 145, remove_temp: 145, probe_address: 'AA:BB' });
  expect(byProbe.cooking_methods.map(({ cooking_time }) => cooking_time)).toEqual([undefined, undefined]);
  // The transition temperature stays only with a probe. The cook by time below loses it.
  expect(byProbe.cooking_methods[0]).toHaveProperty('transition_temp', 145);

  const byTime = getPayload(methods);
  expect(byTime).not.toHaveProperty('probe');
  expect(byTime.cooking_methods.map(({ cooking_time }) => cooking_time)).toEqual([1800, 900]);
  expect(byTime.cooking_methods[0]).not.toHaveProperty('transition_temp');
  expect(byTime).toHaveProperty('keep_warm', false);
});

test("the probe is ignored for a cooking function that can't use one", () => {
  // Default settings of a proof contain no probe, so the address alone has no effect and the cook
  // keeps its 7200 seconds.
  const proof = getPayload([CookingMethod.Proof], 'AA:BB');
  expect(proof).not.toHaveProperty('probe');
  expect(proof.cooking_methods[0]).toHaveProperty('cooking_time', 7200);
});

test.each(Object.values(CookingMethod))(
  'the oven accepts the default settings of %s, in both units',
  (cooking_method) => {
    // Celsius defaults are converted to °F and differ slightly, such as 399 instead of 400, so
    // they need a check of their own.
    for (const tempUnit of [0, 1] as const) {
      const settings = getDefaultCookSettings({
        cookSettings: { cooking_methods: [{ cooking_method }] },
        tempUnit,
      });
      const payload = getToafCookingPayload({
        payload: { ...settings, type: 'MANUAL' },
        probeAddress: undefined,
      });
      expect(() => checkMethodEnds(checkCookSettings({ ...payload }))).not.toThrow();
    }
  },
);
