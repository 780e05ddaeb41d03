import { expect, onTestFinished, test, vi } from 'vitest';
import { COOKING_METHOD, OPERATING_STATE as State } from '@/base/catalogue/cookerCodes';
import { SBDeviceData, type SmartBarControlName } from '@/base/catalogue/smartBar';
import { localeService } from '@/platform/locale';
import { controllerIsDisabled, describeSetting, getActionText, getSwitchData } from './cookerSettings';

const controls = Object.values(COOKING_METHOD).flatMap(
  (method) => SBDeviceData['TP21-6-WIFI']?.[method] ?? [],
);

test('which settings can be changed in each phase of a cook', () => {
  const getEnabled = (phase: { isDelay?: boolean; isKeepWarm?: boolean; isRunning?: boolean }) => {
    const status = { isRunning: true, isDelay: false, isKeepWarm: false, ...phase };
    const enabled = controls.filter(
      ({ name, isEditable }) => !controllerIsDisabled({ controllerName: name, isEditable, status }),
    );
    return [...new Set(enabled.map(({ name }) => name))].sort();
  };
  const whileCooking = ['heatLevel', 'keepWarm', 'progress', 'temperature'];
  expect(getEnabled({})).toEqual(whileCooking);
  expect(getEnabled({ isDelay: true })).toEqual(['delay', ...whileCooking]);
  expect(getEnabled({ isKeepWarm: true })).toEqual(['keepWarm']);
  expect(getEnabled({ isRunning: false })).toHaveLength(9);
});

test.each([
  ['keepWarm', { operating_state: State.KEEP_WARM, keep_warm: 1 }, true, 1],
  ['keepWarm', { operating_state: State.KEEP_WARM, keep_warm: 1, gc_link: 1 }, false, 1],
  ['keepWarm', { operating_state: State.COOKING }, false, 0],
  ['preheat', { operating_state: State.PREHEATING, preheat_enabled: 1 }, true, 1],
  ['preheat', { operating_state: State.STANDBY, preheat_enabled: 1 }, false, 1],
  ['heatLevel', { operating_state: State.COOKING, temp_level: 3 }, false, 3],
] as const)('position and colour of the switch for %s with %o', (switchName, state, disabled, levelIndex) => {
  const backgroundColor = disabled ? 'danger' : 'dropShadow';
  const expected = { disabled, levelIndex, backgroundColor };
  expect(getSwitchData({ switchName, state, status: undefined, isConnected: true })).toEqual(expected);
});

const stew = {
  cooking_method: 3,
  cooking_time: 5400,
  temp_level: 1,
  target_temp: 135,
  pres_release: 1,
  keep_warm: 1,
};

test.each<[SmartBarControlName, string, string]>([
  ['mode', 'Slow Cook', 'Set'],
  ['progress', '01:30:00', '1h 30m'],
  ['delay', '00:00:00', 'Set'],
  ['temperature', '135°F', 'Adjust'],
  ['heatLevel', 'High', 'Set'],
  ['pressureLevel', 'Low', 'Set'],
  ['autoRelease', 'Pulse', 'Set'],
  ['keepWarm', 'On', 'Set'],
  ['preheat', 'Off', 'Set'],
])('%s reads %s', (name, description, actionText) => {
  expect([describeSetting(name, stew, undefined), getActionText(name, stew)]).toEqual([
    description,
    actionText,
  ]);
});

test('the heat levels of searing have different names', () => {
  expect(describeSetting('heatLevel', { cooking_method: 1, temp_level: 1 }, undefined)).toBe('Medium');
});

test('in French, low pressure and low heat are different words', async () => {
  const language = vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  localeService.checkLanguageChange();
  onTestFinished(() => {
    language.mockRestore();
    localeService.checkLanguageChange();
  });
  await vi.waitFor(() => expect(describeSetting('pressureLevel', {}, undefined)).toBe('Basse'));
  expect(describeSetting('heatLevel', {}, undefined)).toBe('Bas');
});
