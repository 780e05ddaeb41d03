/*
 * Gathers the app's root sagas into one record, keyed by name, and decides for each whether it
 * outlives a sign-out. Entries that are passed through `restartPerUser` are raced against the
 * sign-out actions, so a sign-out cancels them and runs them again from the top. Entries listed
 * bare are not touched by a sign-out here and keep what they hold in local variables. Since the
 * keys are plain strings, the record keeps the order in which they are written, so moving a line
 * changes the start order.
 */
import type { Saga } from 'redux-saga';
import { call, race, take } from 'typed-redux-saga';
import { authSaga } from '@/account/workers/authSaga';
import { userClientSaga } from '@/account/workers/userClient';
import { appSystemSaga } from '@/app/workers/appSystemSaga';
import { commentSaga } from '@/comments/sending/commentSaga';
import { documentSaga } from '@/cooking/documents/engine/documentSaga';
import { ovenStepSaga } from '@/cooking/guided/engine/oven/ovenSteps';
import { createSessionSaga } from '@/cooking/guided/engine/session/createSession';
import { endSessionSaga } from '@/cooking/guided/engine/session/endSession';
import { linkDeviceSaga } from '@/cooking/guided/engine/session/linkDevice';
import { lostCookSaga } from '@/cooking/guided/engine/session/lostCook';
import { openRecipeSaga } from '@/cooking/guided/engine/session/openRecipe';
import { registerDeviceSaga } from '@/cooking/guided/engine/session/registerDevice';
import { storedDataSaga } from '@/cooking/guided/engine/session/storedData';
import { applianceCommandSaga } from '@/cooking/guided/engine/steps/applianceCommands';
import { progressSaga } from '@/cooking/guided/engine/steps/markAsComplete';
import { skipStageSaga } from '@/cooking/guided/engine/steps/skipStage';
import { startDeviceSaga } from '@/cooking/guided/engine/steps/startDevice';
import { stepActionSaga } from '@/cooking/guided/engine/steps/stepActions';
import { smartThermometerSaga } from '@/cooking/guided/engine/thermometer/thermometerSteps';
import { globalTimerSaga } from '@/cooking/guided/engine/timers/globalTimerSaga';
import { ovenTimerSaga } from '@/cooking/guided/engine/timers/ovenTimers';
import { stepTimerSaga } from '@/cooking/guided/engine/timers/stepTimers';
import { calculatorSaga } from '@/cooking/presets/workers/calculatorSaga';
import { smartDeviceRootSaga } from '@/devices/alerts/changes/smartDeviceRootSaga';
import { globalErrorRootSaga } from '@/devices/alerts/queue/globalErrorRootSaga';
import { bluetoothAlertSaga } from '@/devices/bluetooth/bluetoothAlerts';
import { bluetoothRootSaga } from '@/devices/bluetooth/bluetoothRootSaga';
import { screenLocationRootSaga } from '@/devices/bluetooth/screenLocation';
import { cookCommandSaga } from '@/devices/cooks/commands/cookCommandSaga';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { wifiRootSaga } from '@/devices/iot/wifiRootSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { deviceRootSaga } from '@/devices/management/deviceRootSaga';
import { logConnectionChanges } from '@/devices/management/logConnectionChanges';
import { favoritesRootWorker } from '@/favorites/favoritesRootWorker';
import { helpSaga } from '@/help/service/helpSaga';
import { historySaga } from '@/history/historySaga';
import { onboardingRootSaga } from '@/onboarding/workers/onboardingRootSaga';
import { notificationSaga } from '@/profile/notifications/notificationSaga';
import { tooltipSaga } from '@/profile/tooltips/tooltipSaga';
import { recipesHomeSaga } from '@/recipes/home/recipesHomeSaga';
import { likesSaga } from '@/recipes/likes/likesSaga';
import { overviewRootWorker } from '@/recipes/record/overviewRootWorker';
import { searchSaga } from '@/recipes/search/searchSaga';
import { shoppingSaga } from '@/shopping/changes/shoppingSaga';
import { cameraSaga } from '@/social/photos/cameraSaga';
import { profilePhotoSaga } from '@/social/photos/profilePhotoSaga';
import { signedOutActions } from '@/state/auth/signedOutActions';

/**
 * Wraps a worker family (a root saga) so that it restarts when the user signs out. This ends everything that it was
 * doing for that user.
 */
const restartPerUser = (family: Saga): Saga =>
  function* () {
    // True at first only to let the loop begin; from then on it tells whether a sign-out ended the
    // last run.
    let hasSignedOut = true;
    // Each sign-out gives one more round. If the user signs out twice while the family is running,
    // the family is called three times. A family that returns by itself ends the loop for good, so
    // a later sign-out doesn't bring it back.
    while (hasSignedOut) {
      // `race` cancels the loser. If the sign-out wins, the family stops together with the tasks
      // it forked, and their `finally` blocks run; tasks started with `spawn` are detached and
      // would live on. The call counts as finished only when its forks are, so a family that
      // merely sets up listeners with `takeEvery` stays in the race. The reducers have handled the
      // action before `take` sees it, so cleanup code reads the state after the sign-out. An error
      // in the family isn't caught here and ends the wrapper too.
      const outcome = yield* race({ end: call(family), signOut: take(signedOutActions) });
      // Only the winner's key is set in the result. Testing `end` instead wouldn't work, because a
      // saga without a return value leaves `end` undefined even when it wins. After a sign-out,
      // `signOut` holds the action and the loop goes on; after a normal end it is undefined and
      // the loop stops.
      hasSignedOut = outcome.signOut !== undefined;
    }
  };

/**
 * All worker families, in the order in which they start. A worker family is a root saga, which starts the sagas for one
 * area of the app.
 */
export const families: Record<string, Saga> = {
  appSystemSaga,
  authSaga,
  bluetoothRootSaga,
  screenLocationRootSaga,
  wifiRootSaga,
  processRootSaga: restartPerUser(processRootSaga),
  cookCommandSaga: restartPerUser(cookCommandSaga),
  historySaga: restartPerUser(historySaga),
  favoritesRootWorker,
  likesSaga,
  overviewRootWorker,
  recipesHomeSaga,
  searchSaga,
  calculatorSaga,
  cameraSaga,
  profilePhotoSaga,
  commentSaga,
  shoppingSaga: restartPerUser(shoppingSaga),
  onboardingRootSaga,
  userClientSaga,
  notificationSaga,
  helpSaga,
  deviceRootSaga,
  deviceCommandSaga: restartPerUser(deviceCommandSaga),
  noteLinks: logConnectionChanges,
  bluetoothAlertSaga: restartPerUser(bluetoothAlertSaga),
  globalErrorRootSaga: restartPerUser(globalErrorRootSaga),
  smartDeviceRootSaga: restartPerUser(smartDeviceRootSaga),
  tooltipSaga,
  globalTimerSaga: restartPerUser(globalTimerSaga),
  stepTimerSaga: restartPerUser(stepTimerSaga),
  ovenTimerSaga: restartPerUser(ovenTimerSaga),
  createSessionSaga: restartPerUser(createSessionSaga),
  registerDeviceSaga: restartPerUser(registerDeviceSaga),
  linkDeviceSaga: restartPerUser(linkDeviceSaga),
  endSessionSaga: restartPerUser(endSessionSaga),
  lostCookSaga: restartPerUser(lostCookSaga),
  openRecipeSaga: restartPerUser(openRecipeSaga),
  storedDataSaga,
  applianceCommandSaga: restartPerUser(applianceCommandSaga),
  progressSaga: restartPerUser(progressSaga),
  smartThermometerSaga: restartPerUser(smartThermometerSaga),
  ovenStepSaga: restartPerUser(ovenStepSaga),
  skipStageSaga: restartPerUser(skipStageSaga),
  startDeviceSaga: restartPerUser(startDeviceSaga),
  stepActionSaga: restartPerUser(stepActionSaga),
  documentSaga: restartPerUser(documentSaga),
};
