import { loadAsync } from 'expo-font';
import bold from '@/assets/fonts/Bold.ttf';
import medium from '@/assets/fonts/Medium.ttf';
import regular from '@/assets/fonts/Regular.ttf';
import { systemLog } from '@/base/log';

/**
 * Makes the typography's font families known. The first view waits for this: a phone never changes the
 * font of a text that it has drawn. The files come with the app, and without them texts take the phone's own font.
 */
export async function loadFonts(): Promise<void> {
  try {
    await loadAsync({ 'Torvel-Regular': regular, 'Torvel-Medium': medium, 'Torvel-Bold': bold });
  } catch (error) {
    systemLog.error('Fonts not loaded:', error);
  }
}
