export interface Sound {
  /** Whether a video may start with its sound on. */
  mayPlaySound(): boolean;
}
