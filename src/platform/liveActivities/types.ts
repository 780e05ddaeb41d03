import type { TempUnit } from '@/base/temperatureUnit';

/** Identifies the cook that an activity shows. Can't change while the activity exists. */
export interface LiveActivityAttributes {
  deviceId: string;
  sessionId: string | number;
  clientId: string;
  probeAddress?: string;
  probeModelVariant?: string;
  deviceModelVariant?: string;
  /** The user's unit for temperatures. Activities that the cloud has started use the phone's own unit. */
  tempUnit?: TempUnit;
}

/** A step of a cook. Times are in seconds. */
export interface LiveActivityStep {
  /** Key of the step's text. The activity itself translates it, because the cloud also updates activities. */
  translationKey: string;
  remainingTime?: number;
  initialTime?: number;
}

/** What an activity currently shows. Temperatures are in Fahrenheit, times in seconds. */
export interface LiveActivityContentState {
  cookingState?: 'cooking' | 'preheating';
  /** Width and filled part of each segment, both in percent. */
  progressBar: [width: number, filled: number][];
  /** In seconds since the epoch. */
  updatedAt: number;
  remainingCookingTime?: number;
  currentStep?: LiveActivityStep;
  nextStep?: LiveActivityStep;
  targetTemp?: number;
  internalTemp?: number;
  ambientTemp?: number;
  errorType?: 'probe_docked';
  /** Only ovens have the following fields. */
  cookingMethod?: string;
  cavityTemp?: number;
  targetCavityTemp?: number;
  isRemoteStart?: boolean;
  ackRemainingTime?: number;
}

export interface LiveActivity {
  id: string;
  state: 'active' | 'dismissed';
  /** The cook that the activity shows. The cloud may have started the activity. */
  sessionId?: string;
}

/** Shows cooks on an iPhone's lock screen. Other phones and browsers have no live activities. */
export interface LiveActivities {
  isSupported: boolean;
  /** Fails if the user has turned off live activities. Returns undefined on platforms without them. */
  start(
    attributes: LiveActivityAttributes,
    content: LiveActivityContentState,
  ): Promise<{ activityId: string } | undefined>;
  update(activityId: string, content: LiveActivityContentState): Promise<void>;
  end(activityId: string): Promise<void>;
  isLiveActivitiesEnabled(): boolean;
  isFrequentUpdatesEnabled(): boolean;
  /** Returns the existing activities. Those that the user has dismissed may be missing. */
  getLiveActivities(): LiveActivity[];
  /** Returns the token with which the cloud can start activities. Empty if the phone has none, or none yet. */
  getPushToStartToken(): string;
  /** Calls the listener with every new token, and with the current one soon after the call. */
  onPushToStartTokenUpdate(listener: (update: { token: string }) => void): { remove(): void };
}
