import { expect, onTestFinished, test, vi } from 'vitest';
import { LAZY_CHUNK_LIMIT_MS, timeOutLazyChunks } from './timeOutLazyChunks';

/**
 * Requests a file like the code loader does, but with a type that browsers don't load. So the request neither succeeds
 * nor fails.
 */
function requestFile(file: string) {
  const script = document.createElement('script');
  script.type = 'text/plain';
  script.src = file;
  const outcomes: string[] = [];
  const end = ({ type }: Event) => {
    outcomes.push(type);
    script.remove();
  };
  script.addEventListener('load', end);
  script.addEventListener('error', end);
  document.head.append(script);
  onTestFinished(() => script.remove());
  return { script, outcomes };
}

test('code that neither arrives nor fails counts as failed after the time limit, and is requested again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const sent: string[] = [];
  const network = vi.spyOn(document.body, 'append').mockImplementation((...scripts) => {
    for (const script of scripts as HTMLScriptElement[]) {
      sent.push(script.src);
      script.dispatchEvent(new Event('load'));
    }
  });
  onTestFinished(() => network.mockRestore());

  const code = `${location.origin}/_expo/static/js/web/Recipe-1.js`;
  const early = requestFile(code);
  timeOutLazyChunks();
  const pending = requestFile(code);
  const arrived = requestFile(code);
  const others = requestFile('https://accounts.example/sign-in.js');
  // Wait until the browser has reported the new scripts, which it does after the current task.
  await Promise.resolve();
  arrived.script.dispatchEvent(new Event('load'));
  // Files that have arrived leave no timer.
  expect(vi.getTimerCount()).toBe(2);
  vi.advanceTimersByTime(LAZY_CHUNK_LIMIT_MS - 1);
  expect(pending.outcomes).toEqual([]);
  vi.advanceTimersByTime(1);
  const outcomes = [early, pending, arrived, others].map((file) => file.outcomes);
  expect(outcomes).toEqual([['error'], ['error'], ['load'], []]);

  const again = requestFile(code);
  await Promise.resolve();
  expect(sent).toEqual([`${code}?attempt=1`]);
  expect(again.outcomes).toEqual(['load']);
});
