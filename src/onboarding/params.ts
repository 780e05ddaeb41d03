import type { DiscoveredPeripheral, NetworkLogin } from '@/state/bluetooth/types';

/** What travels from step to step. A step reads only what it needs and hands on only what it names. */
export interface OnboardingRouteParams {
  deviceId?: string;
  /** The family's category id. */
  deviceCategory?: string;
  /** The appliance as the scan found it. */
  peripheral?: DiscoveredPeripheral;
  /** The appliance was set up before. */
  isReconnect?: boolean;
  connectToBtOnly?: boolean;
  /** An appliance that is set up moves to another Wi-Fi network. */
  isChangeNetwork?: boolean;
  /** The screen is a step of an onboarding, and not opened from elsewhere. */
  isOnboarding?: boolean;
  /** Leaving the screen closes the whole onboarding. */
  popToTop?: boolean;
  /** Told with the screen's view. */
  analytics?: {
    screen_content_id?: string;
    model_number?: string;
    screen_content?: string;
    screen_context?: string;
  };
  /** The chosen Wi-Fi network. */
  network?: NetworkLogin;
  /** The probes are left out, not the appliance. */
  isProbeSetup?: boolean;
  /** Links name a model in the place of a category. */
  model_number?: string;
  /** Where an account's step began. */
  origin?: string;
}

export interface StepProps {
  route: { params?: OnboardingRouteParams };
}
