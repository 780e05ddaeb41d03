/*
 * Checks the two steps from tagged text to styled parts: splitting the text into runs, and
 * filtering the properties of one run. Crash reporting is mocked so that the tests can read the
 * reports, and the mocks are cleared before each test because the call counts would otherwise add
 * up.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { sentryCaptureException, sentryCaptureMessage } from '@/platform/crashReporting';
import { splitRuns } from './splitRuns';
import { parseTextProps } from './textProps';

vi.mock('@/platform/crashReporting', () => ({
  sentryCaptureException: vi.fn(),
  sentryCaptureMessage: vi.fn(),
}));
beforeEach(() => vi.clearAllMocks());

// A tag that is never closed stays plain text. An attribute without a value becomes true, the
// string "false" becomes a boolean, and the empty text between adjacent tags is dropped.
test.each([
  ['Plain < text', ['Plain < text']],
  [
    'It <text bold color="textAccent">now bakes</text> bread',
    ['It ', { bold: true, color: 'textAccent', children: 'now bakes' }, ' bread'],
  ],
  [
    '<text italic="false">a</text><text underline>b</text>',
    [
      { italic: false, children: 'a' },
      { underline: true, children: 'b' },
    ],
  ],
  ['Never <text bold>closed', ['Never <text bold>closed']],
])('the styled parts of %s', (text, runs) => {
  expect(splitRuns(text)).toEqual(runs);
});

test('valid properties of a styled part are kept, and others are reported', () => {
  const good = { children: 'now', bold: true, color: 'textAccent' };
  expect(parseTextProps(good)).toEqual(good);
  expect(sentryCaptureMessage).not.toHaveBeenCalled();

  // Three properties fail for different reasons: size is an unknown name, italic isn't a boolean,
  // and pink isn't a colour name.
  const input = { ...good, size: 'large', italic: 'very', color: 'pink' };
  const output = { children: 'now', bold: true };
  expect(parseTextProps(input)).toEqual(output);
  // There is one report for all three, because the output is compared with the input as a whole.
  expect(sentryCaptureMessage).toHaveBeenCalledExactlyOnceWith(
    'RichText properties were filtered during parsing',
    {
      level: 'warning',
      tags: { functionName: 'parseTextProps', errorType: 'property_filtering' },
      extra: { input, output },
    },
  );
});

test('a styled part whose properties aren’t a record is empty', () => {
  expect(parseTextProps('bold')).toEqual({});
  expect(vi.mocked(sentryCaptureException).mock.lastCall?.[0]).toMatchObject({
    tags: { functionName: 'parseTextProps', errorType: 'validation_failure' },
    extra: { input: 'bold' },
  });
});
