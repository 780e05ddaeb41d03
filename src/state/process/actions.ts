import { createAction, prepareAutoBatched } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { SessionId } from '@/state/device/cookReports';
import type { CookWish } from '@/state/device/hubCookChange';
import type { GlobalErrorRequest } from '@/state/globalError/types';
import type { CookFate } from './fate';
import type {
  ApplianceUpdate,
  CookProcess,
  GraphRequest,
  ProcessInstructions,
  SessionDetail,
  SessionGraph,
} from './types';

interface Session {
  sessionId: SessionId;
}

interface Removal extends Session {
  /** The user ended the cook, so nothing of it is kept and the appliance's late reports don't bring it back. */
  userIntended?: boolean;
  /** The appliance has yet to end it. If it doesn't, or the phone closes the app before it has, the cook is back as it was. */
  isAwaited?: boolean;
  /** Nobody wanted that, and people whose phone is in the pocket haven't heard of it. */
  isAlarming?: boolean;
  /** The food has only now got done: what calls people to it stays on the phone. */
  isDone?: boolean;
}

interface EndedCook extends Session {
  deviceId: string;
  fate: CookFate;
  /** As it was when its appliance last told of it. */
  process: CookProcess;
  /** What somebody cooks in its place, where that is known. */
  successor?: string;
  /** Until when somebody waits for that food, in ms. */
  newsUntil: number;
}

interface CookEnd {
  deviceId: string;
  /** A cooker ends its one cook without it. */
  sessionId?: SessionId;
  /** The cook is over, and only waits to be closed. */
  isFinished?: boolean;
  /** For a screen that follows the command's outcome. */
  requestId?: string | number;
}

export const processActionCreators = {
  startProcess: createAction<CookProcess>('PROCESS_START_PROCESS'),
  startProcessSuccess: createAction<Session & { processObj: CookProcess }>('PROCESS_START_PROCESS_SUCCESS'),
  resetProcesses: createAction('PROCESS_RESET_PROCESSES'),
  removeProcess: createAction<Removal>('PROCESS_REMOVE_PROCESS'),
  removeProcessSuccess: createAction<Removal>('PROCESS_REMOVE_PROCESS_SUCCESS'),
  /**
   * Ends a cook that somebody wants to end, from any screen: it is gone at once, and comes back with a notice when the
   * appliance refuses or can't be reached.
   */
  endCook: createAction<CookEnd>('PROCESS_END_COOK'),
  /**
   * An appliance hasn't a cook any more, and this became of it: said once of each, also of a recipe's. Only what somebody ends here by hand
   * is put away without it.
   */
  cookOver: createAction<EndedCook>('PROCESS_COOK_OVER'),
  /** Its end is yet to be told, also when the app is closed meanwhile; without a `process` that is done. */
  oweEnd: createAction<Session & { process?: CookProcess }>('PROCESS_OWE_END'),
  /** The phone tells this, and may close the app before anybody has read it. */
  keepNews: createAction<{ id: string; request: GlobalErrorRequest }>('PROCESS_KEEP_NEWS'),
  /** The app was closed before that: its appliance says once more that the cook is gone. */
  resumeOwedEnds: createAction('PROCESS_RESUME_OWED_ENDS'),
  clearAllProcesses: createAction<{ isOnlyForRecipes: boolean } | undefined>('PROCESS_CLEAR_ALL_PROCESSES'),
  clearAllProcessesSuccess: createAction('PROCESS_CLEAR_ALL_PROCESSES_SUCCESS'),
  clearAllProcessesFailed: createAction<PromiseError>('PROCESS_CLEAR_ALL_PROCESSES_FAILED'),
  clearDeletedProcesses: createAction('PROCESS_CLEAR_DELETED_PROCESSES'),
  /** The session goes on after all: reports may bring it back. */
  forgetDeletedProcess: createAction<SessionId>('PROCESS_FORGET_DELETED_PROCESS'),
  updateUniqueProcess: createAction(
    'PROCESS_UPDATE_UNIQUE_PROCESS',
    prepareAutoBatched<Session & { process: CookProcess }>(),
  ),
  /** Lays it over what is wished already; nothing once the hub has all of it, or will not. */
  wishCook: createAction<Session & { wish?: CookWish }>('PROCESS_WISH_COOK'),
  notify: createAction('PROCESS_NOTIFY', prepareAutoBatched<ApplianceUpdate>()),
  /** Takes the hub's id. */
  checkNotificationsForThermometer: createAction<string>('PROCESS_CHECK_NOTIFICATIONS_FOR_THERMOMETER'),

  addProcessInstructions: createAction<Session & { processInstructions: ProcessInstructions }>(
    'PROCESS_ADD_PROCESS_INSTRUCTIONS',
  ),
  updateProcessInstructions: createAction<Session & { processInstructions: ProcessInstructions }>(
    'PROCESS_UPDATE_PROCESS_INSTRUCTIONS',
  ),
  deleteProcessInstructions: createAction<SessionId>('PROCESS_DELETE_PROCESS_INSTRUCTIONS'),
  clearFinishedProcessesInstructions: createAction('PROCESS_CLEAR_FINISHED_PROCESSES_INSTRUCTIONS'),
  retrieveSingleProcessInstructions: createAction<Session>('PROCESS_RETRIEVE_SINGLE_PROCESS_INSTRUCTIONS'),
  retrieveSingleProcessInstructionsSuccess: createAction(
    'PROCESS_RETRIEVE_SINGLE_PROCESS_INSTRUCTIONS_SUCCESS',
  ),
  retrieveSingleProcessInstructionsFailed: createAction<PromiseError>(
    'PROCESS_RETRIEVE_SINGLE_PROCESS_INSTRUCTIONS_FAILED',
  ),

  getGraphData: createAction<GraphRequest>('PROCESS_GET_GRAPH_DATA'),
  getGraphDataSuccess: createAction<Session & { graphData: SessionGraph }>('PROCESS_GET_GRAPH_DATA_SUCCESS'),
  getGraphDataFailed: createAction<Session & { error: PromiseError }>('PROCESS_GET_GRAPH_DATA_FAILED'),

  addSessionDetail: createAction<Session & { session: Partial<SessionDetail> }>('PROCESS_ADD_SESSION_DETAIL'),
  getSessionDetail: createAction<Session>('PROCESS_GET_SESSION_DETAIL'),
  updateSessionDetail: createAction<Session & { session: Partial<SessionDetail> }>(
    'PROCESS_UPDATE_SESSION_DETAIL',
  ),
  removeSessionDetail: createAction<SessionId>('PROCESS_REMOVE_SESSION_DETAIL'),
  clearSessionDetails: createAction('PROCESS_CLEAR_SESSION_DETAILS'),
  cleanOldSessionDetail: createAction('PROCESS_CLEAN_OLD_SESSION_DETAIL'),

  startSessionLiveActivity: createAction<Session & { isJoinedCook?: boolean }>(
    'PROCESS_START_SESSION_LIVE_ACTIVITY',
  ),
  stopSessionLiveActivity: createAction<Session>('PROCESS_STOP_LIVE_ACTIVITY'),
  updateDismissedLiveActivities: createAction('PROCESS_UPDATE_DISMISSED_LIVE_ACTIVITIES'),
};
