import { createSlice, type PayloadAction } from '@reduxjs/toolkit';
import { APP_ERROR } from '@/base/errors';
import { clockSet } from '@/state/access/clock';
import { readRecipe } from './readRecipe';
import { createSession, linkDevice } from './session';
import { generateRecipeId, getRemainingSeconds, moveTimers } from './steps';
import type {
  GuidedCookingV2Device,
  GuidedCookingV2Session,
  GuidedCookingV2State,
  GuidedCookingV2Timer,
  ProbeSettings,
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

/** What changes a timer, of a session that may be over. */
const onTimer =
  <Payload extends { timerId: string }>(change: (timer: GuidedCookingV2Timer, payload: Payload) => void) =>
  ({ session }: GuidedCookingV2State, { payload }: PayloadAction<Payload>) => {
    const timer = session?.timers[payload.timerId];
    if (timer) change(timer, payload);
  };

type TimerPayload = { timerId: string };

/** What changes the linked appliance, if there is one. */
const onDevice =
  <Payload>(change: (device: GuidedCookingV2Device, payload: Payload) => void) =>
  ({ session }: GuidedCookingV2State, { payload }: PayloadAction<Payload>) => {
    if (session?.connectedDevice) change(session.connectedDevice, payload);
  };

const sendCommand = onDevice<{ cookingTime?: number } | undefined>((device) => {
  device.hasSentCookCommand = true;
  // The status was that of an earlier step's cook, which is done.
  device.cookingStatus = 'idle';
});

/** Taken by the worker alone. */
const noChange = () => {};

const run = (timer: GuidedCookingV2Timer, startedAt: number) => {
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
      state.session = createSession(payload.recipe, payload.deviceId);
      state.currentViewIndex = 0;
      state.error = null;
    },
    endSession: noChange,
    /** The same for a recipe that may not be open, by its session's id. */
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
    /** The appliance has forgotten what it cooked for a step. */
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

    startTimer: onTimer<TimerPayload>((timer) => run(timer, Date.now())),
    pauseTimer: onTimer<TimerPayload>((timer) => {
      if (timer.status !== 'running') return;
      const now = Date.now();
      if (timer.startedAt) timer.remainingSeconds = getRemainingSeconds(timer, now);
      timer.status = 'paused';
      timer.pausedAt = now;
    }),
    resumeTimer: onTimer<TimerPayload>((timer) => {
      const { status, durationSeconds, remainingSeconds } = timer;
      if (status === 'paused') run(timer, Date.now() - (durationSeconds - remainingSeconds) * 1000);
    }),
    restartTimer: onTimer<TimerPayload>((timer) => {
      timer.remainingSeconds = timer.durationSeconds;
      run(timer, Date.now());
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
    /** Its start stays, so what is left of a running timer changes as much as its length. */
    adjustTimer: onTimer<TimerPayload & { adjustSeconds: number }>((timer, { adjustSeconds }) => {
      timer.remainingSeconds = Math.max(0, timer.remainingSeconds + adjustSeconds);
      timer.durationSeconds = Math.max(0, timer.durationSeconds + adjustSeconds);
    }),

    /** The timers of a recipe that somebody goes on with. They ran on meanwhile. */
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
      // Somebody has taken it out of the recipe while it waited for its key, and it still has the step.
      if (deviceId === payload.deviceId) device.hasSentCookCommand = hasSentCookCommand;
      session.connectedDevice = goesOnAt ? { ...device, goesOnAt } : device;
    },
    /** The appliance of a recipe that somebody goes on with. */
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

    /** Tells the appliance to cook the current step, for so many seconds where the recipe doesn't say how long. */
    sendCookCommand: sendCommand,
    /** Starts the probe's cook of the step on screen. */
    startProbeCook: sendCommand,
    /** Takes back the cook of the current step. An appliance that doesn't hear of it still has that: see `cookEnded`. */
    cancelCook: noChange,
    /** Somebody has done what the appliance waits for: the food is in the hot oven, or off the heat. */
    confirmFood: noChange,
    pauseCooker: noChange,
    resumeCooker: noChange,
    /** The appliance has left the recipe's cook, or never took it: it and its probe are free for the next one. */
    cookEnded: onDevice<undefined>((device) => {
      device.cookingStatus = 'idle';
      device.hasSentCookCommand = false;
      device.isProbeCooking = false;
    }),

    setSelectedProbe: onDevice<SelectedProbe>((device, probe) => {
      device.selectedProbe = probe;
    }),
    setProbeSettings: onDevice<ProbeSettings>((device, settings) => {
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
      const recipeId = generateRecipeId(readRecipe(recipe), now);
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
    /** A person who signs out finds them again, and the next account on the phone doesn't see them. */
    putAwayCustomRecipes({ customRecipes }, { payload: userId }: PayloadAction<string | undefined>) {
      for (const entry of Object.values(customRecipes)) entry.userId ??= userId;
    },
    clearAllCustomRecipes(state) {
      state.customRecipes = {};
    },
  },
  extraReducers: (builder) =>
    builder.addCase(clockSet, ({ session }, { payload: setBy }) => {
      moveTimers(Object.values(session?.timers ?? {}), setBy);
    }),
});

export const { reducer: guidedCookingV2Reducer, actions: guidedCookingV2Actions } = slice;
