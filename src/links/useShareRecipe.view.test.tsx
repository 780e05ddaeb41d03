import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { config } from '@/base/config';
import { shareSheet } from '@/platform/share';
import { DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { nextFrame } from '@/testing/waitUntil';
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

test('a recipe is shared as a short link, with one share sheet at a time', async () => {
  const buildShortLink = vi.spyOn(dynamicLinks, 'buildShortLink').mockResolvedValue('https://go.example/abc');
  const sheet = vi.spyOn(shareSheet, 'shareText').mockResolvedValue(undefined);
  onTestFinished(() => sheet.mockRestore());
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

const rejectWith = (name: string) => () => Promise.reject(new DOMException('', name));

test.each([
  ['has no share sheet gets a copy', undefined, true],
  ['refuses to open its share sheet, as in a frame, gets a copy', rejectWith('NotAllowedError'), true],
  ['has a share sheet, and who closes it, gets no copy', rejectWith('AbortError'), false],
])('a user whose browser %s of the link', async (_case, share, isCopied) => {
  vi.spyOn(dynamicLinks, 'buildShortLink').mockResolvedValue('https://go.example/abc');
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  const show = vi.spyOn(toasts, 'show').mockClear();
  const sheet = vi.fn(share);
  Object.defineProperty(navigator, 'share', { configurable: true, value: share && sheet });
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'share'));
  renderView(<Recipe />);
  await page.getByRole('button', { name: 'Share' }).click();
  await vi.waitFor(() => expect(share ? sheet : writeText).toHaveBeenCalled());
  await nextFrame();
  expect(writeText.mock.calls).toEqual(isCopied ? [['https://go.example/abc']] : []);
  expect(show.mock.calls).toEqual(isCopied ? [[expect.objectContaining({ text1: 'Copied' })]] : []);
});

test('if the browser can neither share nor copy a link, the link is shown, and the user can try again', async () => {
  vi.spyOn(dynamicLinks, 'buildShortLink').mockResolvedValue('https://go.example/abc');
  const writeText = vi
    .spyOn(navigator.clipboard, 'writeText')
    .mockRejectedValue(new DOMException('', 'NotAllowedError'));
  Object.defineProperty(navigator, 'share', { configurable: true, value: undefined });
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'share'));
  const { store } = startTestStore();
  renderView(
    <DialogStage store={store}>
      <Recipe />
    </DialogStage>,
  );
  await page.getByRole('button', { name: 'Share' }).click();
  const link = page.getByText('https://go.example/abc');
  await expect.element(link).toBeVisible();
  writeText.mockClear().mockResolvedValue();
  await page.getByRole('button', { name: 'Try Again' }).click();
  await expect.element(link).not.toBeInTheDocument();
  expect(writeText).toHaveBeenCalledExactlyOnceWith('https://go.example/abc');
});
