import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { featureFlagActions } from '@/state/featureFlags/slice';
import { closeDialogs, DialogStage } from '@/testing/DialogStage';
import { pickPhoto } from '@/testing/photoLibrary';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

afterEach(closeDialogs);

const roast = { name: 'Roast', model_number: '', data: {} };

test('the entered texts are kept until the favourite is saved', async () => {
  const { store, dispatch, actions } = startTestStore();
  dispatch(featureFlagActions.toggleFlag({ name: 'cookControlRedesignFavorites', enabled: false }));
  renderView(<DialogStage store={store} />);
  const onSaveSuccess = vi.fn();
  const { promise } = modalPortal.show('SaveCookingSettingsDrawer', {
    deviceId: 'hub',
    defaultName: 'Roast',
    defaultIcon: 'ico_beef.png',
    favoriteData: { target_temp: 145 },
    onSaveSuccess,
  });
  const notes = page.getByRole('textbox', { name: 'Notes' });
  const save = page.getByRole('button', { name: 'Save' });
  await notes.fill('Salt it the day before.');
  await save.click();
  dispatch(favoriteActionCreators.postFavoriteCalculationFailed('No room'));
  await expect.element(notes).toHaveValue('Salt it the day before.');
  await save.click();

  const sent = actions.filter(favoriteActionCreators.postFavoriteCalculation.match);
  const data = { target_temp: 145, icon: 'ico_beef.png', notes: 'Salt it the day before.' };
  expect(sent.map(({ payload }) => payload.data)).toEqual([data, data]);
  const saved = { name: 'Roast', model_number: '', data, favorite_calculation_id: 'f1' };
  dispatch(favoriteActionCreators.postFavoriteCalculationSuccess(saved));
  await promise;
  expect(onSaveSuccess.mock.calls).toEqual([['f1']]);
});

test('in browsers, a picked picture is released when it is replaced or the drawer closes', async () => {
  const { store, dispatch } = startTestStore();
  dispatch(featureFlagActions.toggleFlag({ name: 'cookControlRedesignFavorites', enabled: false }));
  renderView(<DialogStage store={store} />);
  const createUrlSpy = vi.spyOn(URL, 'createObjectURL');
  const revokeUrlSpy = vi.spyOn(URL, 'revokeObjectURL');
  modalPortal.show('SaveCookingSettingsDrawer', {
    deviceId: 'hub',
    defaultName: 'Roast',
    favoriteData: {},
    onSaveSuccess() {},
  });
  const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg"/>')}`;
  const edit = page.getByRole('button', { name: 'Edit Image' }).last();
  pickPhoto(picture);
  await edit.click();
  await vi.waitFor(() => expect(createUrlSpy).toHaveBeenCalledTimes(1));
  pickPhoto(picture);
  await edit.click();
  await vi.waitFor(() => expect(revokeUrlSpy.mock.calls).toEqual([[createUrlSpy.mock.results[0]?.value]]));
  await page.getByRole('button', { name: 'Cancel' }).click();
  await vi.waitFor(() => expect(revokeUrlSpy).toHaveBeenCalledTimes(2));
});

test.each([
  [
    'saved',
    'Save',
    (onDone: () => void) =>
      modalPortal.show('SaveCookingSettingsDrawer', {
        deviceId: 'hub',
        defaultName: 'Roast',
        favoriteData: {},
        onSaveSuccess: onDone,
      }),
    favoriteActionCreators.postFavoriteCalculationSuccess({ ...roast, favorite_calculation_id: 'f1' }),
  ],
  [
    'removed',
    'Remove Favorite',
    (onRemoveSuccess: () => void) =>
      modalPortal.show('RemoveFavoriteDrawer', { favoriteId: 'f1', onRemoveSuccess }),
    favoriteActionCreators.deleteFavoriteCalculationSuccess({ calculationId: 'f1' }),
  ],
] as const)(
  'if the user closes the drawer early, the caller still learns that the favourite is %s',
  async (_, name, show, success) => {
    const { store, dispatch } = startTestStore();
    renderView(<DialogStage store={store} />);
    const onDone = vi.fn();
    const { promise } = show(onDone);
    await page.getByRole('button', { name, exact: true }).click();
    await page.getByRole('button', { name: 'Cancel' }).click();
    await promise;
    expect(onDone).not.toHaveBeenCalled();
    dispatch(success);
    await expect.poll(() => onDone.mock.calls.length).toBe(1);
  },
);
