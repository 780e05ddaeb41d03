import regular from '@fontsource/figtree/files/figtree-latin-400-normal.woff2';
import medium from '@fontsource/figtree/files/figtree-latin-500-normal.woff2';
import bold from '@fontsource/figtree/files/figtree-latin-700-normal.woff2';
import { Asset } from 'expo-asset';
import { systemLog } from '@/base/log';
import { EXTRA_WORD_SPACING } from '@/ui/design/tokens/typography';

const families = {
  'Torvel-Regular': { file: regular, weight: '', sizeAdjust: '99%' },
  'Torvel-Medium': { file: medium, weight: '', sizeAdjust: '100%' },
  'Torvel-Bold': { file: bold, weight: ' Bold', sizeAdjust: '96%' },
};

/**
 * Fonts that most computers have. They are shown until the app's font has loaded. `sizeAdjust` makes their texts as
 * wide as in the app's font.
 */
const FALLBACK_FONTS = ['Arial', 'Liberation Sans', 'Roboto', 'Helvetica'];

function addStyles(rules: string): HTMLStyleElement {
  const styles = document.createElement('style');
  styles.textContent = rules;
  document.head.append(styles);
  return styles;
}

/**
 * Registers the app's fonts without waiting for the network. Texts first appear in a similar font of the computer. When
 * the app's font has loaded, they change to it, and nothing around them moves.
 */
export async function loadFonts(): Promise<void> {
  addStyles(`*{word-spacing:${EXTRA_WORD_SPACING}em}`);
  for (const [family, { file, weight, sizeAdjust }] of Object.entries(families)) {
    const source = FALLBACK_FONTS.map((name) => `local('${name}${weight}')`).join();
    const temporaryFont = addStyles(
      `@font-face{font-family:'${family}';src:${source};size-adjust:${sizeAdjust}}`,
    );
    const face = new FontFace(family, `url("${Asset.fromModule(file).uri}")`);
    face.load().then(
      () => {
        // Add the font only when it has loaded, so that it replaces the temporary one without a gap.
        document.fonts.add(face);
        // Remove the temporary font, because Safari would otherwise return to it when styles change.
        temporaryFont.remove();
      },
      (error) => systemLog.error('Failed to load a font:', error),
    );
  }
}
