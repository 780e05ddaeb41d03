import { useState } from 'react';
import { View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { Typography } from '@/ui/design/theme/Typography';
import { Fade } from './Fade';

let close = () => {};

function Stage() {
  const [isOpen, setOpen] = useState(true);
  close = () => setOpen(false);
  return (
    <View style={{ padding: 20 }}>
      {isOpen && (
        <Fade duration={100_000} style={{ margin: 10 }}>
          <Typography>Beef</Typography>
        </Fade>
      )}
      <Typography>Salmon</Typography>
    </View>
  );
}

test('a removed view fades out in its place, and can’t be reached', async () => {
  renderView(<Stage />);
  const beef = page.getByText('Beef');
  await expect.element(beef).toBeInTheDocument();
  const place = beef.element().getBoundingClientRect();
  const salmon = page.getByText('Salmon').element();
  const below = salmon.getBoundingClientRect().top;
  close();
  await vi.waitFor(() => expect(beef.element().closest('[inert]')).not.toBeNull());
  expect(beef.element().getBoundingClientRect()).toEqual(place);
  // The views below move up at once.
  expect(salmon.getBoundingClientRect().top).toBeLessThan(below);
  for (const fading of document.getAnimations()) fading.finish();
  await expect.element(beef).not.toBeInTheDocument();
});

test('a view that is removed while it fades in fades out from its current opacity', async () => {
  renderView(<Stage />);
  const beef = page.getByText('Beef');
  await expect.element(beef).toBeInTheDocument();
  const [coming] = document.getAnimations();
  if (coming) coming.currentTime = 40_000;
  close();
  await vi.waitFor(() => expect(beef.element().closest('[inert]')).not.toBeNull());
  const fading = beef.element().closest('[inert]') as HTMLElement;
  expect(fading.getAnimations()).toHaveLength(1);
  expect(Number(getComputedStyle(fading).opacity)).toBeCloseTo(0.4, 1);
});
