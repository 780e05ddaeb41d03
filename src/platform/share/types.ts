export interface SharedText {
  title?: string;
  message: string;
  /** Subject, if the user sends the text by email. */
  subject?: string;
  /** Title of Android's share sheet. */
  dialogTitle?: string;
  /** Apps and actions that an iPhone leaves out of its share sheet. */
  excludedActivityTypes?: string[];
}

interface TextFile {
  /** File name with its extension, without folders. */
  name: string;
  /** Media type. */
  type: string;
  text: string;
}

/** A photo with texts about it. Each app that receives it uses the texts that it supports. */
export interface SharedPhoto {
  title?: string;
  /** Subject, if the user sends the photo by email. */
  subject?: string;
  message?: string;
  /** Address of the photo's file on this phone. */
  url?: string;
}

interface SharedFile {
  title?: string;
  /** Subject, if the user sends the file by email. */
  subject?: string;
  url: string;
  /** File name with its extension. Phones use the name in `url` instead. */
  name: string;
  /** Media type. */
  type: string;
}

/** The phone's share sheet. Each function resolves when the sheet is closed, even if the user has chosen nothing. */
export interface ShareSheet {
  /**
   * Returns "copied" if there is no share sheet and the text was copied to the clipboard. Returns "refused" if the
   * browser allowed neither.
   */
  shareText(text: SharedText): Promise<'copied' | 'refused' | undefined>;
  /** Returns whether the user has shared the photo. */
  sharePhoto(photo: SharedPhoto): Promise<{ success: boolean }>;
  /** On Android, the file must be in the app's own cache, and stay there. */
  shareFile(file: SharedFile): Promise<void>;
  /** Creates the file, and keeps it for as long as the share sheet needs it. */
  shareTextFile(file: TextFile): Promise<void>;
}
