import type { PromiseError } from '@/base/errors';
import type { PromiseState } from '@/state/access/promiseState';

/** Points in time are in ms. */
export interface GuidedCookingV2Session {
  /** Also of the cook that the session starts on an appliance. */
  id: string;
  recipeId: string;
  /** As it came; `readRecipe` says what is in it. */
  recipe: object;
  status: 'active' | 'completed';
  /** Counts from 1. */
  currentStepNumber: number;
  stepProgress: StepProgressEntry[];
  timers: Record<string, GuidedCookingV2Timer>;
  startedAt: number;
  completedAt?: number;
  /** The appliance that cooks the recipe. */
  connectedDevice?: GuidedCookingV2Device;
}

export interface StepProgressEntry {
  stepNumber: number;
  completed: boolean;
  completedAt?: number;
}

export interface GuidedCookingV2Timer {
  id: string;
  stepNumber: number;
  durationSeconds: number;
  /** As it was last computed. */
  remainingSeconds: number;
  status: 'idle' | 'running' | 'paused' | 'finished';
  label: string;
  /** When it would have started if it had never been paused. */
  startedAt?: number;
  pausedAt?: number;
}

export interface GuidedCookingV2Device {
  deviceId: string;
  modelNumber: string;
  connectionStatus: 'connected' | 'disconnected';
  /** "idle", "cooking" or "preheating" */
  cookingStatus: string;
  /** The appliance was told to cook the current step. */
  hasSentCookCommand?: boolean;
  /** It has forgotten a cook, whose step is done again. This is where the recipe goes on then. */
  goesOnAt?: number;
  remainingCookTime?: number;
  currentTemp?: number;
  targetTemp?: number;
  selectedProbe?: SelectedProbe;
  probeSettings?: ProbeSettings;
  isProbeCooking?: boolean;
}

export interface SelectedProbe {
  address: string;
  name: string;
}

/** Temperatures are in °F. */
export interface ProbeSettings {
  targetTempF: number;
  removeTempF: number;
  doneness?: string;
}

export interface CustomRecipeEntry {
  recipe: object;
  createdAt: number;
  updatedAt: number;
  /** Of somebody who has signed out since. */
  userId?: string;
}

/** The recipe that is being played, of the kind that is one document, and those that people keep. */
export interface GuidedCookingV2State {
  session: GuidedCookingV2Session | null;
  /** The step on screen. Counts from 0. */
  currentViewIndex: number;
  /** A command is on its way. */
  isLoading: boolean;
  error: string | null;
  customRecipes: Record<string, CustomRecipeEntry>;
  addCustomRecipeState?: PromiseState<{ recipeId: string }, PromiseError>;
}
