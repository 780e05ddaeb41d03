import type { DiscoveredPeripheral, NetworkLogin } from '@/state/bluetooth/types';

/**
 * Parameters that the steps pass on to each other. Each step reads only the parameters that it needs, and passes on
 * only the parameters that it names.
 */
export interface OnboardingRouteParams {
  deviceId?: string;
  /** ID of the appliance's category. */
  deviceCategory?: string;
  /** The appliance, as found by the Bluetooth scan. */
  peripheral?: DiscoveredPeripheral;
  /** Whether the appliance was set up before. */
  isReconnect?: boolean;
  connectToBtOnly?: boolean;
  /** Whether an appliance that is already set up changes its Wi-Fi network. */
  isChangeNetwork?: boolean;
  /** Whether the screen is a step of the onboarding. False if it was opened from elsewhere. */
  isOnboarding?: boolean;
  /** Whether leaving the screen closes the whole onboarding. */
  popToTop?: boolean;
  /** Attributes that are logged when the user views the screen. */
  analytics?: {
    screen_content_id?: string;
    model_number?: string;
    screen_content?: string;
    screen_context?: string;
  };
  /** The chosen Wi-Fi network. */
  network?: NetworkLogin;
  /** Whether the user skips the set-up of the probes, not of the appliance. */
  isProbeSetup?: boolean;
  /** Model number. Links contain it instead of a category. */
  model_number?: string;
  /** Whether a link has opened the step. The app then doesn't choose a hub by itself, because anybody can write a link. */
  isLinked?: boolean;
  /** Where a step of the user's account was opened from, for example 'signup'. */
  origin?: string;
}

export interface OnboardingStepProps {
  route: { params?: OnboardingRouteParams };
}
