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

/** Without drafts: every command adds an outcome, and the map of outcomes grows while the app runs. */
export function commandCenterReducer(
  state: CommandCenterSliceState = initialState,
  action: UnknownAction,
): CommandCenterSliceState {
  if (actions.addDeviceCommandResponse.match(action)) {
    const { requestId, status } = action.payload;
    const outcome = { requestId, ...status };
    return {
      ...state,
      deviceCommandResponseById: { ...state.deviceCommandResponseById, [requestId]: outcome },
    };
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
