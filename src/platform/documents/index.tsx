import { Directory, File, Paths } from 'expo-file-system';
import { useEffect, useEffectEvent } from 'react';
import { AccessibilityInfo, Platform } from 'react-native';
import PdfRendererView from 'react-native-pdf-renderer';
import { systemLog } from '@/base/log';
import type { DocumentViewProps, PdfDocuments } from './types';

const NO_BACKGROUND = { backgroundColor: 'transparent' };

/** Shows a document with the PDF engine of Android or iOS. */
function DocumentView({ file, onUnreadable }: DocumentViewProps) {
  const reportScreenReader = useEffectEvent((isOn: boolean) => {
    if (isOn) onUnreadable();
  });
  useEffect(() => {
    // Android renders the pages as pictures, which its screen reader can't read.
    if (Platform.OS === 'android') AccessibilityInfo.isScreenReaderEnabled().then(reportScreenReader);
  }, []);
  return <PdfRendererView source={file} onError={onUnreadable} style={NO_BACKGROUND} />;
}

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
  DocumentView,
};
