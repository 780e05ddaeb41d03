/*
 * Renders a button that is labelled with the current announcement and marks it as shown when
 * pressed. Each click thus moves the hook on to the next announcement, through the ids that it
 * keeps in storage.
 */
import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { storage } from '@/platform/keyValue';
import { remoteConfigService } from '@/platform/remoteConfig';
import { renderView } from '@/testing/renderView';
import { Button } from '@/ui/design/controls/Button';
import { useRemoteConfigContent } from './useRemoteConfigContent';

const inLanguages = (id: string, ...languages: string[]) => ({
  id,
  translations: Object.fromEntries(
    languages.map((language) => [language, { title: `${id} in ${language}`, slides: [{}] }]),
  ),
});

// A stored id from an earlier run would hide its announcement here.
beforeEach(() => storage.remove('announcements.shown'));

function Announcement() {
  const { currentItemContent, markAsShown } = useRemoteConfigContent('announcement_');
  return (
    <Button variant="primary" onPress={markAsShown}>
      {currentItemContent?.title ?? 'nothing'}
    </Button>
  );
}

test('shows each announcement once, if it has a text in the app’s language', async () => {
  // `Probe` has no English text, so it is skipped and its id never reaches the storage.
  remoteConfigService.config = {
    ...remoteConfigService.config,
    announcement_1: inLanguages('Probe', 'fr-CA'),
    announcement_2: inLanguages('Hub', 'en', 'fr-CA'),
    announcement_3: inLanguages('Oven', 'en'),
  };
  renderView(<Announcement />);
  await page.getByText('Hub in en').click();
  await page.getByText('Oven in en').click();
  // Nothing is current any more, so this press must leave the stored ids unchanged.
  await page.getByText('nothing').click();
  expect(JSON.parse(storage.getString('announcements.shown') ?? '')).toEqual({ Hub: true, Oven: true });
});
