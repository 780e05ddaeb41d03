import { createAction, prepareAutoBatched } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { SessionId } from '@/state/device/cookReports';
import type { PendingCookChange } from '@/state/device/hubCookChange';
import type { GlobalErrorRequest } from '@/state/globalError/types';
import type { CookOutcome } from './cookOutcome';
import type {
  CookProcess,
  DecodedApplianceReport,
  GraphRequest,
  ProcessInstructions,
  SessionDetail,
  SessionGraph,
} from './types';

interface Session {
  sessionId: SessionId;
}

interface Removal extends Session {
  /** The cook's appliance. Only needed if the cook's record may already be gone. */
  deviceId?: string;
  /**
   * Whether the user ended the cook. Its recorded data is then deleted, and late reports of the appliance don't restore
   * the cook.
   */
  userIntended?: boolean;
  /**
   * Whether the appliance still has to confirm the end. The cook is restored if the appliance doesn't confirm, or if
   * the app closes before that.
   */
  isAwaited?: boolean;
  /**
   * Whether the cook ended unexpectedly. Its notifications then stay on the phone until the user has opened the app.
   */
  isAlarming?: boolean;
  /** Whether the cook ended because the food is done. Its notifications then stay on the phone. */
  isDone?: boolean;
}

interface EndedCook extends Session {
  deviceId: string;
  outcome: CookOutcome;
  /** The cook as its appliance last reported it. */
  process: CookProcess;
  /** Id of the cook that replaced this one, if known. */
  successor?: string;
  /** Time until which the user should be told that the cook has ended, in ms since 1970. */
  newsUntil: number;
}

interface CookEnd {
  deviceId: string;
  /** Not needed for cookers, which have only one cook. */
  sessionId?: SessionId;
  /** Whether the cook is already over, and the appliance only has to close it. */
  isFinished?: boolean;
  /** Id for the command, with which a screen can follow the command's outcome. */
  requestId?: string | number;
}

export const processActionCreators = {
  startProcess: createAction<CookProcess>('PROCESS_START_PROCESS'),
  startProcessSuccess: createAction<Session & { processObj: CookProcess }>('PROCESS_START_PROCESS_SUCCESS'),
  resetProcesses: createAction('PROCESS_RESET_PROCESSES'),
  removeProcess: createAction<Removal>('PROCESS_REMOVE_PROCESS'),
  removeProcessSuccess: createAction<Removal>('PROCESS_REMOVE_PROCESS_SUCCESS'),
  /**
   * Ends a cook for the user, from any screen. The cook of an oven or a cooker stays visible until it has ended,
   * because the appliance may be hot. A hub's cook disappears at once, and reappears if the hub refuses.
   */
  endCook: createAction<CookEnd>('PROCESS_END_COOK'),
  /**
   * Reports that an appliance no longer has a cook. `outcome` is the cook's outcome. Sent once for each cook, except
   * for cooks without a recipe that the user ends on this phone.
   */
  reportCookEnded: createAction<EndedCook>('PROCESS_REPORT_COOK_ENDED'),
  /**
   * Stores a cook that has ended until the app knows its outcome, in case the app closes before that. Without
   * `process`, removes the stored cook.
   */
  storePendingEnd: createAction<Session & { process?: CookProcess }>('PROCESS_STORE_PENDING_END'),
  /** Stores an alert until the user has read it, in case the phone closes the app. */
  storeUnreadAlert: createAction<{ id: string; request: GlobalErrorRequest }>('PROCESS_STORE_UNREAD_ALERT'),
  /**
   * Restores cooks that had ended, but whose outcome the app hadn't found out before it was closed. The appliance's
   * next report ends such a cook again, and the app then determines the outcome.
   */
  restorePendingEnds: createAction('PROCESS_RESTORE_PENDING_ENDS'),
  clearAllProcesses: createAction<{ isOnlyForRecipes: boolean } | undefined>('PROCESS_CLEAR_ALL_PROCESSES'),
  clearAllProcessesSuccess: createAction('PROCESS_CLEAR_ALL_PROCESSES_SUCCESS'),
  clearAllProcessesFailed: createAction<PromiseError>('PROCESS_CLEAR_ALL_PROCESSES_FAILED'),
  clearDeletedProcesses: createAction('PROCESS_CLEAR_DELETED_PROCESSES'),
  /**
   * Allows reports to restore a cook that the user has ended. Either the cook continues, or it has ended and a recipe's
   * next cook has the same id.
   */
  undoProcessDeletion: createAction<SessionId>('PROCESS_UNDO_PROCESS_DELETION'),
  /** Records whether this phone is ending cooks. Their appliances still have to confirm the end. */
  setCooksEnding: createAction<{ sessionIds: readonly string[]; isEnding: boolean }>(
    'PROCESS_SET_COOKS_ENDING',
  ),
  updateUniqueProcess: createAction(
    'PROCESS_UPDATE_UNIQUE_PROCESS',
    prepareAutoBatched<Session & { process: CookProcess }>(),
  ),
  /**
   * Stores a change by the user to a hub's cook until the hub confirms it. Without `change`, removes all changes to
   * this cook, because the hub has confirmed or refused them.
   */
  updatePendingCookChange: createAction<Session & { change?: PendingCookChange }>(
    'PROCESS_UPDATE_PENDING_COOK_CHANGE',
  ),
  notify: createAction('PROCESS_NOTIFY', prepareAutoBatched<DecodedApplianceReport>()),
  /** The payload is the hub's id. */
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
