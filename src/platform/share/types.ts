export interface SharedText {
  title?: string;
  message: string;
  /** Of a mail. */
  subject?: string;
  /** Ways of sharing that an iPhone doesn't offer. */
  excludedActivityTypes?: string[];
}

/** The phone's sheet of ways to pass something on. */
export interface ShareSheet {
  /** Settles when the sheet is closed, also without a choice. */
  openShareSheet(text: SharedText): Promise<void>;
}
