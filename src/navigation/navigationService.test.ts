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

test('before there is a container, calls are dropped without a word', () => {
  const complain = vi.spyOn(console, 'error');
  navigationService.navigate('Help');
  navigationService.setParams({ deviceId: 'D1' });
  navigationService.goBack();
  resetToCookControlMain('D1');
  expect([isCurrentRouteIntroScreen(), isRouteCurrent({ name: 'Help' })]).toEqual([false, false]);
  expect(complain).not.toHaveBeenCalled();
});

test('the phone stays awake exactly while an appliance is added', async () => {
  // As in a browser: a lock that is taken twice is held for ever.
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
