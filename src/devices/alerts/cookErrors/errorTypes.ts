import { OPERATING_ERROR, OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { SessionProbeStatus } from '@/base/catalogue/ovenStates';

/** What stands in the way of a cook: first an oven's, then a hub's. */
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
/** Of a hub's cook; the others are an oven's. */
export type HubErrorType = Extract<ErrorTypeEnum, `thermometer${string}`>;

type ByCode = Readonly<Record<number, ErrorTypeEnum | undefined>>;

const stops: ByCode = {
  [OPERATING_ERROR.ABORT_ON_NACK]: ErrorTypeEnum.CookingStopped,
  [OPERATING_ERROR.ABORT_ON_DOOR_OPEN]: ErrorTypeEnum.CookingStopped,
  [OPERATING_ERROR.ABORT_ON_PROBE_DISCONNECTED]: ErrorTypeEnum.CookingStoppedProbeDisconnected,
  [OPERATING_ERROR.ABORT_ON_PROBE_FAILURE]: ErrorTypeEnum.CookingStoppedProbeSensorFailure,
  [OPERATING_ERROR.TEMP_SENSOR_FAIL]: ErrorTypeEnum.TempSensorFailure,
  [OPERATING_ERROR.ABORT_ON_PROBE_OVERHEAT]: ErrorTypeEnum.CookingStoppedProbeOverheat,
  [OPERATING_ERROR.HEATER_FAIL]: ErrorTypeEnum.CookingStoppedHeaterFail,
  [OPERATING_ERROR.OVERHEAT]: ErrorTypeEnum.CookingStoppedOverheat,
};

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
  /** Seconds. */
  localAckTimer?: number;
}

/** The worst of an oven's cook: why it has ended, else what it warns of, else that nobody hears it. */
export function getCookingErrorType(cook: OvenCook): ErrorTypeEnum | undefined {
  const { operatingWarning, operatingError = 0, probeStatus = 0, localAckTimer } = cook;
  const stop = stops[operatingError];
  if (stop) return stop;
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

/** The ends of an oven's cook that need a repair. */
export const contactSupportErrors: readonly (number | undefined)[] = [
  OPERATING_ERROR.ABORT_ON_PROBE_FAILURE,
  OPERATING_ERROR.TEMP_SENSOR_FAIL,
  OPERATING_ERROR.HEATER_FAIL,
  OPERATING_ERROR.OVERHEAT,
];
