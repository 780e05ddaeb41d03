import { OPERATING_ERROR, OPERATING_WARNING, type OvenErrorCode } from '@/base/catalogue/cookerCodes';
import { SessionProbeStatus } from '@/base/catalogue/ovenStates';
import type { english } from '@/i18n/english';

/** Errors of a cook: first those of ovens, then those of hubs. */
export const ErrorTypeEnum = {
  LostConnection: 'lostConnection',
  IdleWarning: 'idleWarning',
  CookingStopped: 'cookingStopped',
  CloseDoor: 'closeDoor',
  TempSensorFailure: 'tempSensorFailure',
  ProbeDisconnected: 'probeDisconnected',
  ProbeSensorFailure: 'probeSensorFailure',
  ProbeInsertionError: 'probeInsertionError',
  ProbeOverheat: 'probeOverheat',
  CookingStoppedProbeDisconnected: 'cookingStoppedProbeDisconnected',
  CookingStoppedProbeSensorFailure: 'cookingStoppedProbeSensorFailure',
  CookingStoppedProbeOverheat: 'cookingStoppedProbeOverheat',
  CookingStoppedHeaterFail: 'cookingStoppedHeaterFail',
  CookingStoppedOverheat: 'cookingStoppedOverheat',
  LocalAckRequired: 'localAckRequired',
  ThermometerProbeDisconnected: 'thermometerProbeDisconnected',
  ThermometerSensorFail: 'thermometerSensorFail',
  ThermometerInsertionWarning: 'thermometerInsertionWarning',
  ThermometerOverheat: 'thermometerOverheat',
  ThermometerLowBattery: 'thermometerLowBattery',
} as const;
export type ErrorTypeEnum = (typeof ErrorTypeEnum)[keyof typeof ErrorTypeEnum];
export type HubErrorType = Extract<ErrorTypeEnum, `thermometer${string}`>;

type Texts = typeof english;
type DrawerText = keyof Texts['portal']['globalErrorDrawer']['cookingStopped'];
/** Codes of the errors for which there are texts on the card that shows the cook. */
type CodeWithTexts = keyof Texts['common']['operatingError'] &
  keyof Texts['common']['operatingErrorDescription'];

interface Stop {
  type: ErrorTypeEnum;
  title: DrawerText;
  body: DrawerText;
  /** What the drawer's button does: start the same cook again, open the support page, or only close the drawer. */
  next: 'startNewCook' | 'contactSupport' | 'close';
}

/** For each error with which an oven ends a cook: its type, and the texts and the button of its drawer. */
const ovenStops = {
  [OPERATING_ERROR.ABORT_ON_NACK]: {
    type: ErrorTypeEnum.CookingStopped,
    title: 'title',
    body: 'body',
    next: 'startNewCook',
  },
  [OPERATING_ERROR.ABORT_ON_DOOR_OPEN]: {
    type: ErrorTypeEnum.CookingStopped,
    title: 'title',
    body: 'body_closeDoor',
    next: 'startNewCook',
  },
  [OPERATING_ERROR.ABORT_ON_PROBE_DISCONNECTED]: {
    type: ErrorTypeEnum.CookingStoppedProbeDisconnected,
    title: 'title',
    body: 'body_probeDisconnected',
    next: 'close',
  },
  [OPERATING_ERROR.ABORT_ON_PROBE_FAILURE]: {
    type: ErrorTypeEnum.CookingStoppedProbeSensorFailure,
    title: 'title_probeSensorFailure',
    body: 'body_probeSensorFailure',
    next: 'contactSupport',
  },
  // `title` and `body` aren't used for this error, as it has a drawer of its own.
  [OPERATING_ERROR.TEMP_SENSOR_FAIL]: {
    type: ErrorTypeEnum.TempSensorFailure,
    title: 'title',
    body: 'body',
    next: 'contactSupport',
  },
  [OPERATING_ERROR.ABORT_ON_PROBE_OVERHEAT]: {
    type: ErrorTypeEnum.CookingStoppedProbeOverheat,
    title: 'title',
    body: 'body_probeOverheat',
    next: 'close',
  },
  [OPERATING_ERROR.PROBE_OUTSIDE_FOOD]: {
    type: ErrorTypeEnum.CookingStopped,
    title: 'title_probeOutside',
    body: 'body_probeOutside',
    next: 'startNewCook',
  },
  [OPERATING_ERROR.HEATER_FAIL]: {
    type: ErrorTypeEnum.CookingStoppedHeaterFail,
    title: 'title_heaterFail',
    body: 'body_heaterFail',
    next: 'contactSupport',
  },
  [OPERATING_ERROR.OVERHEAT]: {
    type: ErrorTypeEnum.CookingStoppedOverheat,
    title: 'title_overheat',
    body: 'body_overheat',
    next: 'contactSupport',
  },
} satisfies {
  [Code in OvenErrorCode]: `${Code}` extends CodeWithTexts
    ? Stop
    : 'Its title or description is missing in common.json';
};
export const stopReasons: Readonly<Record<number, Stop | undefined>> = ovenStops;

type ByCode = Readonly<Record<number, ErrorTypeEnum | undefined>>;

const ovenProbe: ByCode = {
  [SessionProbeStatus.LOST_COMM]: ErrorTypeEnum.ProbeDisconnected,
  [SessionProbeStatus.IMPROPER_INSERTION]: ErrorTypeEnum.ProbeInsertionError,
  [SessionProbeStatus.ERROR]: ErrorTypeEnum.ProbeSensorFailure,
  [SessionProbeStatus.OVERHEAT]: ErrorTypeEnum.ProbeOverheat,
};

const hubProbe: ByCode = {
  [OPERATING_WARNING.SENSOR_LOST_COMM]: ErrorTypeEnum.ThermometerProbeDisconnected,
  [OPERATING_WARNING.SENSOR_ERROR]: ErrorTypeEnum.ThermometerSensorFail,
  [OPERATING_WARNING.IMPROPER_PROBE_INSERTION]: ErrorTypeEnum.ThermometerInsertionWarning,
  [OPERATING_WARNING.SENSOR_OVERHEAT]: ErrorTypeEnum.ThermometerOverheat,
  [OPERATING_WARNING.LOW_PROBE_BATTERY]: ErrorTypeEnum.ThermometerLowBattery,
};

interface OvenCook {
  operatingWarning?: number;
  operatingError?: number;
  isConnected?: boolean;
  probeStatus?: number;
  showLocalAckRequired?: boolean;
  /** Remaining time to confirm the cook at the oven, in seconds. */
  localAckTimer?: number;
}

/** Returns the most serious error of an oven's cook: first why it has ended, then a warning, then a lost connection. */
export function getCookingErrorType(cook: OvenCook): ErrorTypeEnum | undefined {
  const { operatingWarning, operatingError = 0, probeStatus = 0, localAckTimer } = cook;
  const stop = stopReasons[operatingError];
  if (stop) return stop.type;
  if (operatingWarning === OPERATING_WARNING.DOOR_OPEN) return ErrorTypeEnum.CloseDoor;
  if (operatingWarning === OPERATING_WARNING.IDLE_WARNING && !localAckTimer) return ErrorTypeEnum.IdleWarning;
  if (operatingWarning === OPERATING_WARNING.PROBE_WARNING && ovenProbe[probeStatus]) {
    return ovenProbe[probeStatus];
  }
  if (cook.showLocalAckRequired) return ErrorTypeEnum.LocalAckRequired;
  return cook.isConnected ? undefined : ErrorTypeEnum.LostConnection;
}

export const getThermometerErrorType = ({
  operatingWarning = 0,
}: {
  operatingWarning?: number;
}): ErrorTypeEnum | undefined => hubProbe[operatingWarning];
