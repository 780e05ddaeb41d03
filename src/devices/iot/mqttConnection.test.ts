import { Duplex } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { provideDial } from '@/testing/soak/mqttInProcess';
import { openConnection } from './mqttConnection';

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
  provideDial(() => line);
  const credentials = { accessKeyId: 'key', secretKey: 'secret', sessionToken: 'token' };
  const opening = openConnection({ clientId: 'phone', credentials, onMessage() {} });
  await expect(opening).rejects.toThrow('Closed at once');
});
