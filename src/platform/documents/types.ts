import type { ComponentType } from 'react';

interface Source {
  url: string;
  /** Name of the stored file, with its extension. Use a different name for each address. */
  fileName: string;
}

interface StoredDocument {
  /** Address of the document on this phone. */
  file: string;
  /** Name for screen readers. */
  title: string;
}

export interface DocumentViewProps extends StoredDocument {
  /** Called if the user can't read the document in this view. */
  onUnreadable: () => void;
}

/** PDF documents from the web. */
export interface PdfDocuments {
  /**
   * Downloads a document, unless it is already stored, and returns its address on this phone. The system may delete
   * stored documents to free space.
   */
  fetchDocument(source: Source): Promise<string>;
  /** Opens a document in the phone's viewer. Returns whether there is one. */
  openDocument(document: StoredDocument): Promise<boolean>;
  /** Shows a document within a screen. Undefined if the system can't do this. */
  DocumentView?: ComponentType<DocumentViewProps>;
}
