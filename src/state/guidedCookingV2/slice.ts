import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { APP_ERROR } from '@/base/errors';
import { clockChanged } from '@/state/access/clock';
import { normalizeRecipe } from './normalizeRecipe';
import { createGuidedCookingV2Session, linkDevice } from './session';
import { generateRecipeId, getRemainingSeconds, shiftTimers } from './steps';
import type {
  GuidedCookingV2Device,
  GuidedCookingV2Session,
  GuidedCookingV2State,
  GuidedCookingV2Timer,
  ProbeCookSettings,
  SelectedProbe,
} from './types';

const initialState: GuidedCookingV2State = {
  session: null,
  currentViewIndex: 0,
  isLoading: false,
  error: null,
  customRecipes: {},
};

function complete({ stepProgress }: GuidedCookingV2Session, stepNumber: number) {
  const entry = stepProgress.find((progress) => progress.stepNumber === stepNumber);
  if (entry) Object.assign(entry, { completed: true, completedAt: Date.now() });
}

/** Creates a reducer that changes a timer. It does nothing if the session has ended. */
const onTimer =
  <Payload extends { timerId: string }>(change: (timer: GuidedCookingV2Timer, payload: Payload) => void) =>
  ({ session }: GuidedCookingV2State, { payload }: PayloadAction<Payload>) => {
    const timer = session?.timers[payload.timerId];
    if (timer) change(timer, payload);
  };

type TimerPayload = { timerId: string };

/** Creates a reducer that changes the linked appliance. It does nothing if none is linked. */
const onDevice =
  <Payload>(change: (device: GuidedCookingV2Device, payload: Payload) => void) =>
  ({ session }: GuidedCookingV2State, { payload }: PayloadAction<Payload>) => {
    if (session?.connectedDevice) change(session.connectedDevice, payload);
  };

const sendCommand = onDevice<{ cookingTime?: number } | undefined>((device) => {
  device.hasSentCookCommand = true;
  // Reset the status, which still describes the cook of an earlier step.
  device.cookingStatus = 'idle';
});

/** Reducer for actions that only workers handle. */
const noChange = () => {};

const runTimer = (timer: GuidedCookingV2Timer, startedAt: number) => {
  timer.status = 'running';
  timer.startedAt = startedAt;
  delete timer.pausedAt;
};

interface CookingStatus {
  status: string;
  remainingTime?: number;
  currentTemp?: number;
  targetTemp?: number;
}

const slice = createSlice({
  name: 'guidedCookingV2',
  initialState,
  reducers: {
    startSession(state, { payload }: PayloadAction<{ recipe: object; deviceId?: string }>) {
      state.session = createGuidedCookingV2Session(payload.recipe, payload.deviceId);
      state.currentViewIndex = 0;
      state.error = null;
    },
    endSession: noChange,
    /** Ends the recipe with this session id, even if another recipe is open. */
    endRecipe(_, __: PayloadAction<{ sessionId: string }>) {},
    endSessionComplete(state) {
      Object.assign(state, { session: null, currentViewIndex: 0, isLoading: false, error: null });
    },
    updateSessionId({ session }, { payload }: PayloadAction<string>) {
      if (session) session.id = payload;
    },

    goToStep(state, { payload: { stepNumber } }: PayloadAction<{ stepNumber: number }>) {
      const { session } = state;
      if (!session || !(stepNumber >= 1 && stepNumber <= session.stepProgress.length)) return;
      session.currentStepNumber = stepNumber;
      state.currentViewIndex = stepNumber - 1;
    },
    completeStep({ session }, { payload }: PayloadAction<{ stepNumber: number }>) {
      if (session) complete(session, payload.stepNumber);
    },
    advanceToNextStep(state) {
      const { session } = state;
      if (!session) return;
      complete(session, session.currentStepNumber);
      const { goesOnAt = 0 } = session.connectedDevice ?? {};
      if (session.connectedDevice) {
        session.connectedDevice.hasSentCookCommand = false;
        delete session.connectedDevice.goesOnAt;
      }
      if (session.currentStepNumber < session.stepProgress.length) {
        session.currentStepNumber = Math.max(session.currentStepNumber + 1, goesOnAt);
        state.currentViewIndex = session.currentStepNumber - 1;
      } else {
        session.status = 'completed';
        session.completedAt = Date.now();
      }
    },
    /** Goes back to a step because the appliance has lost its cook. */
    repeatStep(state, { payload: { stepNumber } }: PayloadAction<{ stepNumber: number }>) {
      const { session } = state;
      const entry = session?.stepProgress.find((progress) => progress.stepNumber === stepNumber);
      if (!session || !entry) return;
      entry.completed = false;
      const { connectedDevice: device, currentStepNumber } = session;
      if (device) device.goesOnAt = Math.max(currentStepNumber, device.goesOnAt ?? 0);
      session.currentStepNumber = stepNumber;
      state.currentViewIndex = stepNumber - 1;
    },
    setViewIndex(state, { payload }: PayloadAction<{ index: number }>) {
      state.currentViewIndex = payload.index;
    },

    startTimer: onTimer<TimerPayload>((timer) => runTimer(timer, Date.now())),
    pauseTimer: onTimer<TimerPayload>((timer) => {
      if (timer.status !== 'running') return;
      const now = Date.now();
      if (timer.startedAt) timer.remainingSeconds = getRemainingSeconds(timer, now);
      timer.status = 'paused';
      timer.pausedAt = now;
    }),
    resumeTimer: onTimer<TimerPayload>((timer) => {
      const { status, durationSeconds, remainingSeconds } = timer;
      if (status === 'paused') runTimer(timer, Date.now() - (durationSeconds - remainingSeconds) * 1000);
    }),
    restartTimer: onTimer<TimerPayload>((timer) => {
      timer.remainingSeconds = timer.durationSeconds;
      runTimer(timer, Date.now());
    }),
    stopTimer: onTimer<TimerPayload>((timer) => {
      timer.status = 'idle';
      timer.remainingSeconds = timer.durationSeconds;
      delete timer.startedAt;
      delete timer.pausedAt;
    }),
    timerFinished: onTimer<TimerPayload>((timer) => {
      timer.status = 'finished';
      timer.remainingSeconds = 0;
    }),
    updateTimerRemaining: onTimer<TimerPayload & { remainingSeconds: number }>((timer, payload) => {
      timer.remainingSeconds = payload.remainingSeconds;
    }),
    /**
     * Changes a timer's length. The remaining time of a running timer changes by the same number of seconds, because
     * the start stays the same.
     */
    adjustTimer: onTimer<TimerPayload & { adjustSeconds: number }>((timer, { adjustSeconds }) => {
      timer.remainingSeconds = Math.max(0, timer.remainingSeconds + adjustSeconds);
      timer.durationSeconds = Math.max(0, timer.durationSeconds + adjustSeconds);
    }),

    /** Restores the timers when the user resumes a recipe. Timers that were running have continued meanwhile. */
    restoreTimers({ session }, { payload }: PayloadAction<GuidedCookingV2Timer[]>) {
      const now = Date.now();
      for (const timer of payload) {
        if (!session?.timers[timer.id]) continue;
        const isRunning = timer.status === 'running';
        const remainingSeconds = isRunning ? getRemainingSeconds(timer, now) : timer.remainingSeconds;
        session.timers[timer.id] = { ...timer, remainingSeconds };
      }
    },

    connectDevice({ session }, { payload }: PayloadAction<{ deviceId: string; modelNumber: string }>) {
      if (!session) return;
      const { deviceId, goesOnAt, hasSentCookCommand } = session.connectedDevice ?? {};
      const device = linkDevice(payload.deviceId, payload.modelNumber, 'connected');
      // If the same appliance is linked again, remember whether it has the step's cook: it may still be waiting for its
      // Start button.
      if (deviceId === payload.deviceId) device.hasSentCookCommand = hasSentCookCommand;
      session.connectedDevice = goesOnAt ? { ...device, goesOnAt } : device;
    },
    /** Restores the linked appliance when the user resumes a recipe. */
    restoreDevice({ session }, { payload }: PayloadAction<GuidedCookingV2Device>) {
      if (session) session.connectedDevice = payload;
    },
    disconnectDevice({ session }) {
      delete session?.connectedDevice;
    },
    updateDeviceConnectionStatus: onDevice<{ status: GuidedCookingV2Device['connectionStatus'] }>(
      (device, { status }) => {
        device.connectionStatus = status;
      },
    ),
    updateDeviceCookingStatus: onDevice<CookingStatus>((device, payload) => {
      const { status, remainingTime, currentTemp, targetTemp } = payload;
      device.cookingStatus = status;
      if (remainingTime !== undefined) device.remainingCookTime = remainingTime;
      if (currentTemp !== undefined) device.currentTemp = currentTemp;
      if (targetTemp !== undefined) device.targetTemp = targetTemp;
    }),

    /**
     * Sends the current step's cook to the appliance. `cookingTime` is in seconds, and only needed if the recipe
     * doesn't specify it.
     */
    sendCookCommand: sendCommand,
    /** Starts the probe's cook of the step on screen. */
    startProbeCook: sendCommand,
    /** Cancels the current step's cook. An appliance that can't be reached counts as cooking until `cookEnded`. */
    cancelCook: noChange,
    /**
     * The user confirms what the appliance is waiting for: that the food is in the hot oven, or that it is off the
     * heat.
     */
    confirmFood: noChange,
    pauseCooker: noChange,
    resumeCooker: noChange,
    /**
     * The appliance has ended the recipe's cook or never accepted it. The appliance and its probe are free for the next
     * cook.
     */
    cookEnded: onDevice<undefined>((device) => {
      device.cookingStatus = 'idle';
      device.hasSentCookCommand = false;
      device.isProbeCooking = false;
    }),

    setSelectedProbe: onDevice<SelectedProbe>((device, probe) => {
      device.selectedProbe = probe;
    }),
    setProbeSettings: onDevice<ProbeCookSettings>((device, settings) => {
      device.probeSettings = settings;
    }),
    setIsProbeCooking: onDevice<boolean>((device, isCooking) => {
      device.isProbeCooking = isCooking;
    }),
    clearProbe: onDevice<undefined>((device) => {
      delete device.selectedProbe;
      delete device.probeSettings;
      device.isProbeCooking = false;
    }),

    setLoading(state, { payload }: PayloadAction<boolean>) {
      state.isLoading = payload;
    },
    setError(state, { payload }: PayloadAction<string>) {
      state.error = payload;
    },
    clearError(state) {
      state.error = null;
    },

    addCustomRecipe(state, _: PayloadAction<{ recipe: object }>) {
      state.addCustomRecipeState = { loading: true, data: null, error: null };
    },
    addCustomRecipeSuccess(state, { payload: { recipe } }: PayloadAction<{ recipe: object }>) {
      const now = Date.now();
      const recipeId = generateRecipeId(normalizeRecipe(recipe), now);
      state.customRecipes[recipeId] = { recipe, createdAt: now, updatedAt: now };
      state.addCustomRecipeState = { loading: false, data: { recipeId }, error: null };
    },
    addCustomRecipeFailed(state, { payload: { message } }: PayloadAction<{ message: string }>) {
      const error = { code: APP_ERROR.REQUEST_FAILED, message, translationKey: 'errors:requestFailed' };
      state.addCustomRecipeState = { loading: false, data: null, error };
    },
    resetAddCustomRecipeState(state) {
      delete state.addCustomRecipeState;
    },
    updateCustomRecipe(
      { customRecipes },
      { payload: { recipeId, recipe } }: PayloadAction<{ recipeId: string; recipe: object }>,
    ) {
      const entry = customRecipes[recipeId];
      if (entry) Object.assign(entry, { recipe, updatedAt: Date.now() });
    },
    removeCustomRecipe({ customRecipes }, { payload }: PayloadAction<{ recipeId: string }>) {
      delete customRecipes[payload.recipeId];
    },
    /**
     * Assigns the saved recipes to the user who signs out. They reappear at the next sign-in, and other accounts on
     * this phone don't see them.
     */
    assignCustomRecipes({ customRecipes }, { payload: userId }: PayloadAction<string | undefined>) {
      for (const entry of Object.values(customRecipes)) entry.userId ??= userId;
    },
    clearAllCustomRecipes(state) {
      state.customRecipes = {};
    },
  },
  extraReducers: (builder) =>
    builder.addCase(clockChanged, ({ session }, { payload: changeMs }) => {
      shiftTimers(Object.values(session?.timers ?? {}), changeMs);
    }),
});

export const { reducer: guidedCookingV2Reducer, actions: guidedCookingV2Actions } = slice;
