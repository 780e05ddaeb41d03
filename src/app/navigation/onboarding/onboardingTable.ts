/*
 * Lists the steps that can open inside the onboarding modal, from signing in to the end of a
 * set-up. Each row ties a name from `SCREENS` to a component, and some add options or a condition.
 * The imports sit inside functions, so loading this table doesn't load the code of the steps.
 * `OnboardingModalStack` passes the finished table to `ModalStack`. A name without a row here
 * isn't a step, even if the root stack has a screen of that name: `Basket` inside the onboarding
 * leads to the not-found screen.
 */
import { hasRecipes } from '@/app/navigation/availability';
import { defineRoutes } from '@/app/navigation/defineRoutes';
import { lazyScreen } from '@/app/navigation/lazyScreen';
import { SCREENS } from '@/navigation/screens';

/**
 * Keeps the user from swiping back out of a step. Rows without it, such as `SIGN_UP` or
 * `SKIP_WIFI`, leave the gesture at its default. It doesn't block navigation from code, so a step
 * with this option can still be left by its buttons.
 */
const noGesture = { gestureEnabled: false } as const;

/**
 * `lazyScreen` is called here, once per row, and not during rendering. React would take a new
 * component for a different screen and lose the state of the old one. `hasRecipes` is passed
 * without being called, so the two profile steps don't fix their availability when the table
 * loads. Several components, for example `SignIn`, `Troubleshooting` and `RemoveProbes`, also have
 * a row in the root stack, so a change to one of them affects both places. The name exported by a
 * module can differ from its file: `WifiMode` comes from `EnableWifi`.
 */
export const onboardingRoutes = defineRoutes([
  {
    name: SCREENS.SIGN_IN,
    component: lazyScreen(async () => (await import('@/account/signIn/SignIn')).SignIn),
    options: noGesture,
  },
  {
    name: SCREENS.SIGN_UP,
    component: lazyScreen(async () => (await import('@/account/signUp/SignUp')).SignUp),
  },
  {
    name: SCREENS.FORGOT_PASSWORD,
    component: lazyScreen(
      async () => (await import('@/account/forgotPassword/ForgotPassword')).ForgotPassword,
    ),
  },
  {
    name: SCREENS.VERIFY_ACCOUNT,
    component: lazyScreen(async () => (await import('@/account/verifyEmail/VerifyAccount')).VerifyAccount),
    options: noGesture,
  },
  {
    name: SCREENS.SELECT_DEVICE,
    component: lazyScreen(async () => (await import('@/onboarding/selectDevice/SelectDevice')).SelectDevice),
    options: { ...noGesture, animation: 'none' },
  },
  {
    name: SCREENS.WEB_VIEW,
    component: lazyScreen(async () => (await import('@/profile/webView/WebViewScreen')).WebViewScreen),
  },
  {
    name: SCREENS.VERIFY_LATER,
    component: lazyScreen(async () => (await import('@/account/verifyEmail/VerifyLater')).VerifyLater),
  },
  {
    name: SCREENS.REQUEST_DEVICE_ACCESS,
    component: lazyScreen(
      async () => (await import('@/onboarding/accessRequest/RequestDeviceAccess')).RequestDeviceAccess,
    ),
    options: noGesture,
  },
  {
    name: SCREENS.SETUP_DEVICE,
    component: lazyScreen(async () => (await import('@/onboarding/setupDevice/SetupDevice')).SetupDevice),
    options: noGesture,
  },
  {
    name: SCREENS.TROUBLESHOOTING,
    component: lazyScreen(
      async () => (await import('@/help/troubleshooting/Troubleshooting')).Troubleshooting,
    ),
  },
  {
    name: SCREENS.TROUBLESHOOTING_DETAILS,
    component: lazyScreen(
      async () => (await import('@/help/troubleshooting/TroubleshootingDetails')).TroubleshootingDetails,
    ),
  },
  {
    name: SCREENS.BLUETOOTH_PAIRING,
    component: lazyScreen(
      async () => (await import('@/onboarding/pairing/BluetoothPairing')).BluetoothPairing,
    ),
  },
  {
    name: SCREENS.SKIP_DEVICE,
    component: lazyScreen(async () => (await import('@/onboarding/skip/SkipDevice')).SkipDevice),
  },
  {
    name: SCREENS.SELECT_WIFI,
    component: lazyScreen(async () => (await import('@/onboarding/wifi/SelectWifi')).SelectWifi),
    options: noGesture,
  },
  {
    name: SCREENS.UNLOCK_WIFI,
    component: lazyScreen(async () => (await import('@/onboarding/wifi/UnlockWifi')).UnlockWifi),
  },
  {
    name: SCREENS.OTHER_NETWORK,
    component: lazyScreen(async () => (await import('@/onboarding/wifi/OtherNetwork')).OtherNetwork),
  },
  {
    name: SCREENS.SKIP_WIFI,
    component: lazyScreen(async () => (await import('@/onboarding/skip/SkipWifi')).SkipWifi),
  },
  {
    name: SCREENS.FIRMWARE_UPDATE,
    component: lazyScreen(async () => (await import('@/onboarding/firmware/FirmwareUpdate')).FirmwareUpdate),
    options: noGesture,
  },
  {
    name: SCREENS.CLOUD_CONNECTION,
    component: lazyScreen(
      async () => (await import('@/onboarding/cloudConnection/CloudConnection')).CloudConnection,
    ),
    options: noGesture,
  },
  {
    name: SCREENS.ACCESSORY_SETUP,
    component: lazyScreen(async () => (await import('@/onboarding/probes/AccessorySetup')).AccessorySetup),
    options: noGesture,
  },
  {
    name: SCREENS.SETUP_COMPLETE,
    component: lazyScreen(async () => (await import('@/onboarding/complete/SetupComplete')).SetupComplete),
    options: noGesture,
  },
  {
    name: SCREENS.FIRMWARE_UP_TO_DATE,
    component: lazyScreen(
      async () => (await import('@/onboarding/firmware/FirmwareUpToDate')).FirmwareUpToDate,
    ),
    options: noGesture,
  },
  {
    name: SCREENS.NETWORK_REQUEST_FAILED,
    component: lazyScreen(
      async () => (await import('@/onboarding/wifi/NetworkRequestFailed')).NetworkRequestFailed,
    ),
    options: noGesture,
  },
  {
    name: SCREENS.READY_TO_UPDATE,
    component: lazyScreen(async () => (await import('@/onboarding/firmware/ReadyToUpdate')).ReadyToUpdate),
    options: noGesture,
  },
  {
    name: SCREENS.CHECKING_FOR_UPDATE,
    component: lazyScreen(
      async () => (await import('@/onboarding/firmware/CheckingForUpdate')).CheckingForUpdate,
    ),
    options: noGesture,
  },
  {
    name: SCREENS.WIFI_MODE,
    component: lazyScreen(async () => (await import('@/onboarding/wifi/EnableWifi')).WifiMode),
    options: noGesture,
  },
  {
    name: SCREENS.REMOVE_PROBES,
    component: lazyScreen(async () => (await import('@/appliances/probes/RemoveProbes')).RemoveProbes),
  },
  {
    name: SCREENS.SETUP_PROFILE,
    component: lazyScreen(async () => (await import('@/profile/social/SetupProfile')).SetupProfile),
    options: noGesture,
    isShown: hasRecipes,
  },
  {
    name: SCREENS.UPDATE_PROFILE_PICTURE,
    component: lazyScreen(
      async () => (await import('@/profile/social/picture/UpdateProfilePicture')).UpdateProfilePicture,
    ),
    options: noGesture,
    isShown: hasRecipes,
  },
]);
