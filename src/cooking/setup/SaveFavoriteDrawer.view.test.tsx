import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { SaveFavoriteDrawer, type SaveFavoriteDrawerProps, ScreenVariantEnum } from './SaveFavoriteDrawer';

const COOKER_MODEL = 'TP21-6-WIFI';
const { Calculator, Device, Favorite } = ScreenVariantEnum;

function open(props: Partial<SaveFavoriteDrawerProps>) {
  renderView(
    <OverlayHost>
      <SaveFavoriteDrawer isOpen={true} closeDrawer={vi.fn()} title="Stew" {...props} />
    </OverlayHost>,
  );
}

test.each<[Partial<SaveFavoriteDrawerProps>, string[]]>([
  [{}, ['Save to Favorites']],
  [{ modelNumber: COOKER_MODEL }, ['Save to Favorites', 'Download to Appliance']],
  [{ modelNumber: COOKER_MODEL, isSaved: true }, ['Download to Appliance']],
  [
    { isExistingFavorite: true, modelNumber: COOKER_MODEL, pageVariant: Favorite },
    ['Download to Appliance', 'Delete'],
  ],
  [
    { isExistingFavorite: true, modelNumber: COOKER_MODEL, pageVariant: Device },
    ['Save to App Favorites', 'Delete from Appliance'],
  ],
  [
    { isExistingFavorite: true, modelNumber: COOKER_MODEL, pageVariant: Calculator },
    ['Save to App Favorites', 'Delete from Appliance'],
  ],
  [{ isExistingFavorite: true, pageVariant: Favorite }, ['Delete']],
])('for %j the drawer offers %j', async (props, expected) => {
  open(props);
  await expect.element(page.getByText('Stew')).toBeVisible();
  const names = () =>
    page
      .getByRole('button')
      .elements()
      .map(({ textContent }) => textContent)
      .filter(Boolean);
  await expect.poll(names).toEqual(expected);
});

interface OwnerProps extends Pick<SaveFavoriteDrawerProps, 'promptRenameBeforeSaving' | 'showErrorIfExists'> {
  error?: string;
  closeDrawer: () => void;
}

/** Parent that finishes saving at once, with or without an error. */
function Owner({ error, closeDrawer, ...props }: OwnerProps) {
  const [isSaving, setSaving] = useState(false);
  useEffect(() => {
    if (isSaving) setSaving(false);
  }, [isSaving]);
  return (
    <OverlayHost>
      <SaveFavoriteDrawer
        {...{ isSaving, closeDrawer, ...props }}
        isOpen={true}
        error={error}
        onSave={() => setSaving(true)}
      />
    </OverlayHost>
  );
}

test.each([
  ['at once after a failure', 'No room', 0],
  ['a second after a success', undefined, 1000],
])('a drawer that shows no errors closes %s', async (_, error, ms) => {
  const closeDrawer = vi.fn();
  renderView(<Owner error={error} closeDrawer={closeDrawer} />);
  await expect.element(page.getByText('Save to Favorites')).toBeVisible();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  // Click without the test library, which would advance the fake timers.
  flushSync(() => (page.getByText('Save to Favorites').element() as HTMLElement).click());
  expect(closeDrawer).toHaveBeenCalledTimes(ms ? 0 : 1);
  vi.advanceTimersByTime(ms);
  expect(closeDrawer).toHaveBeenCalledOnce();
});

test('the typed name is kept if saving fails', async () => {
  renderView(
    <DialogStage store={startTestStore().store}>
      <Owner
        error="No answer"
        showErrorIfExists={true}
        promptRenameBeforeSaving={true}
        closeDrawer={vi.fn()}
      />
    </DialogStage>,
  );
  const name = page.getByRole('textbox', { name: 'Favorite Name' });
  const save = page.getByRole('button', { name: 'Save to Favorites' });
  await save.click();
  await name.fill('Sunday Stew');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect.element(name).not.toBeInTheDocument();
  await save.click();
  await expect.element(name).toHaveValue('Sunday Stew');
  await closeDialogs();
});
