import type { ComponentType } from 'react';

interface Source {
  url: string;
  /** Under which the file is kept, with its ending. Another address needs another name. */
  fileName: string;
}

interface DocumentViewProps {
  /** Where the document lies on this phone. */
  file: string;
  /** What a screen reader calls it. */
  title: string;
}

/** PDF documents of the web. */
export interface Documents {
  /** Fetches a document, unless it is still here, and answers where it lies. The phone throws it away when it needs the room. */
  fetchDocument(source: Source): Promise<string>;
  /** Opens it in the viewer that the phone has. Answers whether there is one. */
  openDocument(document: DocumentViewProps): Promise<boolean>;
  /** Shows it inside a screen, where the system can. */
  DocumentView?: ComponentType<DocumentViewProps>;
}
