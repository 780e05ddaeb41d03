/*
 * Checks how an appliance's ID is read from a topic, how topic templates are filled in, and which
 * identity and command form apply to an appliance. The plain functions are called directly. The
 * generators read the state, so they run as a saga of a test store and hand their result out
 * through `found`, which works because they finish before `startTestStore` returns.
 */
import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { getDeviceIdFromTopic, getDeviceSharingSupported, getPubSubCognitoId, processTopics } from './topics';

// In `C~D` the second part is the appliance. A level without `~`, such as `D`, is itself the ID,
// and a missing level gives an empty text.
test.each([
  ['$aws/events/presence/connected/D', 'D'],
  ['$aws/events/presence/connected', ''],
  ['D/evt/device', 'D'],
  ['tvl-v3/cmd/app/C~D/res/R', 'D'],
  ['tvl-v2/dt/thermometer/D/probes', 'D'],
  ['tvl-v2', ''],
  ['', ''],
])('the topic "%s" belongs to the appliance "%s"', (topic, deviceId) => {
  expect(getDeviceIdFromTopic(topic)).toBe(deviceId);
});

test('without an identity only the topics that need none are used', () => {
  const topics = ['tvl-v2/dt/thermometer/{cognito_id}~{device_id}/+', '{device_id}/evt/device'];
  const fill = (cognitoId?: string) => processTopics({ deviceId: 'D', cognitoId, topics });
  expect(fill('C')).toEqual(['tvl-v2/dt/thermometer/C~D/+', 'D/evt/device']);
  expect(fill()).toEqual(['D/evt/device']);
});

test.each([
  ['CONTROL', 'owner'],
  ['VIEW', 'owner'],
  ['OWNER', 'me'],
  [undefined, 'me'],
])('with the role %s, the topics of an appliance contain the identity of: %s', (role, cognitoId) => {
  let found: unknown;
  startTestStore({
    state: {
      Auth: { user: { cognito_id: 'me' } },
      Device: { uniqueDevices: { D: { role, owner_cognito_id: 'owner' } } },
    },
    families: [
      function* () {
        found = yield* getPubSubCognitoId('D');
      },
    ],
  });
  expect(found).toBe(cognitoId);
});

// The entry asks for firmware 1.2.0, and that version itself passes. The app's version 1.0.0 is
// above the minimum 0.0.1, so the firmware decides here.
test.each([
  ['TV11', undefined, true],
  ['TP21-6-WIFI', '1.0.0', false],
  ['TP21-6-WIFI', '1.2.0', true],
])(
  '%s with firmware %s accepts commands with an identity: %s',
  (model_number, manifest_version, expected) => {
    let found: unknown;
    const entry = { name: 'device_sharing', model_number, min_app_version: '0.0.1', min_fw_version: '1.2.0' };
    startTestStore({
      state: {
        App: { deviceInfo: { APP_VERSION: '1.0.0' } as never },
        Device: {
          uniqueDevices: { D: { device: { model_number, manifest_version } } },
          featureCompatibilitiesState: { loading: false, data: [entry], error: null },
        },
      },
      families: [
        function* () {
          found = yield* getDeviceSharingSupported('D');
        },
      ],
    });
    expect(found).toBe(expected);
  },
);
