import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';

test('the state contains whether a full-screen video is open', () => {
  const { dispatch, getState } = startTestStore();
  const show = (inModal: boolean) => dispatch({ type: 'VIDEO_SET_IN_MODAL', payload: { inModal } });
  expect(getState().Video.inModal).toBe(false);
  show(true);
  expect(getState().Video.inModal).toBe(true);
  show(false);
  expect(getState().Video.inModal).toBe(false);
});
