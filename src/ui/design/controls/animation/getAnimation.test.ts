import { expect, test } from 'vitest';
import { getAnimation } from './getAnimation';

test('an animation is loaded once, and unknown names have none', async () => {
  const first = getAnimation('loading');
  expect(getAnimation('loading')).toBe(first);
  expect(await first).toMatchObject({ nm: 'loading', v: '5.9.0' });
  for (const name of ['constructor', 'toString', '', 'unknown']) expect(getAnimation(name)).toBeUndefined();
});

test('the confetti has the size and the duration that the screens expect', async () => {
  const measures = { w: 640, h: 1100, ip: 0 };
  expect(await getAnimation('cookComplete')).toMatchObject({ ...measures, fr: 24, op: 67 });
  expect(await getAnimation('cookComplete250Confetti')).toMatchObject({ ...measures, fr: 30, op: 70 });
});
