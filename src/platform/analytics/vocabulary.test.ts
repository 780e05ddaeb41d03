import { expect, test } from 'vitest';
import { ComponentNames } from './componentNames';
import { eventNames } from './eventNames';
import { firebaseEventsNameMap } from './firebaseNames';
import { getDeviceSettingsTypeValue, getQuickSetConfigFromFavorites } from './parameters';

test('the app still has every event name that the dashboards use', () => {
  expect(new Set(eventNames).size).toBe(100);
  const renamed = eventNames.filter((name) => firebaseEventsNameMap[name] !== name.replaceAll('.', '_'));
  expect(renamed).toHaveLength(13);
  const values = Object.values(ComponentNames);
  expect(values.filter((value) => typeof value === 'string')).toHaveLength(122);
  expect(values.filter((value) => typeof value === 'object')).toHaveLength(8);
  expect(ComponentNames.probe_card_dial).toBe('probe_card_dial');
  expect(ComponentNames.feed.trailer.like).toBe('feed_trailer_like');
});

test.each([
  [
    { mute: 0, volume: 3 },
    { type: 'mute', value: false },
  ],
  [{ volume: 0 }, { type: 'volume', value: -1 }],
  [{ device_name: undefined }, { type: 'name', value: '' }],
  [{ temp_unit: 0 }, { type: 'temp_unit', value: 'F' }],
  [{ weight_unit: 1 }, { type: 'weight_unit', value: 'gr' }],
  [{ brightness: 80 }, { type: 'brightness', value: 80 }],
  [{ time_zone: 'UTC' }, undefined],
])('a change of the settings %j is logged as %j', (payload, expected) => {
  expect(getDeviceSettingsTypeValue(payload)).toEqual(expected);
});

test('a saved cook is logged with the settings that its appliance supports', () => {
  const favorite = {
    name: 'Roast',
    target_temp: 140,
    rest_time: 300,
    keep_warm: 0,
    notifications: [{ notification_category: 0 }, { notification_category: 1 }],
  };
  expect(getQuickSetConfigFromFavorites(favorite, 'TP21-6-WIFI')).toEqual({ target_temp: 140, keep_warm: 0 });
  expect(getQuickSetConfigFromFavorites(favorite, 'TV12-1-HUB')).toEqual({
    target_temp: 140,
    rest_time: 300,
    has_flip: true,
  });
  expect(getQuickSetConfigFromFavorites(favorite, 'TV11')).toBeUndefined();
});
