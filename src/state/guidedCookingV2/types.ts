import type { PromiseError } from '@/base/errors';
import type { PromiseState } from '@/state/access/promiseState';

/** Points in time are in ms. */
export interface GuidedCookingV2Session {
  /** Id of the session, and of the cook that the session starts on an appliance. */
  id: string;
  recipeId: string;
  /** The original document. `normalizeRecipe` returns its content. */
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
  /** As last calculated. `getRemainingSeconds` returns the current value of a running timer. */
  remainingSeconds: number;
  status: 'idle' | 'running' | 'paused' | 'finished';
  label: string;
  /** When the timer was started. Each pause moves this time, as if the timer had never been paused. */
  startedAt?: number;
  pausedAt?: number;
}

export interface GuidedCookingV2Device {
  deviceId: string;
  modelNumber: string;
  connectionStatus: 'connected' | 'disconnected';
  /** "idle", "cooking" or "preheating" */
  cookingStatus: string;
  /** Whether the current step's cook was sent to the appliance. */
  hasSentCookCommand?: boolean;
  /**
   * Set while a step is repeated because the appliance has lost its cook: number of the step at which the recipe
   * continues afterwards.
   */
  goesOnAt?: number;
  remainingCookTime?: number;
  currentTemp?: number;
  targetTemp?: number;
  selectedProbe?: SelectedProbe;
  probeSettings?: ProbeCookSettings;
  isProbeCooking?: boolean;
}

export interface SelectedProbe {
  address: string;
  name: string;
}

/** Temperatures are in °F. */
export interface ProbeCookSettings {
  targetTempF: number;
  removeTempF: number;
  doneness?: string;
}

export interface CustomRecipeEntry {
  recipe: object;
  createdAt: number;
  updatedAt: number;
  /** Id of the recipe's owner. Only set when that user signs out. */
  userId?: string;
}

/** State of the recipe document that is being cooked, and of the recipes that users have saved. */
export interface GuidedCookingV2State {
  session: GuidedCookingV2Session | null;
  /** Index of the step on screen, from 0. */
  currentViewIndex: number;
  /** Whether a command is being sent. */
  isLoading: boolean;
  error: string | null;
  customRecipes: Record<string, CustomRecipeEntry>;
  addCustomRecipeState?: PromiseState<{ recipeId: string }, PromiseError>;
}
