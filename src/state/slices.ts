import { persistDeviceMigration, persistVersion } from '@/state/access/deviceMigration';
import { getSliceColumn, type OwnersOf, type SliceTable, type StateOf } from '@/state/access/sliceTable';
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
import { GUIDED_COOKING_PROMISE_STATES } from '@/state/guidedCooking/types';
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
import { actions as shoppingActions, reducer as shoppingReducer } from '@/state/shopping/slice';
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
import {
  pickChangingNetwork,
  pickPendingShop,
  pickRecipes,
  pickReservedAppliances,
} from '@/state/waiting/picks';
import { waitingReducer } from '@/state/waiting/reducer';
import { wifiActionCreators } from '@/state/wifi/actions';
import { wifiReducer } from '@/state/wifi/reducer';

const ownedByUser = <Name extends string>(names: Record<string, Name>) =>
  Object.fromEntries(Object.values(names).map((name) => [name, 'person'])) as Record<Name, 'person'>;

/** All slices of the app's state, in the order of the state's fields. */
export const slices = {
  App: {
    reducer: appReducer,
    actions: appActionCreators,
    owner: {
      notificationEnabled: 'phone',
      notificationSettings: 'phone',
      androidLocationPermission: 'phone',
      androidBluetoothScanPermission: 'phone',
      androidBluetoothConnectPermission: 'phone',
      androidPhoneLocationEnabled: 'phone',
      androidAppLocationEnabled: 'phone',
      androidScanAndConnectEnabled: 'phone',
      iosBluetoothPeripheralEnabled: 'phone',
      logoutCounter: 'phone',
      showTabbar: 'phone',
      waitingForConnection: 'phone',
      deviceInfo: 'phone',
      theme: 'phone',
      requestingPermissions: 'phone',
      hasTimeDrift: 'phone',
      measurementPreference: 'phone',
    },
    persist: { own: { except: ['showTabbar', 'waitingForConnection'] } },
  },
  AppRating: {
    reducer: appRatingReducer,
    actions: appRatingActionCreators,
    owner: { shouldIgnoreRating: 'phone', ratingAttempt: 'phone', coreTasksAccomplished: 'phone' },
    persist: { own: { except: ['shouldIgnoreRating'] } },
  },
  Auth: {
    reducer: authReducer,
    actions: authActionCreators,
    owner: {
      user: 'person',
      lastEmailVerifiedTime: 'phone',
      signInState: 'phone',
      createUserWithEmailAndPasswordState: 'phone',
      sendPasswordResetEmailState: 'phone',
      sendEmailVerificationState: 'phone',
      checkIfEmailVerifiedState: 'phone',
      reauthenticateState: 'phone',
      signOutState: 'phone',
      deleteUserState: 'phone',
      updateUserState: 'phone',
      updatePasswordState: 'phone',
      getUserSettingsState: 'phone',
      updateUserSettingsState: 'phone',
    },
    restoredAtSignIn: { user: pickPendingShop },
    // The tokens aren't stored. They are fetched again after a restart.
    persist: { root: true, redact: ['token', 'expires_at', 'cognito_token', 'cognito_expires_at'] },
  },
  Bluetooth: {
    reducer: bluetoothReducer,
    actions: bluetoothActionCreators,
    owner: {
      btState: 'phone',
      isScanProbe: 'phone',
      isScanDevice: 'phone',
      peripherals: 'phone',
      scannedPeripherals: 'phone',
      peripheralToDeviceMap: 'phone',
      peripheralToProbeAddressMap: 'phone',
      defaultMtuDevices: 'phone',
      uniqueDevices: 'person',
      reconnectDeviceIds: 'person',
      owedRules: 'person',
      untoldAlerts: 'person',
      turnOnBtState: 'person',
      checkIfAvailableAndConnectState: 'person',
      scanForDeviceAndConnectState: 'person',
      scanForDeviceState: 'person',
      connectState: 'person',
      reconnectAndSetupState: 'person',
      // Not cleared when the user signs out, because disconnecting may take longer.
      disconnectState: 'phone',
      initializeWifiSetupState: 'person',
      connectToWifiState: 'person',
      registerDeviceState: 'person',
      registerAndConnectToWifiState: 'person',
      registerDeviceAndSubscribeState: 'person',
      connectToCloudState: 'person',
      fileTransferState: 'person',
      rebootState: 'person',
    },
    restoredAtSignIn: { owedRules: 'whole', uniqueDevices: pickChangingNetwork },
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
    owner: {
      calculatorNodes: 'phone',
      calculatorNodesByPath: 'phone',
      calculatorTypeState: 'phone',
      resultOptionsState: 'phone',
      loadingCalculatorNodes: 'phone',
      loadingData: 'phone',
      error: 'phone',
      categoryLoads: 'phone',
      promptsDoNotShowAgain: 'phone',
      searchHistories: 'person',
      calculatorSearchState: 'person',
      calculatorSetState: 'person',
    },
    persist: { own: { only: ['searchHistories', 'promptsDoNotShowAgain'] } },
  },
  CookControl: {
    reducer: cookControlReducer,
    actions: cookControlActions,
    owner: 'person',
    restoredAtSignIn: {
      cookingSettings: 'whole',
      recentCookingFunctions: 'whole',
      recentPresets: 'whole',
      recentToastPresets: 'whole',
    },
    persist: {
      own: { only: ['cookingSettings', 'recentCookingFunctions', 'recentPresets', 'recentToastPresets'] },
    },
  },
  Camera: {
    reducer: cameraReducer,
    actions: cameraActionCreators,
    owner: {
      cameraEnabled: 'phone',
      checkCameraState: 'phone',
      requestCameraState: 'phone',
      imageSource: 'person',
      capturedImageSource: 'person',
      multiImageSource: 'person',
      shareSource: 'person',
      isImageSourceCropped: 'person',
      openLibraryState: 'person',
      uploadPhotoState: 'person',
    },
  },
  Comment: { reducer: commentReducer, actions: commentActionCreators, owner: 'person' },
  Device: {
    reducer: deviceReducer,
    actions: deviceActionCreators,
    owner: {
      deviceCategories: 'phone',
      categories: 'phone',
      models: 'phone',
      notificationCategories: 'phone',
      featureCompatibilitiesState: 'phone',
      applianceCardOrder: 'phone',
      showActiveApplianceCardsFirst: 'phone',
      uniqueDevices: 'person',
      accessories: 'person',
      recordedData: 'person',
      connectState: 'person',
      displayedPendingSharedDeviceIds: 'person',
      cookControlDeviceId: 'person',
      invitations: 'person',
      checkForUpdateState: 'person',
      deviceSetBulkState: 'person',
      removeDeviceState: 'person',
      resetDeviceState: 'person',
      owedDeregistrations: 'person',
    },
    restoredAtSignIn: {
      recordedData: 'whole',
      uniqueDevices: pickReservedAppliances,
      owedDeregistrations: 'whole',
    },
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
          'owedDeregistrations',
        ],
      },
      version: persistVersion,
      migrate: persistDeviceMigration,
    },
  },
  Help: {
    reducer: helpReducer,
    actions: helpActionCreators,
    owner: {
      aboutVideosState: 'phone',
      troubleshootingState: 'phone',
      faqState: 'phone',
      solutionsById: 'phone',
      faqInstructionsById: 'phone',
      salesforceDevicesState: 'person',
      salesforceCaseState: 'person',
      searchState: 'person',
    },
  },
  Wifi: {
    reducer: wifiReducer,
    actions: wifiActionCreators,
    owner: {
      clientStatus: 'phone',
      isLinked: 'phone',
      isInDoubt: 'phone',
      isPresenceAwaited: 'phone',
      pubSubAutoReconnectCount: 'person',
      exclusionState: 'person',
      checkAllDevicesStatusState: 'person',
    },
  },
  Network: { reducer: networkReducer, actions: networkActionCreators, owner: { netInfo: 'phone' } },
  CommandCenter: { reducer: commandCenterReducer, actions: commandCenterActionCreators, owner: 'person' },
  Favorite: { reducer: favoriteReducer, actions: favoriteActionCreators, owner: 'person' },
  FeatureFlags: {
    reducer: featureFlagReducer,
    actions: featureFlagActions,
    owner: { ids: 'phone', entities: 'phone' },
  },
  Process: {
    reducer: processReducer,
    actions: processActionCreators,
    owner: 'person',
    restoredAtSignIn: {
      uniqueProcesses: pickRecipes,
      uniqueProcessesInstructions: 'whole',
      sessionDetails: 'whole',
    },
    persist: {
      own: {
        only: ['uniqueProcesses', 'unsettled', 'unreadNews', 'uniqueProcessesInstructions', 'sessionDetails'],
      },
    },
  },
  Profile: { reducer: profileReducer, actions: profileActionCreators, owner: 'person' },
  Scale: { reducer: scaleReducer, actions: scaleActionCreators, owner: 'person' },
  GlobalError: { reducer: globalErrorReducer, actions: globalErrorActionCreators, owner: 'person' },
  GlobalPopupModal: {
    reducer: globalPopupModalReducer,
    actions: globalPopupModalActionCreators,
    owner: { batteryOptimizationLastOpened: 'phone', counters: 'person', currentModal: 'person' },
    persist: { own: { only: ['counters', 'batteryOptimizationLastOpened'] } },
  },
  GlobalTimer: {
    reducer: globalTimerReducer,
    actions: globalTimerActions,
    owner: 'person',
    restoredAtSignIn: { timers: 'whole' },
    persist: { root: true },
  },
  GuidedCooking: {
    reducer: guidedCookingReducer,
    actions: guidedCookingActions,
    owner: {
      // These fields aren't about the user: whether the stored recipes have been checked, and which commands recipes
      // can use.
      migrationStatus: 'phone',
      actions: 'phone',
      actionValues: 'phone',
      ...ownedByUser(GUIDED_COOKING_PROMISE_STATES),
      foregroundRecipeId: 'person',
      activeRecipes: 'person',
      guidedSessions: 'person',
      CTAVariant: 'person',
      CTAButtonText: 'person',
      isRecipeFinished: 'person',
      connectOverlayOpen: 'person',
      inKeepWarmMode: 'person',
      magicStackGuidedId: 'person',
      scaleDrawerUpdateRequest: 'person',
      temperatureStatusDrawerUpdateRequest: 'person',
      probeButtonDrawerUpdateRequest: 'person',
      snapCarouselUpdateRequest: 'person',
      openModalUpdateRequest: 'person',
      guidedCookingPageErrorMessageUpdateRequest: 'person',
      showSendButtonUpdateRequest: 'person',
      donenessDrawerUpdateRequest: 'person',
      ingredientVideoSource: 'person',
    },
    restoredAtSignIn: { activeRecipes: 'whole', guidedSessions: 'whole' },
    persist: { own: { only: ['activeRecipes', 'guidedSessions', 'migrationStatus'] }, root: true },
  },
  GuidedCookingV2: {
    reducer: guidedCookingV2Reducer,
    actions: guidedCookingV2Actions,
    owner: {
      customRecipes: 'phone',
      session: 'person',
      currentViewIndex: 'person',
      isLoading: 'person',
      error: 'person',
      addCustomRecipeState: 'person',
    },
    persist: { own: { only: ['customRecipes'] } },
  },
  Notification: { reducer: notificationReducer, actions: notificationActionCreators, owner: 'person' },
  History: {
    reducer: historyReducer,
    actions: historyActionCreators,
    owner: 'person',
    restoredAtSignIn: { unsent: 'whole' },
    persist: { own: { only: ['cookAgainResult', 'unsent'] } },
  },
  Screen: {
    reducer: screenReducer,
    actions: screenActionCreators,
    owner: { screenLocation: 'phone', lastLocation: 'phone' },
  },
  Search: {
    reducer: searchReducer,
    actions: searchActionCreators,
    owner: {
      filtersState: 'phone',
      popularRecipesState: 'phone',
      histories: 'person',
      selectedTags: 'person',
      results: 'person',
      loadingSearch: 'person',
      loadingMoreSearch: 'person',
      showResult: 'person',
      error: 'person',
      searchText: 'person',
      sortBy: 'person',
      suggestionsState: 'person',
      moreLikeThisRecipesState: 'person',
    },
    persist: { own: { only: ['histories'] } },
  },
  Shopping: {
    reducer: shoppingReducer,
    actions: shoppingActions,
    owner: 'person',
    restoredAtSignIn: { ticks: 'whole', removed: 'whole' },
    persist: { own: { only: ['ticks', 'removed', 'seen'] } },
  },
  SmartDevice: { reducer: smartDeviceReducer, actions: smartDeviceActionCreators, owner: 'person' },
  SmartThermometer: {
    reducer: smartThermometerReducer,
    actions: smartThermometerActionCreators,
    owner: 'person',
  },
  Overview: {
    reducer: overviewReducer,
    actions: overviewActionCreators,
    owner: {
      recipesById: 'phone',
      moreLikeThisById: 'phone',
      parentRecipesById: 'phone',
      childRecipesById: 'phone',
      loadingRecipes: 'phone',
      loadingMoreLikeThis: 'phone',
      loadingParentRecipe: 'phone',
      loadingChildRecipe: 'phone',
      error: 'phone',
    },
  },
  Recipe: {
    reducer: recipeReducer,
    actions: recipeActionCreators,
    owner: { recipeLikes: 'phone', loadingRecipes: 'phone', error: 'phone' },
  },
  RecipesHome: {
    reducer: recipesHomeReducer,
    actions: recipesHomeActionCreators,
    owner: 'person',
    persist: { own: { only: ['currentDeviceCategoryId'] } },
  },
  Tooltip: {
    reducer: tooltipReducer,
    actions: tooltipActionCreators,
    owner: { currentTooltipId: 'phone', shownTooltipIds: 'phone', counters: 'phone' },
    persist: { own: { only: ['shownTooltipIds', 'counters'] } },
  },
  UserClient: { reducer: userClientReducer, actions: userClientActionCreators, owner: 'person' },
  Video: { reducer: videoReducer, actions: videoActionCreators, owner: { inModal: 'phone' } },
  Home: { reducer: homeReducer, actions: homeActionCreators, owner: { isStoriesMuted: 'phone' } },
  AmbientSettings: {
    reducer: ambientSettingsReducer,
    actions: ambientSettingsActions,
    owner: { ids: 'phone', entities: 'phone' },
    persist: { root: true },
  },
  Waiting: {
    reducer: waitingReducer,
    actions: {},
    owner: { byPerson: 'phone' },
    persist: { own: { only: ['byPerson'] } },
  },
} satisfies SliceTable;

// This line doesn't compile if a field has no owner.
getSliceColumn(slices, 'owner') satisfies OwnersOf<typeof slices>;
export const actionCreatorRegistry = getSliceColumn(slices, 'actions');

export type SliceKey = keyof typeof slices;
export type RootState = StateOf<typeof slices>;
export type ActionCreators<Key extends SliceKey> = (typeof slices)[Key]['actions'];
