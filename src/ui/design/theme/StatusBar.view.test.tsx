/*
 * Checks in a browser that the colour scheme of the document follows the mounted `StatusBar`s,
 * including one with a fixed theme that opens and closes over the first.
 */
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { StatusBar } from '@/ui/design/theme/StatusBar';
import { Typography } from '@/ui/design/theme/Typography';

function App() {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <StatusBar />
      {isOpen && <StatusBar themeType="light" />}
      <Typography onPress={() => setOpen(!isOpen)}>Light screen</Typography>
    </>
  );
}

test('parts that the browser renders follow the theme of the app, and of screens with a fixed theme', async () => {
  const expectScheme = (scheme: string) =>
    vi.waitFor(() => expect(document.documentElement.style.colorScheme).toBe(scheme));
  renderView(<App />);
  await expectScheme('dark');
  await page.getByText('Light screen').click();
  await expectScheme('light');
  // Removes the light `StatusBar`. The outer one doesn't run its effect again, so only the
  // clean-up of the removed one restores the dark scheme.
  await page.getByText('Light screen').click();
  await expectScheme('dark');
});
