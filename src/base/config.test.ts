import { expect, test } from 'vitest';
import { config } from './config';

test('tests never meet the simulator that somebody runs on this machine', () => {
  expect(JSON.stringify(config)).not.toContain(':4010');
});
