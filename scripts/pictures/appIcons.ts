import { mkdirSync, readFileSync } from 'node:fs';
import { chromium } from 'playwright';
import { findChromium } from '../chromium.ts';

/**
 * Makes what the phone itself draws of the app, which must be PNG files: the icon of the home screen, the splash screen's
 * mark, and the white mark of notifications. Run it after a change of the mark, and commit the files.
 */
const FOLDER = 'src/assets/app';
const BACKGROUND = '#030906';
const mark = readFileSync('src/assets/pictures/screens/splash_icon.svg', 'utf8');
const white = mark.replace(/fill="#[0-9A-F]{6}"/g, 'fill="#FFFFFF"');

/** `share` is how much of the width the mark takes. */
const icons = {
  icon: { drawing: mark, size: 1024, share: 0.78, background: BACKGROUND },
  // Android cuts up to a third off the edges.
  adaptiveIcon: { drawing: mark, size: 1024, share: 0.52 },
  splash: { drawing: mark, size: 400, share: 1 },
  notification: { drawing: white, size: 96, share: 1 },
  favicon: { drawing: mark, size: 64, share: 1 },
} as const;

mkdirSync(FOLDER, { recursive: true });
const browser = await chromium.launch({ executablePath: findChromium() });
for (const [name, { drawing, size, share, ...rest }] of Object.entries(icons)) {
  const page = await browser.newPage({ viewport: { width: size, height: size } });
  const background = 'background' in rest ? rest.background : 'transparent';
  const width = size * share;
  await page.setContent(
    `<style>body{margin:0;height:100vh;display:grid;place-items:center;background:${background}}svg{width:${width}px;height:${width}px}</style>${drawing}`,
  );
  await page.screenshot({ path: `${FOLDER}/${name}.png`, omitBackground: true });
}
await browser.close();
