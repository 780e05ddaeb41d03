import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { expect, test, vi } from 'vitest';
import {
  handleOnboardingKeepAwake,
  isCurrentRouteIntroScreen,
  isRouteCurrent,
  navigationService,
  resetToCookControlMain,
} from './navigationService';

vi.mock('expo-keep-awake');

test('calls before the navigation container exists are dropped without an error', () => {
  const complain = vi.spyOn(console, 'error');
  navigationService.navigate('Help');
  navigationService.setParams({ deviceId: 'D1' });
  navigationService.goBack();
  resetToCookControlMain('D1');
  expect([isCurrentRouteIntroScreen(), isRouteCurrent({ name: 'Help' })]).toEqual([false, false]);
  expect(complain).not.toHaveBeenCalled();
});

test('the phone stays awake while an appliance is being added, and only then', async () => {
  // Simulates a browser, where a single release doesn't release a lock that was acquired twice.
  let locks = 0;
  vi.mocked(activateKeepAwakeAsync).mockImplementation(async () => {
    locks += 1;
  });
  vi.mocked(deactivateKeepAwake).mockImplementation(async () => {
    if (locks === 0) throw new Error('not active');
    locks -= 1;
  });

  handleOnboardingKeepAwake('SetupDevice');
  handleOnboardingKeepAwake('SelectWifi');
  await vi.waitFor(() => expect(activateKeepAwakeAsync).toHaveBeenCalledTimes(2));
  expect(locks).toBe(1);
  handleOnboardingKeepAwake('CookControlMain');
  await vi.waitFor(() => expect(locks).toBe(0));
});
