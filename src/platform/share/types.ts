export interface SharedText {
  title?: string;
  message: string;
  /** Of a mail. */
  subject?: string;
  /** Above the ways of sharing on Android. */
  dialogTitle?: string;
  /** Ways of sharing that an iPhone doesn't offer. */
  excludedActivityTypes?: string[];
}

export interface TextFile {
  /** With its ending; without folders. */
  name: string;
  /** The media type. */
  type: string;
  text: string;
}

/** The phone's sheet of ways to pass something on. Each settles when the sheet is closed, also without a choice. */
export interface ShareSheet {
  openShareSheet(text: SharedText): Promise<void>;
  /** The file is there for as long as the sheet needs it. */
  shareTextFile(file: TextFile): Promise<void>;
}
