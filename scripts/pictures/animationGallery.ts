import { mkdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright';
import { findChromium } from '../chromium.ts';
import { toLottie } from './kit/lottie.ts';
import { animations } from './sets/animations.ts';

/**
 * Draws moments of every animation in a row, the last one being what people see who want no motion:
 * `.cache/gallery/animations-<theme>.png`. Names after the command draw those alone.
 */
const FOLDER = '.cache/gallery';
const MOMENTS = 8;
const pages = { dark: ['#151716', '#FDFCF7'], light: ['#FFFFFF', '#151716'] } as const;
const player = fileURLToPath(import.meta.resolve('lottie-web/build/player/lottie_light.min.js'));

const wanted = process.argv.slice(2);
const shown = Object.entries(animations).filter(([name]) => !wanted.length || wanted.includes(name));
const documents = shown.map(([name, film]) => toLottie(name, film));

mkdirSync(FOLDER, { recursive: true });
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage({ viewport: { width: 1500, height: 400 } });
for (const [theme, [background, text]] of Object.entries(pages)) {
  await page.setContent(
    `<style>body{margin:8px;background:${background};color:${text};font:10px sans-serif;display:grid;grid-template-columns:repeat(${MOMENTS + 1},1fr);gap:6px}div{height:${wanted.length ? 160 : 100}px}</style>`,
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
          const still = document.markers[0]?.tm ?? 0;
          animation.goToAndStop(
            moment === moments ? still : ((document.op - 1) * moment) / (moments - 1),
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
