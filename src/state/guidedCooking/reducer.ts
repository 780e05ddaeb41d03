/*
 * Holds the state of guided cooking: active recipes, their sessions, the values and requests of
 * the guided page, and the progress of requests to appliances. Simple actions change the Immer
 * draft directly or return a new state. The phases of all requests in
 * `GUIDED_COOKING_PROMISE_STATES` go through `recordPhase`, which relies on `promiseReducer` for
 * the latest state and adds an entry for each target. Updates of sessions that no longer exist are
 * dropped.
 */
import { createReducer, type UnknownAction } from '@reduxjs/toolkit';
import { promiseReducer, type RequestPhase } from '@/state/access/promiseState';
import type { WorkerOutcomeMeta } from '@/state/access/requestActionFamily';
import { guidedCookingActions as actions, guidedRequests } from './actions';
import { CTAVariantEnum, type GuidedPageState } from './model';
import {
  GUIDED_COOKING_PROMISE_STATES,
  type GuidedCookingState,
  type GuidedRequestKey,
  type GuidedRequestState,
  getTargetKey,
  type RequestTarget,
} from './types';

/**
 * The type leaves out `magicStackGuidedId`, so resetting the page keeps the card that shows a
 * cooker's stage.
 */
const pageGlobals: Omit<GuidedPageState, 'magicStackGuidedId'> = {
  CTAVariant: CTAVariantEnum.NOT_LINKED,
  CTAButtonText: 'SELECT A COOKER',
  isRecipeFinished: false,
  connectOverlayOpen: false,
  inKeepWarmMode: false,
};

const initialState: GuidedCookingState = {
  migrationStatus: false,
  foregroundRecipeId: '',
  activeRecipes: {},
  guidedSessions: {},
  actions: {},
  actionValues: {},
  ...pageGlobals,
  magicStackGuidedId: '',
};

/**
 * Stores a phase of a request twice: as the latest of its kind, and for the recipe or appliance that it is about. An
 * outcome that names neither ends the requests of all recipes and appliances. Outcomes of requests that were replaced
 * by a newer one are ignored.
 */
function recordPhase(
  state: GuidedCookingState,
  action: UnknownAction,
  key: GuidedRequestKey,
  phase: RequestPhase,
) {
  // Actions without `meta` are treated as neither replaced nor aimed at a target.
  const meta: WorkerOutcomeMeta = action.meta ?? {};
  // Must come before `promiseReducer`, or a late outcome would end the loading state of the newer
  // request.
  if (meta.isReplaced) return state;
  // A request names its recipe or appliance in the payload. Its outcome has to name the same one
  // in `meta`, because an outcome's payload is not searched for it.
  const target = getTargetKey(state, ((phase === 'loading' ? action.payload : meta) ?? {}) as RequestTarget);
  const next = promiseReducer(state, action, key, phase);
  const { loading, data, error, byTarget }: GuidedRequestState = next[key] as GuidedRequestState;
  // Copies the fields without `byTarget`, so that entries don't nest.
  const own = target && { [target]: { loading, data, error } };
  // With requests for two recipes pending, an outcome for the first replaces that entry and leaves
  // the second loading. An outcome without a target empties `byTarget`, so neither counts as
  // loading any longer.
  return { ...next, [key]: { loading, data, error, byTarget: own ? { ...byTarget, ...own } : {} } };
}

export const guidedCookingReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.initGuidedCooking, (state) => {
      const { guidedSessions, activeRecipes, migrationStatus } = state;
      const kept = { guidedSessions, activeRecipes, migrationStatus };
      // Sessions and active recipes survive so that cooks can continue. Page values, pending page
      // requests and request phases are dropped, as `initialState` doesn't contain the latter two.
      return { ...initialState, ...kept, actions: state.actions, actionValues: state.actionValues };
    })
    .addCase(actions.deleteAllSessions, () => initialState)
    .addCase(actions.setActiveRecipes, ({ activeRecipes }, { payload: { recipeId, activeRecipe } }) => {
      activeRecipes[recipeId] = activeRecipe;
    })
    .addCase(actions.removeActiveRecipe, ({ activeRecipes }, { payload: { recipeId } }) => {
      delete activeRecipes[recipeId];
    })
    .addCase(actions.setGuidedSession, ({ guidedSessions }, { payload: { guidedId, guidedSession } }) => {
      // Replaces the whole session, unlike `updateGuidedSession`, which merges into an existing
      // one.
      guidedSessions[guidedId] = guidedSession;
    })
    // Ignore late updates of ended sessions, which would create incomplete sessions.
    .addCase(actions.updateGuidedSession, ({ guidedSessions }, { payload: { guidedId, data } }) => {
      const session = guidedSessions[guidedId];
      // The merge is shallow: a nested object in `data`, such as `timers`, replaces the stored one
      // completely.
      if (session) Object.assign(session, data);
    })
    .addCase(actions.updateConnectedDevice, ({ guidedSessions }, { payload }) => {
      // `guidedId` only serves to find the session and is not stored with the device.
      const { guidedId, ...changes } = payload;
      // Undefined if the session, its devices or this device is missing. The update is then
      // ignored instead of adding a partial device.
      const connected = guidedSessions[guidedId]?.connectedDevices?.[changes.deviceId];
      if (connected) Object.assign(connected, changes);
    })
    .addCase(actions.deleteGuidedSessionSet, ({ guidedSessions }, { payload: { guidedId } }) => {
      delete guidedSessions[guidedId];
    })
    .addCase(actions.deleteGuidedTimers, ({ guidedSessions }, { payload: { guidedId } }) => {
      const session = guidedSessions[guidedId];
      // The session itself stays, with an empty object rather than undefined.
      if (session) session.timers = {};
    })
    .addCase(actions.setForegroundRecipeId, (state, { payload }) => {
      state.foregroundRecipeId = payload;
      // Discard the pending scroll request, which was meant for the previous page.
      state.snapCarouselUpdateRequest = undefined;
    })
    .addCase(actions.setGuidedCookingActions, (state, { payload }) => {
      state.actions = payload;
    })
    .addCase(actions.setGuidedCookingActionValues, (state, { payload }) => {
      state.actionValues = payload;
    })
    .addCase(actions.setMigrationStatus, (state, { payload }) => {
      state.migrationStatus = payload;
    })
    .addCase(actions.updateTopLevelValueByKey, (state, { payload: { key, value } }) => ({
      ...state,
      [key]: value,
    }))
    .addCase(actions.resetGuidedCookingPageGlobals, (state) => {
      // Overwrites just the fields in `pageGlobals`. Sessions, request phases and pending page
      // requests stay as they are.
      Object.assign(state, pageGlobals);
    });

  // Here `name` finds the action creators and `key` is the field of the state that stores the
  // phases. Redux Toolkit throws if a type is added twice, so each request needs action types of
  // its own.
  for (const [name, key] of Object.entries(GUIDED_COOKING_PROMISE_STATES)) {
    const { request, success, failed } = guidedRequests[name as keyof typeof GUIDED_COOKING_PROMISE_STATES];
    builder
      .addCase(request.type, (state, action) => recordPhase(state, action, key, 'loading'))
      .addCase(success.type, (state, action) => recordPhase(state, action, key, 'success'))
      .addCase(failed.type, (state, action) => recordPhase(state, action, key, 'failed'));
  }
});
