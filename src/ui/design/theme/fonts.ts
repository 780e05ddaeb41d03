import { loadAsync } from 'expo-font';
import bold from '@/assets/fonts/Bold.ttf';
import medium from '@/assets/fonts/Medium.ttf';
import regular from '@/assets/fonts/Regular.ttf';
import { systemLog } from '@/base/log';

/**
 * Registers the fonts of the app. The first view waits for this, because phones never change the font of a text that is
 * already visible. If it fails, texts have the phone's own font.
 */
export async function loadFonts(): Promise<void> {
  try {
    await loadAsync({ 'Torvel-Regular': regular, 'Torvel-Medium': medium, 'Torvel-Bold': bold });
  } catch (error) {
    systemLog.error('Failed to load fonts:', error);
  }
}
