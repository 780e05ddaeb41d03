/*
 * Checks which videos `chooseVideos` reports as visible, and the order in which it loads them.
 */
import { expect, test } from 'vitest';
import { chooseVideos } from './chooseVideos';

/**
 * Undefined, null and '' stand for rows without a video, and 'soup' appears twice to test that
 * duplicates are dropped.
 */
const ids = [undefined, 'soup', '', 'stew', null, 'pie', 'cake', 'soup'];

// For rows 3 to 5, the visible videos come from the bottom up (pie, stew), then the next one below
// (cake) and the nearest above (soup).
test.each([
  { visible: [], inSight: [], wanted: ['soup'] },
  { visible: [0], inSight: [], wanted: ['soup'] },
  { visible: [2, 3], inSight: ['stew'], wanted: ['stew', 'pie', 'soup'] },
  { visible: [3, 4, 5], inSight: ['stew', 'pie'], wanted: ['pie', 'stew', 'cake', 'soup'] },
  { visible: [6, 7], inSight: ['cake', 'soup'], wanted: ['soup', 'cake', 'pie'] },
])(
  'with the rows $visible on the screen, the videos $wanted load in this order',
  ({ visible, ...choice }) => {
    expect(chooseVideos(ids, visible)).toEqual(choice);
  },
);
