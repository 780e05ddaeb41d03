import { expect, test, vi } from 'vitest';
import { sendHttp } from './http';

test('a request without a response ends after half a minute', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', (_url: string, { signal }: { signal: AbortSignal }) => {
    return new Promise((_resolve, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
  });
  const onRejected = vi.fn();
  const request = sendHttp({ url: 'https://service.example' }).catch(onRejected);
  await vi.advanceTimersByTimeAsync(29_999);
  expect(onRejected).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  await request;
  expect(onRejected).toHaveBeenCalledOnce();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});
