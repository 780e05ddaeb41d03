import type { UnknownAction } from '@reduxjs/toolkit';
import { commandCenterActionCreators as actions } from './actions';
import type { CommandCenterSliceState, CommandObj } from './types';

const initialState: CommandCenterSliceState = {
  commandObjs: [],
  deviceCommandResponseById: {},
  lastUpdated: 0,
};

function withCommands(state: CommandCenterSliceState, commandObjs: CommandObj[]): CommandCenterSliceState {
  return { ...state, commandObjs, lastUpdated: Date.now() };
}

/**
 * Number of outcomes to keep for screens that still show them. Some outcomes are large, because they contain everything
 * that an appliance reported.
 */
const KEPT_OUTCOMES = 100;

type Outcomes = CommandCenterSliceState['deviceCommandResponseById'];

/**
 * Removes the oldest outcomes, but only when there are twice as many as needed. Commands that are still running are
 * kept.
 */
function removeOldest(outcomes: Outcomes): Outcomes {
  const entries = Object.entries(outcomes);
  if (entries.length <= 2 * KEPT_OUTCOMES) return outcomes;
  const isOld = (index: number) => index < entries.length - KEPT_OUTCOMES;
  return Object.fromEntries(entries.filter(([, { loading }], index) => loading || !isOld(index)));
}

/** Handles commands without Immer's drafts, because the map of outcomes is large and each command changes it twice. */
export function commandCenterReducer(
  state: CommandCenterSliceState = initialState,
  action: UnknownAction,
): CommandCenterSliceState {
  if (actions.addDeviceCommandResponse.match(action)) {
    const { requestId, status } = action.payload;
    // Move the outcome to the end, so that it isn't removed before its caller has read it.
    const { [requestId]: _, ...others } = state.deviceCommandResponseById;
    const outcomes = { ...others, [requestId]: { requestId, ...status } };
    return { ...state, deviceCommandResponseById: removeOldest(outcomes) };
  }
  if (actions.addCommandObj.match(action)) return withCommands(state, [...state.commandObjs, action.payload]);
  if (actions.removeCommandObj.match(action)) {
    const pending = state.commandObjs.filter(
      (command) => (command.commandId || command.command_id) !== action.payload,
    );
    return pending.length === state.commandObjs.length ? state : withCommands(state, pending);
  }
  if (actions.resetCommandObjs.match(action)) return withCommands(state, []);
  return state;
}
