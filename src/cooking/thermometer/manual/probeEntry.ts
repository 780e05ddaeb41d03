/** A probe that was chosen for a cook. */
export interface ProbeEntry {
  address: string;
  /** For this cook only. */
  nickname?: string;
  name?: string;
  /** The app chose it. */
  isAutoSelected?: boolean;
  /** Its cook didn't start. */
  hasFailed?: boolean;
}
