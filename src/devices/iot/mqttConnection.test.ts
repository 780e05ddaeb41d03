import { Duplex } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { provideBrokerConnection } from '@/testing/soak/mqttInProcess';
import { openMqttConnection } from './mqttConnection';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));

const WELCOME = Buffer.from([0x20, 2, 0, 0]);

test('if the broker closes a new connection at once, opening it fails', async () => {
  const line = new Duplex({
    read() {},
    write(_chunk, _encoding, done) {
      line.push(WELCOME);
      line.destroy();
      done();
    },
  });
  provideBrokerConnection(() => line);
  const credentials = { accessKeyId: 'key', secretKey: 'secret', sessionToken: 'token' };
  const opening = openMqttConnection({ clientId: 'phone', credentials, onMessage() {} });
  await expect(opening).rejects.toThrow('Closed at once');
});
