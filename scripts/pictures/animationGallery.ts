import { mkdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright';
import { findChromium } from '../chromium.ts';
import { toLottie } from './kit/lottie.ts';
import { animations } from './sets/animations.ts';

/**
 * Draws several moments of each animation in a row, as `.cache/gallery/animations-<theme>.png`. The last moment is what
 * users see if they have turned off motion. Pass names to draw only those animations.
 */
const FOLDER = '.cache/gallery';
const MOMENTS = 8;
const pages = { dark: ['#151716', '#FDFCF7'], light: ['#FFFFFF', '#151716'] } as const;
const player = fileURLToPath(import.meta.resolve('lottie-web/build/player/lottie_light.min.js'));

const requestedNames = process.argv.slice(2);
const shown = Object.entries(animations).filter(
  ([name]) => !requestedNames.length || requestedNames.includes(name),
);
const documents = shown.map(([name, picture]) => toLottie(name, picture));

mkdirSync(FOLDER, { recursive: true });
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage({ viewport: { width: 1500, height: 400 } });
for (const [theme, [background, text]] of Object.entries(pages)) {
  await page.setContent(
    `<style>body{margin:8px;background:${background};color:${text};font:10px sans-serif;display:grid;grid-template-columns:repeat(${MOMENTS + 1},1fr);gap:6px}div{height:${requestedNames.length ? 160 : 100}px}</style>`,
  );
  await page.addScriptTag({ path: player });
  await page.evaluate(
    ([all, moments]) => {
      for (const document of all) {
        for (let moment = 0; moment <= moments; moment++) {
          const cell = window.document.body.appendChild(window.document.createElement('div'));
          const animation = (
            window as never as { lottie: typeof import('lottie-web').default }
          ).lottie.loadAnimation({
            container: cell,
            animationData: structuredClone(document),
            autoplay: false,
          });
          const stillFrame = document.markers[0]?.tm ?? 0;
          animation.goToAndStop(
            moment === moments ? stillFrame : ((document.op - 1) * moment) / (moments - 1),
            true,
          );
          if (!moment) cell.prepend(document.nm);
        }
      }
    },
    [documents, MOMENTS] as const,
  );
  await page.screenshot({ path: `${FOLDER}/animations-${theme}.png`, fullPage: true });
}
await browser.close();
