import { mkdirSync, readFileSync } from 'node:fs';
import { chromium } from 'playwright';
import { findChromium } from '../chromium.ts';

/**
 * Makes the app's pictures that the phone itself shows, which must be PNG files: the icon on the home screen, the mark
 * on the splash screen, and the white mark of notifications. After changing the mark, run this and commit the files.
 */
const FOLDER = 'src/assets/app';
const BACKGROUND = '#030906';
const mark = readFileSync('src/assets/pictures/screens/splash_icon.svg', 'utf8');
const white = mark.replace(/fill="#[0-9A-F]{6}"/g, 'fill="#FFFFFF"');

/** `widthFraction` is the mark's width as a fraction of the picture's. */
const icons = {
  icon: { drawing: mark, size: 1024, widthFraction: 0.78, background: BACKGROUND },
  // Android may cut off up to a third at the edges.
  adaptiveIcon: { drawing: mark, size: 1024, widthFraction: 0.52 },
  splash: { drawing: mark, size: 400, widthFraction: 1 },
  notification: { drawing: white, size: 96, widthFraction: 1 },
  favicon: { drawing: mark, size: 64, widthFraction: 1 },
} as const;

mkdirSync(FOLDER, { recursive: true });
const browser = await chromium.launch({ executablePath: findChromium() });
for (const [name, { drawing, size, widthFraction, ...rest }] of Object.entries(icons)) {
  const page = await browser.newPage({ viewport: { width: size, height: size } });
  const background = 'background' in rest ? rest.background : 'transparent';
  const width = size * widthFraction;
  await page.setContent(
    `<style>body{margin:0;height:100vh;display:grid;place-items:center;background:${background}}svg{width:${width}px;height:${width}px}</style>${drawing}`,
  );
  await page.screenshot({ path: `${FOLDER}/${name}.png`, omitBackground: true });
}
await browser.close();
