import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { config } from '@/base/config';
import { shareSheet } from '@/platform/share';
import { renderView } from '@/testing/renderView';
import { Button } from '@/ui/design/controls/Button';
import { toasts } from '@/ui/design/toast/toasts';
import { dynamicLinks } from './DynamicLinks';
import { useShareRecipe } from './useShareRecipe';

const recipe = { recipe_id: '7', name: 'Roast', description: 'Slow', cover_photo: 'roast.jpg' };

function Recipe() {
  const share = useShareRecipe(recipe);
  return (
    <Button variant="secondary" size="large" onPress={share}>
      Share
    </Button>
  );
}

test('a recipe is shared as a short link, in one sheet at a time', async () => {
  const buildShortLink = vi.spyOn(dynamicLinks, 'buildShortLink').mockResolvedValue('https://go.example/abc');
  const sheet = vi.spyOn(shareSheet, 'shareText').mockResolvedValue(undefined);
  let close = () => {};
  sheet.mockReturnValueOnce(
    new Promise((resolve) => {
      close = () => resolve(undefined);
    }),
  );
  renderView(<Recipe />);
  const press = () => page.getByRole('button', { name: 'Share' }).click();

  await press();
  await press();
  await vi.waitFor(() => expect(buildShortLink).toHaveBeenCalledTimes(2));
  expect(buildShortLink).toHaveBeenLastCalledWith({
    link: config.WEBSITE_URL,
    queryParams: { url: 'torvel:///recipes/7/story' },
    social: { description: 'Slow', image: 'roast.jpg', title: 'Roast' },
  });
  expect(sheet).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ title: 'Roast', message: 'https://go.example/abc', subject: 'Slow' }),
  );

  close();
  sheet.mockRejectedValueOnce(new Error('no sheet'));
  await press();
  await press();
  await vi.waitFor(() => expect(sheet).toHaveBeenCalledTimes(3));
});

test('a person whose browser has no sheet is told that the link was copied', async () => {
  vi.spyOn(dynamicLinks, 'buildShortLink').mockResolvedValue('https://go.example/abc');
  vi.spyOn(shareSheet, 'shareText').mockResolvedValueOnce('copied');
  const show = vi.spyOn(toasts, 'show');
  renderView(<Recipe />);
  await page.getByRole('button', { name: 'Share' }).click();
  await vi.waitFor(() => expect(show).toHaveBeenCalledWith(expect.objectContaining({ text1: 'Copied' })));
});
