/*
 * Checks what the console transport prints, with the console methods replaced by silent spies that
 * are reset before each test. One test writes through a channel, and the other calls the transport
 * directly with its own record.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { consoleTransport, getConfig, sagaLog } from './log';

const group = vi.spyOn(console, 'groupCollapsed');
const extras = vi.spyOn(console, 'log');
const trace = vi.spyOn(console, 'trace');

beforeEach(() => {
  for (const spy of [group, extras, trace]) spy.mockReset().mockReturnValue();
});

test('a channel writes the joined texts on one line, and other values below it', () => {
  sagaLog.info('a', 'b', 3, new Error('lost'), 'editor://file/App.tsx');

  const [line, levelStyle, channelStyle] = group.mock.lastCall ?? [];
  // The number 3 is missing from the line because only texts and error messages are joined: "a" +
  // "b" + " lost".
  expect(line).toMatch(/^%c[^%]+ \| %cSAGA%c \| INFO : ab lost$/);
  expect(levelStyle).toContain('#9ABBDB');
  expect(channelStyle).toContain('DarkSlateBlue');
  expect(extras.mock.calls).toEqual([[3], ['cursor://file/App.tsx']]);
  expect(trace).not.toHaveBeenCalled();
});

test('a record without a channel shows no channel name', () => {
  const rawMsg = { probe: 1 };
  expect(consoleTransport({ rawMsg, level: { text: 'warn' }, options: getConfig().transportOptions })).toBe(
    true,
  );

  // The line and two level styles. A channel would add a fourth argument.
  expect(group.mock.lastCall).toHaveLength(3);
  expect(group.mock.lastCall?.[0]).toMatch(/^%c[^%]+ \| %c \| WARN : $/);
  expect(extras).toHaveBeenCalledWith(rawMsg);
  expect(trace).toHaveBeenCalled();
  expect(consoleTransport()).toBe(false);
});
