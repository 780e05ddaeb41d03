/*
 * Marks the fields of the slices as Ann's, then follows the marks through her sign-out, a sign-in
 * of Ben and her return. The first comparison shows which fields belong to the phone, the second
 * that Ben sees nothing beyond those, and the last which fields come back to Ann. `Waiting` is
 * left out of the search, because her data is meant to lie there while she is away.
 */
import { expect, test } from 'vitest';
import { authActionCreators as auth } from '@/state/auth/actions';
import { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';

const ann = { user_id: 'ann', email: 'ann@example.com' };
const ben = { user_id: 'ben', email: 'ben@example.com' };

/** Every field of every slice holds something of Ann's, also those that come to be later. */
function fillEverything() {
  const filled = Object.entries(slices).map(([key, { owner, reducer }]) => {
    const initial = reducer(undefined, { type: 'test/INITIAL' });
    // A slice that belongs wholly to the person has no list of fields, so the names come from its
    // initial state, and `laterField` stands for one added afterwards. Otherwise `owner` itself is
    // the list, and a field missing from it isn't filled.
    const names = owner === 'person' ? [...Object.keys(initial), 'laterField'] : Object.keys(owner);
    // An object rather than a bare string, because fields that wait are picked and merged as maps
    // from an id to an entry.
    return [key, Object.fromEntries(names.map((name) => [name, { data: 'of Ann' }]))];
  });
  // These two come last to replace their marked versions: the id in `Auth` is the key under which
  // Ann's data is put aside, and `byPerson` has to start empty.
  return { ...Object.fromEntries(filled), Auth: { user: ann }, Waiting: { byPerson: {} } };
}

/** The fields that hold something of hers, by slice. */
const findOfAnn = ({ Waiting: _, ...state }: object & { Waiting: unknown }) =>
  Object.fromEntries(
    Object.entries(state).flatMap(([key, slice]) => {
      const isOfAnn = ([, value]: [string, unknown]) => JSON.stringify(value)?.includes('of Ann');
      const fields = Object.entries(slice as object).filter(isOfAnn);
      return fields.length > 0 ? [[key, fields.map(([field]) => field).join(' ')]] : [];
    }),
  );

test('what is the phone’s stays when somebody leaves, and of all else only what waits for them comes back', () => {
  const app = startTestStore({ state: fillEverything() });
  app.dispatch(auth.signOutUserSuccess());
  const ofThePhone = findOfAnn(app.getState());
  expect(ofThePhone).toEqual({
    App: 'notificationEnabled androidLocationPermission androidBluetoothScanPermission androidBluetoothConnectPermission androidPhoneLocationEnabled androidAppLocationEnabled androidScanAndConnectEnabled iosBluetoothPeripheralEnabled logoutCounter showTabbar waitingForConnection deviceInfo theme hasTimeDrift measurementPreference notificationSettings requestingPermissions',
    AppRating: 'shouldIgnoreRating ratingAttempt coreTasksAccomplished',
    Bluetooth:
      'btState isScanProbe isScanDevice peripherals scannedPeripherals peripheralToDeviceMap peripheralToProbeAddressMap defaultMtuDevices disconnectState',
    Calculator:
      'calculatorNodes calculatorNodesByPath calculatorTypeState resultOptionsState loadingCalculatorNodes loadingData error categoryLoads promptsDoNotShowAgain',
    Camera: 'cameraEnabled checkCameraState requestCameraState',
    Device:
      'deviceCategories categories models notificationCategories applianceCardOrder showActiveApplianceCardsFirst featureCompatibilitiesState',
    Help: 'aboutVideosState troubleshootingState faqState solutionsById faqInstructionsById',
    Wifi: 'clientStatus isLinked isInDoubt',
    Network: 'netInfo',
    FeatureFlags: 'ids entities',
    GlobalPopupModal: 'batteryOptimizationLastOpened',
    GuidedCooking: 'migrationStatus actions actionValues',
    GuidedCookingV2: 'customRecipes',
    Screen: 'screenLocation lastLocation',
    Search: 'filtersState popularRecipesState',
    Overview:
      'recipesById moreLikeThisById parentRecipesById childRecipesById loadingRecipes loadingMoreLikeThis loadingParentRecipe loadingChildRecipe error',
    Recipe: 'recipeLikes loadingRecipes error',
    Tooltip: 'currentTooltipId shownTooltipIds counters',
    Video: 'inModal',
    Home: 'isStoriesMuted',
    AmbientSettings: 'ids entities',
  });
  app.dispatch(auth.setUser(ben));
  expect(findOfAnn(app.getState())).toEqual(ofThePhone);
  // Somebody signs in over him.
  app.dispatch(auth.clearUser());
  // The id goes from undefined to `ann`, which is what triggers the return of her fields. They
  // must have outlasted the departure of Ben just before.
  app.dispatch(auth.setUser(ann));
  const back = Object.entries(findOfAnn(app.getState())).map(([key, fields]) => {
    const known = ofThePhone[key]?.split(' ') ?? [];
    // Leaves only what came back. For `Device`, nine fields are found, seven of them were there
    // all along, and `recordedData owedDeregistrations` remain.
    const others = fields.split(' ').filter((field) => !known.includes(field));
    return [key, others.join(' ')];
  });
  expect(back.filter(([, fields]) => fields)).toEqual([
    ['Bluetooth', 'owedRules'],
    ['CookControl', 'cookingSettings recentCookingFunctions recentPresets recentToastPresets'],
    ['Device', 'recordedData owedDeregistrations'],
    ['Process', 'uniqueProcessesInstructions sessionDetails'],
    ['GlobalTimer', 'timers'],
    ['GuidedCooking', 'activeRecipes guidedSessions'],
    ['History', 'unsent'],
    ['Shopping', 'ticks removed'],
  ]);
});
