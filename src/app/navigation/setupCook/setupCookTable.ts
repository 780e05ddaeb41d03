import { defineRoutes } from '@/app/navigation/defineRoutes';
import { lazyScreen } from '@/app/navigation/lazyScreen';
import { likelyScreens } from '@/app/navigation/likelyScreens';
import { SCREENS } from '@/navigation/screens';

export const setupCookRoutes = defineRoutes([
  {
    name: SCREENS.THERMOMETER_MANUAL,
    component: lazyScreen(
      async () => (await import('@/cooking/thermometer/manual/ThermometerManual')).ThermometerManual,
    ),
  },
  {
    name: SCREENS.OVEN_COOKING_FUNCTIONS,
    component: lazyScreen(
      async () => (await import('@/cooking/oven/setup/OvenCookingFunctions')).OvenCookingFunctions,
    ),
  },
  {
    name: SCREENS.OVEN_MANUAL,
    component: lazyScreen(async () => (await import('@/cooking/oven/setup/OvenManual')).OvenManual),
  },
  {
    name: SCREENS.OVEN_MANUAL_TOAST,
    component: lazyScreen(async () => (await import('@/cooking/oven/setup/OvenManualToast')).OvenManualToast),
  },
  {
    name: SCREENS.OVEN_EDIT_COOK_SETTINGS,
    component: lazyScreen(
      async () => (await import('@/cooking/oven/setup/OvenEditCookSettings')).OvenEditCookSettings,
    ),
  },
  {
    name: SCREENS.PRESETS,
    component: lazyScreen(likelyScreens.presets),
  },
  {
    name: SCREENS.OVEN_MORE_TOAST,
    component: lazyScreen(async () => (await import('@/cooking/presets/oven/OvenMoreToast')).OvenMoreToast),
  },
  {
    name: SCREENS.HUB_PROXIMITY_NOTIFICATION,
    component: lazyScreen(
      async () => (await import('@/cooking/setup/HubProximityNotification')).HubProximityNotification,
    ),
    options: { animation: 'slide_from_bottom', gestureEnabled: false },
  },
  {
    name: SCREENS.FIRMWARE_UPDATE_FROM_MORE,
    component: lazyScreen(
      async () => (await import('@/appliances/firmware/FirmwareUpdateFromMore')).FirmwareUpdateFromMore,
    ),
  },
]);
