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

interface TextFile {
  /** With its ending; without folders. */
  name: string;
  /** The media type. */
  type: string;
  text: string;
}

/** A photo and what is said about it; each way of sharing takes what it knows. */
export interface SharedPhoto {
  title?: string;
  /** Of a mail. */
  subject?: string;
  message?: string;
  /** The address of the photo's file on this phone. */
  url?: string;
}

/** A file that lies on this phone. */
interface SharedFile {
  title?: string;
  /** Of a mail. */
  subject?: string;
  url: string;
  /** With its ending. Phones take it from the address. */
  name: string;
  /** The media type. */
  type: string;
}

/** The phone's sheet of ways to pass something on. Each settles when the sheet is closed, also without a choice. */
export interface ShareSheet {
  /** Answers "copied" where there is no sheet, and the text went to the clipboard; "refused" where the browser let neither happen. */
  shareText(text: SharedText): Promise<'copied' | 'refused' | undefined>;
  /** Answers whether the person chose a way. */
  sharePhoto(photo: SharedPhoto): Promise<{ success: boolean }>;
  /** On Android it must lie in the app's own cache, and stay there. */
  shareFile(file: SharedFile): Promise<void>;
  /** The file is there for as long as the sheet needs it. */
  shareTextFile(file: TextFile): Promise<void>;
}
