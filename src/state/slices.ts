import { persistDeviceMigration, persistVersion } from '@/state/access/deviceMigration';
import { column, type SliceTable, type StateOf } from '@/state/access/sliceTable';
import {
  actions as ambientSettingsActions,
  reducer as ambientSettingsReducer,
} from '@/state/ambientSettings/slice';
import { appActionCreators } from '@/state/app/actions';
import { appReducer } from '@/state/app/reducer';
import { appRatingActionCreators } from '@/state/appRating/actions';
import { appRatingReducer } from '@/state/appRating/reducer';
import { authActionCreators } from '@/state/auth/actions';
import { authReducer } from '@/state/auth/reducer';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { bluetoothReducer } from '@/state/bluetooth/reducer';
import { calculatorActionCreators } from '@/state/calculator/actions';
import { calculatorReducer } from '@/state/calculator/reducer';
import { cameraActionCreators } from '@/state/camera/actions';
import { cameraReducer } from '@/state/camera/reducer';
import { commandCenterActionCreators } from '@/state/commandCenter/actions';
import { commandCenterReducer } from '@/state/commandCenter/reducer';
import { commentActionCreators } from '@/state/comment/actions';
import { commentReducer } from '@/state/comment/reducer';
import { actions as cookControlActions, reducer as cookControlReducer } from '@/state/cookControl/slice';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceReducer } from '@/state/device/reducer';
import { favoriteActionCreators } from '@/state/favorite/actions';
import { favoriteReducer } from '@/state/favorite/reducer';
import { featureFlagActions, featureFlagReducer } from '@/state/featureFlags/slice';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { globalErrorReducer } from '@/state/globalError/reducer';
import { globalPopupModalActionCreators } from '@/state/globalPopupModal/actions';
import { globalPopupModalReducer } from '@/state/globalPopupModal/reducer';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { globalTimerReducer } from '@/state/globalTimer/reducer';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { guidedCookingReducer } from '@/state/guidedCooking/reducer';
import { guidedCookingV2Actions, guidedCookingV2Reducer } from '@/state/guidedCookingV2/slice';
import { helpActionCreators } from '@/state/help/actions';
import { helpReducer } from '@/state/help/reducer';
import { historyActionCreators } from '@/state/history/actions';
import { historyReducer } from '@/state/history/reducer';
import { homeActionCreators } from '@/state/home/actions';
import { homeReducer } from '@/state/home/reducer';
import { networkActionCreators } from '@/state/network/actions';
import { networkReducer } from '@/state/network/reducer';
import { notificationActionCreators } from '@/state/notification/actions';
import { notificationReducer } from '@/state/notification/reducer';
import { overviewActionCreators } from '@/state/overview/actions';
import { overviewReducer } from '@/state/overview/reducer';
import { processActionCreators } from '@/state/process/actions';
import { processReducer } from '@/state/process/reducer';
import { profileActionCreators } from '@/state/profile/actions';
import { profileReducer } from '@/state/profile/reducer';
import { recipeActionCreators } from '@/state/recipe/actions';
import { recipeReducer } from '@/state/recipe/reducer';
import { recipesHomeActionCreators } from '@/state/recipesHome/actions';
import { recipesHomeReducer } from '@/state/recipesHome/reducer';
import { scaleActionCreators } from '@/state/scale/actions';
import { scaleReducer } from '@/state/scale/reducer';
import { screenActionCreators } from '@/state/screen/actions';
import { screenReducer } from '@/state/screen/reducer';
import { searchActionCreators } from '@/state/search/actions';
import { searchReducer } from '@/state/search/reducer';
import { smartDeviceActionCreators } from '@/state/smartDevice/actions';
import { smartDeviceReducer } from '@/state/smartDevice/reducer';
import { smartThermometerActionCreators } from '@/state/smartThermometer/actions';
import { smartThermometerReducer } from '@/state/smartThermometer/reducer';
import { tooltipActionCreators } from '@/state/tooltip/actions';
import { tooltipReducer } from '@/state/tooltip/reducer';
import { userClientActionCreators } from '@/state/userClient/actions';
import { userClientReducer } from '@/state/userClient/reducer';
import { videoActionCreators } from '@/state/video/actions';
import { videoReducer } from '@/state/video/reducer';
import { wifiActionCreators } from '@/state/wifi/actions';
import { wifiReducer } from '@/state/wifi/reducer';

/** Every slice of the app, in the order of the state's members. */
export const slices = {
  App: {
    reducer: appReducer,
    actions: appActionCreators,
    persist: { own: { except: ['showTabbar', 'waitingForConnection'] } },
  },
  AppRating: {
    reducer: appRatingReducer,
    actions: appRatingActionCreators,
    persist: { own: { except: ['shouldIgnoreRating'] } },
  },
  Auth: {
    reducer: authReducer,
    actions: authActionCreators,
    // After a restart the tokens are fetched anew.
    persist: { root: true, redact: ['token', 'expires_at', 'cognito_token', 'cognito_expires_at'] },
  },
  Bluetooth: {
    reducer: bluetoothReducer,
    actions: bluetoothActionCreators,
    persist: {
      own: {
        only: [
          'btState',
          'defaultMtuDevices',
          'owedRules',
          'peripheralToDeviceMap',
          'uniqueDevices',
          'untoldAlerts',
        ],
      },
      version: persistVersion,
      migrate: persistDeviceMigration,
    },
  },
  Calculator: {
    reducer: calculatorReducer,
    actions: calculatorActionCreators,
    persist: { own: { only: ['searchHistories', 'promptsDoNotShowAgain'] } },
  },
  CookControl: {
    reducer: cookControlReducer,
    actions: cookControlActions,
    persist: {
      own: { only: ['cookingSettings', 'recentCookingFunctions', 'recentPresets', 'recentToastPresets'] },
    },
  },
  Camera: { reducer: cameraReducer, actions: cameraActionCreators },
  Comment: { reducer: commentReducer, actions: commentActionCreators },
  Device: {
    reducer: deviceReducer,
    actions: deviceActionCreators,
    persist: {
      own: {
        only: [
          'categories',
          'connectState',
          'deviceCategories',
          'featureCompatibilitiesState',
          'models',
          'notificationCategories',
          'recordedData',
          'uniqueDevices',
          'accessories',
          'invitations',
          'applianceCardOrder',
        ],
      },
      version: persistVersion,
      migrate: persistDeviceMigration,
    },
  },
  Help: { reducer: helpReducer, actions: helpActionCreators },
  Wifi: { reducer: wifiReducer, actions: wifiActionCreators },
  Network: { reducer: networkReducer, actions: networkActionCreators },
  CommandCenter: { reducer: commandCenterReducer, actions: commandCenterActionCreators },
  Favorite: { reducer: favoriteReducer, actions: favoriteActionCreators },
  FeatureFlags: { reducer: featureFlagReducer, actions: featureFlagActions },
  Process: {
    reducer: processReducer,
    actions: processActionCreators,
    persist: { own: { only: ['uniqueProcesses', 'uniqueProcessesInstructions', 'sessionDetails'] } },
  },
  Profile: { reducer: profileReducer, actions: profileActionCreators },
  Scale: { reducer: scaleReducer, actions: scaleActionCreators },
  GlobalError: { reducer: globalErrorReducer, actions: globalErrorActionCreators },
  GlobalPopupModal: {
    reducer: globalPopupModalReducer,
    actions: globalPopupModalActionCreators,
    persist: { own: { only: ['counters', 'batteryOptimizationLastOpened'] } },
  },
  GlobalTimer: { reducer: globalTimerReducer, actions: globalTimerActions, persist: { root: true } },
  GuidedCooking: {
    reducer: guidedCookingReducer,
    actions: guidedCookingActions,
    persist: { own: { only: ['activeRecipes', 'guidedSessions', 'migrationStatus'] }, root: true },
  },
  GuidedCookingV2: {
    reducer: guidedCookingV2Reducer,
    actions: guidedCookingV2Actions,
    persist: { own: { only: ['customRecipes'] } },
  },
  Notification: { reducer: notificationReducer, actions: notificationActionCreators },
  History: {
    reducer: historyReducer,
    actions: historyActionCreators,
    persist: { own: { only: ['cookAgainResult', 'unsent'] } },
  },
  Screen: { reducer: screenReducer, actions: screenActionCreators },
  Search: {
    reducer: searchReducer,
    actions: searchActionCreators,
    persist: { own: { only: ['histories'] } },
  },
  SmartDevice: { reducer: smartDeviceReducer, actions: smartDeviceActionCreators },
  SmartThermometer: { reducer: smartThermometerReducer, actions: smartThermometerActionCreators },
  Overview: { reducer: overviewReducer, actions: overviewActionCreators },
  Recipe: { reducer: recipeReducer, actions: recipeActionCreators },
  RecipesHome: {
    reducer: recipesHomeReducer,
    actions: recipesHomeActionCreators,
    persist: { own: { only: ['currentDeviceCategoryId'] } },
  },
  Tooltip: {
    reducer: tooltipReducer,
    actions: tooltipActionCreators,
    persist: { own: { only: ['shownTooltipIds', 'counters'] } },
  },
  UserClient: { reducer: userClientReducer, actions: userClientActionCreators },
  Video: { reducer: videoReducer, actions: videoActionCreators },
  Home: { reducer: homeReducer, actions: homeActionCreators },
  AmbientSettings: {
    reducer: ambientSettingsReducer,
    actions: ambientSettingsActions,
    persist: { root: true },
  },
} satisfies SliceTable;

export const rootReducerMap = column(slices, 'reducer');
export const actionCreatorRegistry = column(slices, 'actions');

export type SliceKey = keyof typeof slices;
export type RootState = StateOf<typeof slices>;
export type ActionCreators<Key extends SliceKey> = (typeof slices)[Key]['actions'];
