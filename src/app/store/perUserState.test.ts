/*
 * Takes a test store, filled with data marked as Ann's, through three steps: she signs out, Ben
 * signs in, and she signs in again over him. After each step it searches the state for her mark,
 * so a field that is kept or lost by mistake shows up by name. The expected lists therefore have
 * to change whenever a slice's `owner` or `restoredAtSignIn` does.
 */
import { expect, test } from 'vitest';
import { authActionCreators as auth } from '@/state/auth/actions';
import { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';

const ann = { user_id: 'ann', email: 'ann@example.com' };
const ben = { user_id: 'ben', email: 'ben@example.com' };

/** Fills every field of every slice with data of Ann, and adds a field that doesn't exist yet. */
function fillEverything() {
  const filled = Object.entries(slices).map(([key, { owner, reducer }]) => {
    const initial = reducer(undefined, { type: 'test/INITIAL' });
    // With `owner` set to `'user'`, a new field needs no entry in the table to be cleared at the
    // sign-out; `laterField`, which no initial state has to contain, proves this. In the other
    // slices the keys of `owner` are the fields to fill.
    const names = owner === 'user' ? [...Object.keys(initial), 'laterField'] : Object.keys(owner);
    return [key, Object.fromEntries(names.map((name) => [name, { data: 'of Ann' }]))];
  });
  // Spread first, so that `Auth` and `Waiting` end up with valid contents instead of marks.
  // Without a real `user_id`, the sign-out would have no key for the kept fields and would drop
  // them.
  return { ...Object.fromEntries(filled), Auth: { user: ann }, Waiting: { byPerson: {} } };
}

/** Returns the names of all fields that contain data of Ann, by slice. */
const findFieldsOfAnn = ({ Waiting: _, ...state }: object & { Waiting: unknown }) =>
  Object.fromEntries(
    Object.entries(state).flatMap(([key, slice]) => {
      // Searching the JSON text finds the mark at any depth. `JSON.stringify` returns undefined
      // for an undefined value, hence the `?.`.
      const isOfAnn = ([, value]: [string, unknown]) => JSON.stringify(value)?.includes('of Ann');
      const fields = Object.entries(slice as object).filter(isOfAnn);
      return fields.length > 0 ? [[key, fields.map(([field]) => field).join(' ')]] : [];
    }),
  );

test("a sign-out keeps only the phone's data, and the next sign-in restores the user's kept data", () => {
  const app = startTestStore({ state: fillEverything() });
  app.dispatch(auth.signOutUserSuccess());
  const phoneFields = findFieldsOfAnn(app.getState());
  expect(phoneFields).toEqual({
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
    Network: 'netInfo isReturning',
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
  // Nothing is kept under Ben's id, so his sign-in must leave the result unchanged. Ann's kept
  // fields still exist at this point, but only inside `Waiting`, which the search skips.
  app.dispatch(auth.setUser(ben));
  expect(findFieldsOfAnn(app.getState())).toEqual(phoneFields);
  // Each sign-in begins with `clearUser`. Ben hasn't signed out before: his data must disappear, and Ann's must be
  // restored.
  app.dispatch(auth.clearUser());
  // Ben's sign-out rewrites `byPerson`, and Ann's entry must still be in it for this to restore
  // anything.
  app.dispatch(auth.setUser(ann));
  const back = Object.entries(findFieldsOfAnn(app.getState())).map(([key, fields]) => {
    const known = phoneFields[key]?.split(' ') ?? [];
    // The phone's fields are still marked, so they are taken out here. `GuidedCooking` has five
    // marked fields, of which three were known, leaving `activeRecipes guidedSessions`. `History`
    // had none before, so its list of known fields is empty and `unsent` stays.
    const others = fields.split(' ').filter((field) => !known.includes(field));
    return [key, others.join(' ')];
  });
  // Slices that got nothing back have an empty string here, which the filter removes. The pairs
  // are compared in the order of the slices in the state.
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
