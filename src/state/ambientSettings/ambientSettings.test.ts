import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { actions, selectAmbientSettingsByDeviceId } from './slice';

test('the latest setting of each hub is kept', () => {
  const { dispatch, getState } = startTestStore();
  dispatch(actions.updateAmbientSettings({ deviceId: 'b', ambientTemperature: 'Show' }));
  dispatch(actions.updateAmbientSettings({ deviceId: 'a', ambientTemperature: 'Show' }));
  dispatch({
    type: 'AmbientSettings/updateAmbientSettings',
    payload: { deviceId: 'b', ambientTemperature: 'Hide' },
  });
  expect(getState().AmbientSettings.ids).toEqual(['b', 'a']);
  expect(selectAmbientSettingsByDeviceId(getState(), 'b')).toEqual({
    deviceId: 'b',
    ambientTemperature: 'Hide',
  });
  expect(selectAmbientSettingsByDeviceId(getState(), 'c')).toBeUndefined();
});
