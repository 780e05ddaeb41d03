import { Duplex } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { SOCKET_CLOSED_ERROR_CODE, SOCKET_ERROR_CODE } from '@/state/wifi/exclusion';
import { provideBrokerConnection } from '@/testing/soak/mqttInProcess';
import { openMqttConnection } from './mqttConnection';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));

const WELCOME = Buffer.from([0x20, 2, 0, 0]);
const SUBSCRIBE = 0x82;

/** Connects to a broker that handles each packet with this function. */
function open(handle: (packet: Buffer, line: Duplex) => void) {
  const line = new Duplex({
    read() {},
    writev(parts, done) {
      handle(Buffer.concat(parts.map(({ chunk }) => chunk)), line);
      done();
    },
  });
  provideBrokerConnection(() => line);
  const credentials = { accessKeyId: 'key', secretKey: 'secret', sessionToken: 'token' };
  return { line, opening: openMqttConnection({ clientId: 'phone', credentials, onMessage() {} }) };
}

test('if the broker closes a new connection at once, opening it fails', async () => {
  const { opening } = open((_packet, line) => {
    line.push(WELCOME);
    line.destroy();
  });
  await expect(opening).rejects.toThrow('Closed at once');
});

test('only a connection that closes while the app subscribes may have been closed because of an appliance', async () => {
  const rejecting = open((packet, line) => {
    if (packet[0] === SUBSCRIBE) line.destroy();
    else line.push(WELCOME);
  });
  const rejected = await rejecting.opening;
  rejected.subscribe(['a']).catch(() => {});
  expect(await rejected.closed).toBe(SOCKET_CLOSED_ERROR_CODE);

  const accepting = open((packet, line) => {
    line.push(packet[0] === SUBSCRIBE ? Buffer.from([0x90, 3, ...packet.subarray(2, 4), 0]) : WELCOME);
  });
  const accepted = await accepting.opening;
  await accepted.subscribe(['a']);
  accepting.line.destroy();
  expect(await accepted.closed).toBe(SOCKET_ERROR_CODE);
});
