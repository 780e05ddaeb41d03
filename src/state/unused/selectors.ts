/** Selectors that nothing in the app uses. Those in use are in each slice's own `selectors.ts`. */

import { sharedDeviceRoles } from '@/base/catalogue/access';
import { createSelector } from '@/state/access/createSelector';
import { fieldSelectorsOf } from '@/state/access/fieldSelectors';
import { localMediaPathFromPropsSelector } from '@/state/access/propsSelectors';
import { userSelector } from '@/state/auth/selectors';
import { photoStateByCommentIdSelector } from '@/state/comment/selectors';
import {
  categoriesSelector,
  type DeviceRootState,
  notificationCategoriesSelector,
} from '@/state/device/baseSelectors';
import { probeSelector } from '@/state/device/probeSelectors';
import {
  deviceSelector,
  deviceStateSelector,
  modelCategoryIdSelector,
  recordedDataSelector,
  stableListOptions,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import { displayActiveTimerSelector } from '@/state/globalTimer/selectors';
import { guidedSessionTimerIdsSelector, progressIndexSelector } from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';

const user = fieldSelectorsOf(userSelector);
export const userEmailVerifiedSelector = user('email_verified');
export const expiresAtSelector = user('expires_at');
export const cognitoTokenSelector = user('cognito_token');
export const lastEmailVerifiedTimeSelector = (state: RootState) => state.Auth.lastEmailVerifiedTime;

export const deviceSliceSelector = (state: DeviceRootState) => state.Device;
export const deviceUniqueDeviceSelector = (state: DeviceRootState) => state.Device.uniqueDevices;
export const peripheralToDeviceMapSelector = (state: RootState) => state.Bluetooth.peripheralToDeviceMap;

const categoryOf = (shortCode: string) => (state: DeviceRootState) =>
  Object.values(categoriesSelector(state)).find(({ short_code }) => short_code === shortCode);
export const smartCookerCategorySelector = categoryOf('SC');
export const smartThermometerCategorySelector = categoryOf('ST');
export const smartToafCategorySelector = categoryOf('SO');

const device = fieldSelectorsOf(deviceSelector);
export const deviceHapticSelector = device('haptic');
export const deviceBrightnessSelector = fieldSelectorsOf(device('display'))('brightness');

const cook = fieldSelectorsOf(deviceStateSelector);
export const tempLevelSelector = cook('temp_level');
export const flipSelector = cook('flip');
export const targetTempSelector = cook('target_temp');
export const timeStampTimeSelector = cook('time_stamp');

export const sharedDevicesSelector = createSelector(
  [uniqueDevicesSelector],
  (devices) => Object.values(devices).filter(({ role }) => role && sharedDeviceRoles.includes(role)),
  stableListOptions,
);

export const notificationCategoriesByDeviceIdSelector = createSelector(
  [notificationCategoriesSelector, modelCategoryIdSelector],
  (categories, categoryId) => categories.filter(({ category_id }) => category_id === categoryId),
);

export const probeSerialNumberSelector = fieldSelectorsOf(probeSelector)('serial_number');

export const processSliceSelector = (state: RootState) => state.Process;
export const graphDataByIdSelector = (state: RootState) => state.Process.graphDataById;
export const recordedConnectivityTypeSelector = fieldSelectorsOf(recordedDataSelector)('connectivityType');
export const calculatorDataLoadingSelector = (state: RootState) => state.Calculator.loadingData;
export const favoriteCalculationErrorSelector = (state: RootState) => state.Favorite.favoriteCalculationError;

interface ForRecipe {
  recipeId?: string;
  guidedId?: string;
}

/** Whether the recipe's current step has a timer, even if the timer isn't running. */
export const isCurrentStepTimerTriggeredSelector = (state: RootState, props: ForRecipe): boolean =>
  !!guidedSessionTimerIdsSelector(state, props)?.[progressIndexSelector(state, props)];

export const displayActiveTimerTimerFinishedSelector = (
  state: RootState,
  props: ForRecipe & { index?: number },
) => displayActiveTimerSelector(state, props)?.timerFinished;

export const multiImageSourceSelector = (state: RootState) => state.Camera.multiImageSource;

export const photoStateByLocalMediaPathSelector = (
  state: RootState,
  props: { commentId: string | undefined; localMediaPath: string | undefined },
) => photoStateByCommentIdSelector(state, props)?.[localMediaPathFromPropsSelector(state, props) ?? ''];

export const searchSortBy = (state: RootState) => state.Search.sortBy;
