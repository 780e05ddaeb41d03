/** What became of a cook that its appliance hasn't any more. */
export const CookFate = {
  /** Nobody had set its appliance going. */
  NotBegun: 'notBegun',
  Done: 'done',
  /** Its appliance has stopped by itself, and said why. */
  GivenUp: 'givenUp',
  /** This phone has ended it. */
  EndedHere: 'endedHere',
  /** Somebody else has, at the appliance or on another phone. */
  Ended: 'ended',
  /** Somebody cooks something else in its place. */
  Replaced: 'replaced',
  /** The appliance isn't the person's to see any more, and may well cook on. */
  AccessOver: 'accessOver',
  /** The appliance was away while it cooked, as without power, and came back without it. */
  Lost: 'lost',
  /** Nobody has heard how it ended. */
  Unknown: 'unknown',
} as const;
export type CookFate = (typeof CookFate)[keyof typeof CookFate];

/** What a recipe neither wanted nor got done. */
export const recipeLosses: readonly CookFate[] = [
  CookFate.GivenUp,
  CookFate.Ended,
  CookFate.Replaced,
  CookFate.Lost,
  CookFate.Unknown,
];

/** Nobody wanted that, and the food may still be on the heat. */
export const alarmingFates: readonly CookFate[] = [CookFate.Lost, CookFate.Unknown];
