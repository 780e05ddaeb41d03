/*
 * Brings the slices of the store together in one table and derives the types of the whole state
 * from it. An entry holds a slice's reducer, its action creators and the owner of its fields, and
 * where needed also what is stored across restarts and what comes back at sign-in. The table is
 * read by column: one pass over the owners serves only as a check by the compiler, another yields
 * the registry of action creators. Because the types are computed from the same table, an added or
 * renamed entry changes them at once.
 */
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
  pickAppliancesChangingNetwork,
  pickPendingShop,
  pickRecipeCooks,
  pickReservedAppliances,
} from '@/state/waiting/picks';
import { signedOutUsersReducer } from '@/state/waiting/reducer';
import { wifiActionCreators } from '@/state/wifi/actions';
import { wifiReducer } from '@/state/wifi/reducer';

/**
 * Turns a table of field names into owner entries, so that the request states of guided cooking
 * needn't be listed a second time. Only the values count, not the keys: { load: 'loadState', save:
 * 'saveState' } becomes { loadState: 'user', saveState: 'user' }, and a name that occurs twice
 * yields one entry. `Object.fromEntries` knows its keys only as strings, so the cast restores the
 * literal names. Without them, the check at the end couldn't see that these fields have an owner.
 * A state added to the source table therefore belongs to the user unless a later entry of the
 * object says otherwise.
 */
const ownedByUser = <Name extends string>(names: Record<string, Name>) =>
  Object.fromEntries(Object.values(names).map((name) => [name, 'user'])) as Record<Name, 'user'>;

/**
 * The keys are the names of the slices in the state: the search selectors read `Search`, so a
 * rename must be made there too. `owner` is one word for a whole slice or an entry for each field.
 * Under `persist`, `only` lists the stored fields and `except` the ones left out. A new field in
 * App is thus stored unless it is listed, while one in Search is lost at a restart unless it is
 * added. A slice without `persist`, such as GlobalError, starts afresh. In `restoredAtSignIn`, a
 * field is marked 'whole' or has a function that picks from it.
 */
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
      user: 'user',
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
      uniqueDevices: 'user',
      reconnectDeviceIds: 'user',
      owedRules: 'user',
      untoldAlerts: 'user',
      turnOnBtState: 'user',
      checkIfAvailableAndConnectState: 'user',
      scanForDeviceAndConnectState: 'user',
      scanForDeviceState: 'user',
      connectState: 'user',
      reconnectAndSetupState: 'user',
      // Kept when the user signs out, because the appliances may still be disconnecting.
      disconnectState: 'phone',
      initializeWifiSetupState: 'user',
      connectToWifiState: 'user',
      registerDeviceState: 'user',
      registerAndConnectToWifiState: 'user',
      registerDeviceAndSubscribeState: 'user',
      connectToCloudState: 'user',
      fileTransferState: 'user',
      rebootState: 'user',
    },
    restoredAtSignIn: { owedRules: 'whole', uniqueDevices: pickAppliancesChangingNetwork },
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
      searchHistories: 'user',
      calculatorSearchState: 'user',
      calculatorSetState: 'user',
    },
    persist: { own: { only: ['searchHistories', 'promptsDoNotShowAgain'] } },
  },
  CookControl: {
    reducer: cookControlReducer,
    actions: cookControlActions,
    owner: 'user',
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
      imageSource: 'user',
      capturedImageSource: 'user',
      multiImageSource: 'user',
      shareSource: 'user',
      isImageSourceCropped: 'user',
      openLibraryState: 'user',
      uploadPhotoState: 'user',
    },
  },
  Comment: { reducer: commentReducer, actions: commentActionCreators, owner: 'user' },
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
      uniqueDevices: 'user',
      accessories: 'user',
      recordedData: 'user',
      connectState: 'user',
      displayedPendingSharedDeviceIds: 'user',
      cookControlDeviceId: 'user',
      invitations: 'user',
      checkForUpdateState: 'user',
      deviceSetBulkState: 'user',
      removeDeviceState: 'user',
      resetDeviceState: 'user',
      owedDeregistrations: 'user',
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
      salesforceDevicesState: 'user',
      salesforceCaseState: 'user',
      searchState: 'user',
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
      pubSubAutoReconnectCount: 'user',
      exclusionState: 'user',
      checkAllDevicesStatusState: 'user',
    },
  },
  Network: {
    reducer: networkReducer,
    actions: networkActionCreators,
    owner: { netInfo: 'phone', isReturning: 'phone' },
  },
  CommandCenter: { reducer: commandCenterReducer, actions: commandCenterActionCreators, owner: 'user' },
  Favorite: { reducer: favoriteReducer, actions: favoriteActionCreators, owner: 'user' },
  FeatureFlags: {
    reducer: featureFlagReducer,
    actions: featureFlagActions,
    owner: { ids: 'phone', entities: 'phone' },
  },
  Process: {
    reducer: processReducer,
    actions: processActionCreators,
    owner: 'user',
    restoredAtSignIn: {
      uniqueProcesses: pickRecipeCooks,
      uniqueProcessesInstructions: 'whole',
      sessionDetails: 'whole',
    },
    persist: {
      own: {
        only: ['uniqueProcesses', 'unsettled', 'unreadNews', 'uniqueProcessesInstructions', 'sessionDetails'],
      },
    },
  },
  Profile: { reducer: profileReducer, actions: profileActionCreators, owner: 'user' },
  Scale: { reducer: scaleReducer, actions: scaleActionCreators, owner: 'user' },
  GlobalError: { reducer: globalErrorReducer, actions: globalErrorActionCreators, owner: 'user' },
  GlobalPopupModal: {
    reducer: globalPopupModalReducer,
    actions: globalPopupModalActionCreators,
    owner: { batteryOptimizationLastOpened: 'phone', counters: 'user', currentModal: 'user' },
    persist: { own: { only: ['counters', 'batteryOptimizationLastOpened'] } },
  },
  GlobalTimer: {
    reducer: globalTimerReducer,
    actions: globalTimerActions,
    owner: 'user',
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
      foregroundRecipeId: 'user',
      activeRecipes: 'user',
      guidedSessions: 'user',
      CTAVariant: 'user',
      CTAButtonText: 'user',
      isRecipeFinished: 'user',
      connectOverlayOpen: 'user',
      inKeepWarmMode: 'user',
      magicStackGuidedId: 'user',
      scaleDrawerUpdateRequest: 'user',
      temperatureStatusDrawerUpdateRequest: 'user',
      probeButtonDrawerUpdateRequest: 'user',
      snapCarouselUpdateRequest: 'user',
      openModalUpdateRequest: 'user',
      guidedCookingPageErrorMessageUpdateRequest: 'user',
      showSendButtonUpdateRequest: 'user',
      donenessDrawerUpdateRequest: 'user',
      ingredientVideoSource: 'user',
    },
    restoredAtSignIn: { activeRecipes: 'whole', guidedSessions: 'whole' },
    persist: { own: { only: ['activeRecipes', 'guidedSessions', 'migrationStatus'] }, root: true },
  },
  GuidedCookingV2: {
    reducer: guidedCookingV2Reducer,
    actions: guidedCookingV2Actions,
    owner: {
      customRecipes: 'phone',
      session: 'user',
      currentViewIndex: 'user',
      isLoading: 'user',
      error: 'user',
      addCustomRecipeState: 'user',
    },
    persist: { own: { only: ['customRecipes'] } },
  },
  Notification: { reducer: notificationReducer, actions: notificationActionCreators, owner: 'user' },
  History: {
    reducer: historyReducer,
    actions: historyActionCreators,
    owner: 'user',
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
      histories: 'user',
      selectedTags: 'user',
      results: 'user',
      loadingSearch: 'user',
      loadingMoreSearch: 'user',
      showResult: 'user',
      error: 'user',
      searchText: 'user',
      sortBy: 'user',
      suggestionsState: 'user',
      moreLikeThisRecipesState: 'user',
    },
    persist: { own: { only: ['histories'] } },
  },
  Shopping: {
    reducer: shoppingReducer,
    actions: shoppingActions,
    owner: 'user',
    restoredAtSignIn: { ticks: 'whole', removed: 'whole' },
    persist: { own: { only: ['ticks', 'removed', 'seen'] } },
  },
  SmartDevice: { reducer: smartDeviceReducer, actions: smartDeviceActionCreators, owner: 'user' },
  SmartThermometer: {
    reducer: smartThermometerReducer,
    actions: smartThermometerActionCreators,
    owner: 'user',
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
    owner: 'user',
    persist: { own: { only: ['currentDeviceCategoryId'] } },
  },
  Tooltip: {
    reducer: tooltipReducer,
    actions: tooltipActionCreators,
    owner: { currentTooltipId: 'phone', shownTooltipIds: 'phone', counters: 'phone' },
    persist: { own: { only: ['shownTooltipIds', 'counters'] } },
  },
  UserClient: { reducer: userClientReducer, actions: userClientActionCreators, owner: 'user' },
  Video: { reducer: videoReducer, actions: videoActionCreators, owner: { inModal: 'phone' } },
  Home: { reducer: homeReducer, actions: homeActionCreators, owner: { isStoriesMuted: 'phone' } },
  AmbientSettings: {
    reducer: ambientSettingsReducer,
    actions: ambientSettingsActions,
    owner: { ids: 'phone', entities: 'phone' },
    persist: { root: true },
  },
  Waiting: {
    reducer: signedOutUsersReducer,
    actions: {},
    owner: { byPerson: 'phone' },
    persist: { own: { only: ['byPerson'] } },
  },
} satisfies SliceTable;

// This line doesn't compile if a field has no owner.
getSliceColumn(slices, 'owner') satisfies OwnersOf<typeof slices>;
/**
 * Groups the action creators by slice instead of merging them into one object, because names
 * repeat: both GlobalPopupModal and Tooltip have an `incrementCounter`, which would overwrite each
 * other. Waiting has no creators of its own and contributes an empty object. The registry is built
 * while this module loads, after the modules of all slices. If one of those modules imports this
 * one in turn, it may use the registry only later, inside a function, since reading the constant
 * during loading would throw.
 */
export const actionCreatorRegistry = getSliceColumn(slices, 'actions');

/**
 * The union of the literal names, such as 'Search' or 'Shopping'. It depends on the table being
 * checked with `satisfies`: this verifies the entries but keeps the exact type of the object,
 * whereas a type annotation would replace it with the general one and could widen the names. A
 * misspelled slice name is therefore an error wherever this type is required.
 */
export type SliceKey = keyof typeof slices;
/**
 * Computed from the table, so the state has no second declaration that could fall behind the
 * slices. Selectors can do without this type: those of search and shopping declare only the slices
 * they read, and a state with more slices fits as well. This lets them avoid importing this
 * module, which itself loads every reducer and would easily create an import cycle.
 */
export type RootState = StateOf<typeof slices>;
/**
 * Looks up the creators by the name of the slice: for 'Search' this is the type of
 * `searchActionCreators`, and for 'Waiting' an empty object type. For a union of names it gives
 * the union of their creators, of which only the common members can be used without narrowing, so
 * code that handles one slice should pass its single name.
 */
export type ActionCreators<Key extends SliceKey> = (typeof slices)[Key]['actions'];
