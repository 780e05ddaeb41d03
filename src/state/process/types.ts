import type { CookingCategory } from '@/base/catalogue/cookingCategory';
import type { PromiseError } from '@/base/errors';
import type { PromiseState } from '@/state/access/promiseState';
import type { CalculatorTreeType } from '@/state/calculator/types';
import type {
  ApplianceSession,
  CookingSession,
  CookingStateNotification,
  HubSession,
  NotificationStatus,
  SessionId,
  StateNotification,
  TriggeredNotification,
} from '@/state/device/cookReports';
import type { CookWish } from '@/state/device/hubCookChange';
import type { CookState, DeviceRecord } from '@/state/device/types';
import type { GlobalErrorRequest } from '@/state/globalError/types';
import type { CookFate } from './fate';

/** A cooker's stage in a cook, and until when that was to take, in ms. */
export interface CookerWord {
  operatingState: number | undefined;
  until: number;
  /** Food sears until it looks right: the person who stops it says that it does. */
  isEndless?: boolean;
  /** What was wrong with the cooker already when it began, which explains nothing of how the cook ended. */
  oldError?: number;
}

/**
 * One cook that the app follows. What an appliance reports beyond these fields is kept under its own name: code that needs it
 * names it here.
 */
export interface CookProcess {
  /** A cooker's cook has its id in `data.state.session_id` only. */
  sessionId?: SessionId;
  type?: CookingCategory;
  /** A hub's probes share the hub's id, so one appliance can own several cooks. */
  deviceId?: string;
  model_number?: string;
  name?: string;
  description?: string;
  /** What the cook is called in place of its name. */
  statusText?: string;
  /** A picture's file name. */
  icon?: string;
  /** In ms. */
  createdAt?: number;
  /** When the last report came, in ms. */
  timestamp?: number;
  liveActivityId?: string;
  /** When this phone began the live activity, in ms. */
  liveActivityAt?: number;
  /** When this phone last told its appliance to end it, in ms. */
  cancelledAt?: number;
  /** Somebody else started it, and the user cooks along. */
  isJoinedCook?: boolean;

  /** Cooker. */
  data?: { state: CookState; statusText: string };
  /** What the cooker has last said of this cook: its own record may tell of another by now. */
  lastWord?: CookerWord;
  /** It was stopped to begin anew, and hasn't gone on since. */
  isHalted?: boolean;

  /** Thermometer. */
  probe_address?: string;
  target_temp?: number;
  internal_temp?: number;
  ambient_temp?: number;
  /** Seconds since the cook began. */
  total_elapsed_time?: number;
  remaining_cooking_time?: number;
  estimated_cooking_time?: number;
  operating_warning?: number;
  cooking_state_notifications?: CookingStateNotification[];
  session_notifications?: CookingStateNotification[];
  session_notification_status?: NotificationStatus[];
  state_notification?: StateNotification;
  triggered_notification?: TriggeredNotification;
  /** The last alert that the app has asked the user to confirm, when (ms), and the last one that was confirmed. */
  prevTriggeredNotificationId?: string;
  triggeredAt?: number;
  confirmedEvent?: string;
  /** How hot the food has got, in °F, as `notePeak` tells. What 0 and nothing mean, `isInLastFood` and `isSleptThrough` say. */
  peak?: number | undefined;
  /** The phone has slept while that may have got to a call, and the cloud hasn't said yet whether it has. */
  needsGraph?: boolean;
  /** Its last two readings may both be of its food. */
  isReadInFood?: boolean | undefined;
  /** Its food was hot already when it was first read, and may turn out to have been the last one's, or a hot pan. */
  isBegunHot?: boolean;
  /** Its probe was outside, and nothing has told since how hot the food is that it went into. */
  mayBeHot?: boolean;
  /** Its probe has been in the dock during the cook: until it tells of its air, that isn't hot. */
  wasDocked?: boolean;

  /** Mini oven. The first cooking session is the cook. */
  applianceSession?: ApplianceSession;
  cookingSessions?: CookingSession[];
  /** What the food still needed when the oven last cooked it, in seconds. */
  leftSec?: number;

  /** Guided recipe: the model that the recipe is written for. */
  deviceUsed?: string;
  recipeId?: string;
  recipeName?: string;
  /** The picture's address. */
  coverPhoto?: string;
  guidedId?: string;
  /** Counts from 1. */
  stepNumber?: number;
  /** What the recipe does with the appliance, in a word. */
  gcStatus?: string;
  /** The appliance that was told to cook for the recipe and hasn't answered: it may have begun. */
  toldDeviceId?: string;
  /** When it agreed to what the recipe has sent last, in ms. */
  takenAt?: number;
  /** The recipe was ended before that answer came. */
  isLeftUnheard?: boolean;
  /** The hub cooks for the recipe; before that it only waits for it. */
  inSession?: boolean;
  /** When the hub's session ends before its time, the recipe ends with it. */
  terminateOnFailure?: boolean;
  /** The hub's session was ended by a jump to another step, and what its section began with is to be done again. */
  jumpStarted?: boolean;
  /** The recipe's last alert is over. */
  finishedSuccessfully?: boolean;
  /** The session of another kind of guided cook. */
  engine?: string;
}

/** What leads back to the preset that a cook was started from. */
export interface ProcessInstructions {
  resultNodeId?: string;
  preset?: { path: string; food_path?: string; version: string; calculator_type: CalculatorTreeType | '' };
  /** The steps that the user has ticked, by step key. */
  checkedSteps?: Record<string, boolean>;
}

/** The cloud's measurements of one session: a list per series, one value per sample. */
export interface SessionGraph {
  time?: string[];
  total_elapsed_time?: number[];
  internal_temp?: number[];
  ambient_temp?: number[];
  ic_temp?: number[];
  tip1_temp?: number[];
  tip2_temp?: number[];
  tip3_temp?: number[];
  tip4_temp?: number[];
  probe_address?: string;
}

/** A request's sub-state with the graph beside it; `data` stays empty. */
export type SessionGraphEntry = SessionGraph & PromiseState<object>;

/** By the session's id, and until when it was asked for. */
export interface AskedGraph {
  id: string;
  endTime: string;
}

export interface GraphRequest {
  sessionId: SessionId;
  /** Without it the service decides how far it goes back. */
  startTime?: string;
  endTime: string;
  measures?: string[];
  dimensions?: string[];
  duration?: number;
  binnedTime?: string;
  retryNumber?: number;
}

/** What the live cook view remembers of a session, also after its end. */
export interface SessionDetail {
  sessionId: SessionId;
  /** ISO 8601 in UTC, so that the texts sort by time. */
  createdAt?: string;
  updatedAt?: string;
  cookingHistoryId?: string;
  probeNickname?: string;
  /** The link to the cooking history was fetched. */
  fetchData?: boolean;
  showCookSummary?: boolean;
  /** What became of it, as far as that is known. */
  fate?: CookFate;
  /** The probe's address. */
  subDeviceId?: string;
  sessionName?: string;
  sessionDescription?: string;
  restTime?: number;
  removeTemp?: number;
  targetTemp?: number;
  /** The food's, at the end of the cook. */
  internalTemp?: number;
  timestamp?: number;
  hasShownConfetti?: boolean;
  /** Its hub has closed the cook, and its probe says that the called food is still on the heat. Nobody has said that it isn't. */
  isOnHeat?: boolean;
}

/** An update from an appliance, decoded, on its way to the cooks it concerns. */
export interface ApplianceUpdate {
  deviceId: string;
  /** Always there when the cloud has brought it, and never over Bluetooth. */
  device?: DeviceRecord;
  /** When the phone had last heard a cooker before, in ms. */
  knewAt?: number | undefined;
  /** One of a hub's cooks, or all that it has. */
  session?: HubSession;
  sessions?: HubSession[];
  /** The question that the cloud has an answer to. On a slow line the answers to earlier ones come first. */
  answerTo?: string | number | undefined;
}

/** The maps are keyed by session id. */
export interface ProcessSliceState {
  uniqueProcesses: Record<string, CookProcess>;
  wishes: Record<string, CookWish>;
  /** The sessions that the user ended since the app started: an appliance may go on reporting them for a while. */
  deletedProcesses: string[];
  /** Cooks that are gone, while the phone finds out what it has to tell of them. */
  unsettled: Record<string, CookProcess>;
  /** What the phone has told of cooks and nobody has read yet, by the ids of the alerts. */
  unreadNews: Record<string, GlobalErrorRequest>;
  uniqueProcessesInstructions: Record<string, ProcessInstructions>;
  loading: boolean;
  singleInstructionsState: Partial<PromiseState<object, PromiseError>>;
  graphDataById: Record<string, SessionGraphEntry>;
  /** Which graphs were asked for, the latest last: where ids are numbers, the record itself has them in the order of their size. */
  askedGraphs: AskedGraph[];
  sessionDetails: Record<string, SessionDetail>;
}
