/*
 * Compares the topic and body that processWifiSendData builds for each protocol version. v2 and v3
 * share an envelope and differ in their topics, while v1 sends the cooker's value itself with a
 * command ID added.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { processWifiSendData } from './commands';

beforeEach(() => {
  // The envelope's time_stamp comes from Date.now(), so the clock has to stand still.
  vi.useFakeTimers({ now: 1000 });
});
afterEach(() => {
  vi.useRealTimers();
});

test.each([
  ['v2', 7, 'tvl-v2/cmd/thermometer/C~D/req/start-session'],
  ['v3', 'r', 'tvl-v3/cmd/oven/C~D/start-session'],
] as const)('a %s command is sent in an envelope', (version, requestId, topic) => {
  const payload = { cognitoId: 'C', clientId: 'phone', command: 'start-session', requestId };
  expect(processWifiSendData({ deviceId: 'D', version, payload })).toEqual({
    topic,
    payload: {
      version: '1.0.0',
      env: 'dev',
      time_stamp: 1000,
      request_id: requestId,
      client_id: 'phone',
      response_topic: `tvl-${version}/cmd/app/C~D/res/${requestId}`,
      data: {},
    },
  });
  const nobodys = { ...payload, cognitoId: undefined };
  expect(() => processWifiSendData({ deviceId: 'D', version, payload: nobodys })).toThrow('Unauthenticated');
});

test('a cooker’s value is sent without an envelope, and keeps its ID when it is sent again', () => {
  // Frozen, so writing the ID onto the value would throw. It is remembered by object identity
  // instead, and sending the same object again finds it.
  const value = Object.freeze({ object: ['favorites'] });
  const payload = { update: 'get_object', value, cognitoId: 'C', isDeviceSharingSupported: true };
  const send = () => processWifiSendData({ deviceId: 'D', version: 'v1', payload });
  expect(send()).toEqual({
    topic: 'D/cmd/get_object/C',
    payload: { ...value, command: expect.any(Number) },
  });
  expect(send()).toEqual(send());

  // A value that brings its own command keeps it. Without device sharing the topic has no
  // identity, so a missing cognitoId doesn't throw.
  const old = { update: 'cook', value: { command: 7 } };
  expect(processWifiSendData({ deviceId: 'D', version: 'v1', payload: old })).toEqual({
    topic: 'D/cmd/cook',
    payload: { command: 7 },
  });
});
