import type { TempUnit } from '@/base/temperatureUnit';

/** Whose cook an activity shows; fixed as long as it lives. */
export interface LiveActivityAttributes {
  deviceId: string;
  sessionId: string | number;
  clientId: string;
  probeAddress?: string;
  probeModelVariant?: string;
  deviceModelVariant?: string;
  /** In which the person reads temperatures. An activity that the cloud has started goes by the phone's own unit. */
  tempUnit?: TempUnit;
}

/** Times in seconds. */
export interface LiveActivityStep {
  /** A text that the activity translates by itself, as the cloud updates it too. */
  translationKey: string;
  remainingTime?: number;
  initialTime?: number;
}

/** What an activity shows now. Temperatures in Fahrenheit, times in seconds. */
export interface LiveActivityContentState {
  cookingState?: 'cooking' | 'preheating';
  /** For each segment its width and how much of it is filled, both in percent. */
  progressBar: [width: number, filled: number][];
  /** Since the epoch. */
  updatedAt: number;
  remainingCookingTime?: number;
  currentStep?: LiveActivityStep;
  nextStep?: LiveActivityStep;
  targetTemp?: number;
  internalTemp?: number;
  ambientTemp?: number;
  errorType?: 'probe_docked';
  /** Only ovens have the rest. */
  cookingMethod?: string;
  cavityTemp?: number;
  targetCavityTemp?: number;
  isRemoteStart?: boolean;
  ackRemainingTime?: number;
}

export interface LiveActivity {
  id: string;
  state: 'active' | 'dismissed';
  /** Whose cook it shows. The cloud may have started it. */
  sessionId?: string;
}

/** Cooks that an iPhone shows on its lock screen. Other phones and browsers offer nothing of the kind. */
export interface LiveActivities {
  /** Whether phones of this kind have them at all. */
  isSupported: boolean;
  /** Fails when the person has switched live activities off; answers nothing where there are none. */
  start(
    attributes: LiveActivityAttributes,
    content: LiveActivityContentState,
  ): Promise<{ activityId: string } | undefined>;
  update(activityId: string, content: LiveActivityContentState): Promise<void>;
  end(activityId: string): Promise<void>;
  isLiveActivitiesEnabled(): boolean;
  isFrequentUpdatesEnabled(): boolean;
  /** An activity that the person has put away may also be missing. */
  getLiveActivities(): LiveActivity[];
  /** With it the cloud can start activities. Empty where the phone has none, or none yet. */
  getPushToStartToken(): string;
  /** Also reports the present token, soon after the call. */
  onPushToStartTokenUpdate(listener: (update: { token: string }) => void): { remove(): void };
}
