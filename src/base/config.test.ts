/*
 * Searches the serialised config, so nested addresses are covered as well.
 */
import { expect, test } from 'vitest';
import { config } from './config';

test('tests don’t use a simulator that runs on this machine', () => {
  expect(JSON.stringify(config)).not.toContain(':4010');
});
