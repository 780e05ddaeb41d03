/** A probe that was chosen for a cook. */
export interface ProbeEntry {
  address: string;
  /** Name that the probe has only during this cook. */
  nickname?: string;
  name?: string;
  isAutoSelected?: boolean;
  hasFailed?: boolean;
}
