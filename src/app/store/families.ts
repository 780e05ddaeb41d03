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
import { bluetoothRootSaga } from '@/devices/bluetooth/bluetoothRootSaga';
import { ownAlertSaga } from '@/devices/bluetooth/ownAlerts';
import { screenLocationRootSaga } from '@/devices/bluetooth/screenLocation';
import { cookCommandSaga } from '@/devices/cooks/commands/cookCommandSaga';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { wifiRootSaga } from '@/devices/iot/wifiRootSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { deviceRootSaga } from '@/devices/management/deviceRootSaga';
import { noteLinks } from '@/devices/management/linkNotes';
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
import { departures } from '@/state/auth/departures';

/** What such a family has under way for somebody ends when they leave, and it begins anew for the next person. */
const perPerson = (family: Saga): Saga =>
  function* () {
    let hasLeft = true;
    while (hasLeft) {
      const outcome = yield* race({ end: call(family), departure: take(departures) });
      hasLeft = outcome.departure !== undefined;
    }
  };

/** The root generator of every worker family, in the order in which they start. */
export const families: Record<string, Saga> = {
  appSystemSaga,
  authSaga,
  bluetoothRootSaga,
  screenLocationRootSaga,
  wifiRootSaga,
  processRootSaga: perPerson(processRootSaga),
  cookCommandSaga: perPerson(cookCommandSaga),
  historySaga: perPerson(historySaga),
  favoritesRootWorker,
  likesSaga,
  overviewRootWorker,
  recipesHomeSaga,
  searchSaga,
  calculatorSaga,
  cameraSaga,
  profilePhotoSaga,
  commentSaga,
  shoppingSaga: perPerson(shoppingSaga),
  onboardingRootSaga,
  userClientSaga,
  notificationSaga,
  helpSaga,
  deviceRootSaga,
  deviceCommandSaga: perPerson(deviceCommandSaga),
  noteLinks,
  ownAlertSaga: perPerson(ownAlertSaga),
  globalErrorRootSaga: perPerson(globalErrorRootSaga),
  smartDeviceRootSaga: perPerson(smartDeviceRootSaga),
  tooltipSaga,
  globalTimerSaga: perPerson(globalTimerSaga),
  stepTimerSaga: perPerson(stepTimerSaga),
  ovenTimerSaga: perPerson(ovenTimerSaga),
  createSessionSaga: perPerson(createSessionSaga),
  registerDeviceSaga: perPerson(registerDeviceSaga),
  linkDeviceSaga: perPerson(linkDeviceSaga),
  endSessionSaga: perPerson(endSessionSaga),
  lostCookSaga: perPerson(lostCookSaga),
  openRecipeSaga: perPerson(openRecipeSaga),
  storedDataSaga,
  applianceCommandSaga: perPerson(applianceCommandSaga),
  progressSaga: perPerson(progressSaga),
  smartThermometerSaga: perPerson(smartThermometerSaga),
  ovenStepSaga: perPerson(ovenStepSaga),
  skipStageSaga: perPerson(skipStageSaga),
  startDeviceSaga: perPerson(startDeviceSaga),
  stepActionSaga: perPerson(stepActionSaga),
  documentSaga: perPerson(documentSaga),
};
