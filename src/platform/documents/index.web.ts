import { createElement } from 'react';
import type { PdfDocuments } from './types';

/** Addresses of the downloaded documents, keyed by file name. They are valid until the page closes. */
const files = new Map<string, string>();

export const pdfDocuments: PdfDocuments = {
  async fetchDocument({ url, fileName }) {
    const known = files.get(fileName);
    if (known) return known;
    const response = await fetch(url);
    if (!response.ok) throw new Error(`The document's host responded with status ${response.status}`);
    const file = URL.createObjectURL(new Blob([await response.blob()], { type: 'application/pdf' }));
    files.set(fileName, file);
    return file;
  },
  async openDocument({ file }) {
    return window.open(file) !== null;
  },
  // Undefined in browsers on phones, which save documents instead of showing them.
  DocumentView: navigator.pdfViewerEnabled
    ? ({ file, title }) =>
        createElement('iframe', { src: file, title, style: { flex: 1, width: '100%', border: 'none' } })
    : undefined,
};
