/** What happened to a cook that its appliance no longer has. */
export const CookOutcome = {
  /** The cook never began, because nobody started it at the appliance. */
  NotBegun: 'notBegun',
  Done: 'done',
  /** The appliance stopped by itself and reported the reason. */
  StoppedByAppliance: 'givenUp',
  /** Ended on this phone. */
  EndedHere: 'endedHere',
  /** Ended at the appliance or on another phone. */
  Ended: 'ended',
  /** Replaced by another cook. */
  Replaced: 'replaced',
  /** The user no longer has access to the appliance, which may still be cooking. */
  AccessOver: 'accessOver',
  /** The appliance was offline during the cook, for example without power, and came back without the cook. */
  Lost: 'lost',
  /** No report shows how the cook ended. */
  Unknown: 'unknown',
} as const;
export type CookOutcome = (typeof CookOutcome)[keyof typeof CookOutcome];

/** Outcomes that interrupt a recipe before its food is done. */
export const interruptingOutcomes: readonly CookOutcome[] = [
  CookOutcome.StoppedByAppliance,
  CookOutcome.Ended,
  CookOutcome.Replaced,
  CookOutcome.Lost,
  CookOutcome.Unknown,
];

/** Unexpected outcomes after which the food may still be on the heat. */
export const alarmingOutcomes: readonly CookOutcome[] = [CookOutcome.Lost, CookOutcome.Unknown];
