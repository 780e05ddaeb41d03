/*
 * Tests the time limit for lazy code with fake timers and a simulated network. Script elements in
 * the head play the part of the loader's requests and record the events they receive. The test
 * first lets requests time out, then asks for the same file again and expects a second address to
 * be used.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { endStalledCode, LAZY_CHUNK_LIMIT_MS } from './endStalledCode';

/** As the program's loader asks for a file, but browsers fetch no such type: this one neither comes nor fails. */
function ask(file: string) {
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

test('code that neither comes nor fails counts as failed in the end, and is then asked for anew', async () => {
  // Only timeouts are faked, so promises and the MutationObserver work as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const sent: string[] = [];
  const network = vi.spyOn(document.body, 'append').mockImplementation((...scripts) => {
    for (const script of scripts as HTMLScriptElement[]) {
      // Reads the address during the append, because `askAnew` restores the original one right
      // after it.
      sent.push(script.src);
      script.dispatchEvent(new Event('load'));
    }
  });
  onTestFinished(() => network.mockRestore());

  const code = `${location.origin}/_expo/static/js/web/Recipe-1.js`;
  // Already in the head when the limit starts, so it is found without the observer.
  const early = ask(code);
  endStalledCode();
  const late = ask(code);
  const arrived = ask(code);
  const others = ask('https://accounts.example/sign-in.js');
  // The browser tells of them after this task.
  await Promise.resolve();
  arrived.script.dispatchEvent(new Event('load'));
  // What has come wakes nobody later.
  expect(vi.getTimerCount()).toBe(2);
  vi.advanceTimersByTime(LAZY_CHUNK_LIMIT_MS - 1);
  expect(late.outcomes).toEqual([]);
  vi.advanceTimersByTime(1);
  const outcomes = [early, late, arrived, others].map((file) => file.outcomes);
  expect(outcomes).toEqual([['error'], ['error'], ['load'], []]);

  // The timeouts have stored 1 attempt for this address, so this request goes out with
  // `?attempt=1`.
  const again = ask(code);
  await Promise.resolve();
  expect(sent).toEqual([`${code}?attempt=1`]);
  expect(again.outcomes).toEqual(['load']);
});
