/** What a probe's card shows. */
export const ProbeDisplayEnum = {
  ErrorOverheat: 'errorOverheat',
  ErrorSensorFail: 'errorSensorFail',
  ErrorInsertionWarning: 'errorInsertionWarning',
  ErrorDisconnected: 'errorDisconnected',
  ErrorOverheatNoSession: 'errorOverheatNoSession',
  ErrorSensorFailNoSession: 'errorSensorFailNoSession',
  CookingWithOtherDevice: 'cookingWithOtherDevice',
  GCLinked: 'gcLinked',
  GCUnavailable: 'gcUnavailable',
  ActionUndockProbe: 'actionUndockProbe',
  ActionStart: 'actionStart',
  ActionTapToContinue: 'actionTapToContinue',
  ActionFinished: 'actionFinished',
  ActionResting: 'actionResting',
  CookingActive: 'cookingActive',
  CookingCalculating: 'cookingCalculating',
  LiveReading: 'liveReading',
  Charging: 'charging',
  Disconnected: 'disconnected',
  Standby: 'standby',
} as const;
export type ProbeDisplay = (typeof ProbeDisplayEnum)[keyof typeof ProbeDisplayEnum];

const cookingDisplayStates = new Set<string | undefined>([
  ProbeDisplayEnum.ErrorOverheat,
  ProbeDisplayEnum.ErrorSensorFail,
  ProbeDisplayEnum.ErrorInsertionWarning,
  ProbeDisplayEnum.ErrorDisconnected,
  ProbeDisplayEnum.ActionUndockProbe,
  ProbeDisplayEnum.ActionStart,
  ProbeDisplayEnum.ActionTapToContinue,
  ProbeDisplayEnum.ActionFinished,
  ProbeDisplayEnum.ActionResting,
  ProbeDisplayEnum.CookingActive,
  ProbeDisplayEnum.CookingCalculating,
]);

export const isCookingDisplayState = (state: ProbeDisplay | undefined): boolean =>
  cookingDisplayStates.has(state);

/**
 * 99 hours, in seconds. If an appliance reports a remaining time of at least this value, the time counts as unknown.
 */
export const VALID_COOK_TIME_LIMIT_SEC = 99 * 3600;

export const isKnownTime = (seconds: number | undefined): seconds is number =>
  seconds !== undefined && seconds < VALID_COOK_TIME_LIMIT_SEC;

/** Highest valid value of a hub's timer, in seconds. With a value above it, the timer isn't running. */
export const ST_TIMER_LIMIT = VALID_COOK_TIME_LIMIT_SEC;

/** Whether at least one of the times can be shown. They are in seconds. */
export const isWithinLimit = (times: { remainingCookingTime?: number; remainingTime?: number }): boolean =>
  [times.remainingCookingTime, times.remainingTime].some(
    (time) => !!time && time < VALID_COOK_TIME_LIMIT_SEC,
  );
