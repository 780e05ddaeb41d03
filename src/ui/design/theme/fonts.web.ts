import regular from '@fontsource/figtree/files/figtree-latin-400-normal.woff2';
import medium from '@fontsource/figtree/files/figtree-latin-500-normal.woff2';
import bold from '@fontsource/figtree/files/figtree-latin-700-normal.woff2';
import { Asset } from 'expo-asset';
import { systemLog } from '@/base/log';
import { WIDER_BLANKS } from '@/ui/design/tokens/typography';

const families = {
  'Torvel-Regular': { file: regular, weight: '', sizeAdjust: '99%' },
  'Torvel-Medium': { file: medium, weight: '', sizeAdjust: '100%' },
  'Torvel-Bold': { file: bold, weight: ' Bold', sizeAdjust: '96%' },
};

/** Fonts that most computers have. Scaled as above they run as wide as ours. */
const STAND_INS = ['Arial', 'Liberation Sans', 'Roboto', 'Helvetica'];

function addStyles(rules: string): HTMLStyleElement {
  const styles = document.createElement('style');
  styles.textContent = rules;
  document.head.append(styles);
  return styles;
}

/**
 * Makes the typography's font families known. The promise doesn't wait for the network: texts show at once in a font
 * of the computer, and change to ours when it has come without moving what stands around them.
 */
export async function loadFonts(): Promise<void> {
  addStyles(`*{word-spacing:${WIDER_BLANKS}em}`);
  for (const [family, { file, weight, sizeAdjust }] of Object.entries(families)) {
    const source = STAND_INS.map((name) => `local('${name}${weight}')`).join();
    const standIn = addStyles(`@font-face{font-family:'${family}';src:${source};size-adjust:${sizeAdjust}}`);
    const face = new FontFace(family, `url("${Asset.fromModule(file).uri}")`);
    face.load().then(
      () => {
        // Added only when it is there: it takes the place of the stand-in without a gap.
        document.fonts.add(face);
        // Safari would go back to the stand-in with the next change of styles.
        standIn.remove();
      },
      (error) => systemLog.error('Font not loaded:', error),
    );
  }
}
