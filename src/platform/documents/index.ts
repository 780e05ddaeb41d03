import { Directory, File, Paths } from 'expo-file-system';
import { systemLog } from '@/base/log';
import type { PdfDocuments } from './types';

export const pdfDocuments: PdfDocuments = {
  async fetchDocument({ url, fileName }) {
    const folder = new Directory(Paths.cache, 'documents');
    const file = new File(folder, fileName);
    if (!file.exists) {
      folder.create({ intermediates: true, idempotent: true });
      // Download under another name, so that `file` never contains an incomplete document.
      const draft = new File(folder, `${fileName}.part`);
      await File.downloadFileAsync(url, draft, { idempotent: true });
      await draft.move(file, { overwrite: true });
    }
    return new File(folder, fileName).uri;
  },
  async openDocument({ file, title }) {
    try {
      await new File(file).preview({ title, mimeType: 'application/pdf' });
      return true;
    } catch (error) {
      systemLog.error('No viewer for a document:', error);
      return false;
    }
  },
  DocumentView: undefined,
};
