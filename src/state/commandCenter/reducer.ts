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

/** So many outcomes are kept, for screens that still show one. Some hold all that an appliance knows. */
const KEPT_OUTCOMES = 100;

type Outcomes = CommandCenterSliceState['deviceCommandResponseById'];

/** Lets go of the oldest outcomes, by turns of many. What a command still waits for stays. */
function forgetOldest(outcomes: Outcomes): Outcomes {
  const entries = Object.entries(outcomes);
  if (entries.length <= 2 * KEPT_OUTCOMES) return outcomes;
  const isOld = (index: number) => index < entries.length - KEPT_OUTCOMES;
  return Object.fromEntries(entries.filter(([, { loading }], index) => loading || !isOld(index)));
}

/** Without drafts: the map of outcomes is large, and each command changes it twice. */
export function commandCenterReducer(
  state: CommandCenterSliceState = initialState,
  action: UnknownAction,
): CommandCenterSliceState {
  if (actions.addDeviceCommandResponse.match(action)) {
    const { requestId, status } = action.payload;
    // Its caller reads it next, however long ago the command was sent.
    const { [requestId]: _, ...others } = state.deviceCommandResponseById;
    const outcomes = { ...others, [requestId]: { requestId, ...status } };
    return { ...state, deviceCommandResponseById: forgetOldest(outcomes) };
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
