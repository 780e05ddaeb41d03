/*
 * Renders short MP4 clips of the recipe drawings. For each recipe that has both a trailer and a
 * drawing, the SVG is loaded into a headless browser page. A function run inside that page paints
 * one frame at a time on a canvas, and the JPEG bytes go straight into the standard input of an
 * ffmpeg process. There is one process per recipe and height, and it must finish before the next
 * one starts.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdir } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright';
import { findChromium } from '../../../scripts/chromium.ts';
import { toSvg } from '../../../scripts/pictures/kit/drawing.ts';
import { drawings } from '../../content/pictures/drawings.ts';
import { recipes } from '../../content/recipes.ts';

/**
 * Heights of the recipe videos, each in a folder of that name. In the videos, the camera moves towards the dish, and
 * steam rises. Requires ffmpeg. Run it with `npx node simulator/media/films/make.ts`.
 */
const HEIGHTS = [480, 720];
/** Width divided by height, as in the app. */
const RATIO = 1.125;
const FRAMES_PER_SEC = 12;
/**
 * Five seconds of film: 5 * 12 = 60 frames.
 */
const FRAMES = 5 * FRAMES_PER_SEC;

/** Renders a frame in the browser page. `time` goes from 0 to 1. */
function drawFrame({ time, width, height }: { time: number; width: number; height: number }): string {
  const canvas =
    document.querySelector('canvas') ?? document.body.appendChild(document.createElement('canvas'));
  // Setting the size also clears the canvas and resets its transform. Without this, the movements
  // below would add up from frame to frame.
  Object.assign(canvas, { width, height });
  const context = canvas.getContext('2d');
  const dish = document.querySelector('img');
  if (!context || !dish) throw new Error('Nothing to draw');
  const scale = (height / dish.naturalHeight) * (1 + 0.35 * time);
  context.translate(width / 2, height / 2);
  context.rotate(0.06 * Math.sin(Math.PI * time));
  context.scale(scale, scale);
  context.drawImage(dish, -dish.naturalWidth / 2, -dish.naturalHeight / 2);
  for (const [index, x] of [-90, 10, 110].entries()) {
    // The three plumes are a third of a cycle apart, and each rises twice per film. At time 0.5,
    // the plume with index 1 is at (1 + 1/3) % 1 = 0.33.
    const risen = (2 * time + index / 3) % 1;
    const y = 60 - 260 * risen;
    const steam = context.createRadialGradient(x, y, 0, x, y, 40 + 70 * risen);
    // The opacity is 0 at both ends of the rise, so the jump from top to bottom can't be seen.
    steam.addColorStop(0, `rgba(255,255,255,${0.4 * Math.sin(Math.PI * risen)})`);
    steam.addColorStop(1, 'rgba(255,255,255,0)');
    context.fillStyle = steam;
    context.fillRect(-360, -270, 720, 540);
  }
  return canvas.toDataURL('image/jpeg', 0.95).split(',')[1] ?? '';
}

const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
for (const { recipe_id: id, cover_trailer } of recipes) {
  const drawing = drawings[id];
  if (!cover_trailer || !drawing) continue;
  await page.setContent(`<img src="data:image/svg+xml,${encodeURIComponent(toSvg(drawing))}">`);
  // Until the picture has loaded, its natural size is 0 and the scale would be useless.
  await page.waitForFunction(() => document.querySelector('img')?.complete);
  for (const height of HEIGHTS) {
    const folder = fileURLToPath(new URL(`${height}/`, import.meta.url));
    await mkdir(folder, { recursive: true });
    const encoder = spawn(
      'ffmpeg',
      [
        ...`-y -loglevel error -f image2pipe -framerate ${FRAMES_PER_SEC} -c:v mjpeg -i -`.split(' '),
        ...'-c:v libx264 -preset veryslow -crf 35 -pix_fmt yuv420p -movflags +faststart'.split(' '),
        `${folder}${id}.mp4`,
      ],
      { stdio: ['pipe', 'inherit', 'inherit'] },
    );
    for (let frame = 0; frame < FRAMES; frame += 1) {
      // The widths are 540 and 810. Both are even, which H.264 with yuv420p needs.
      const size = { width: height * RATIO, height };
      // The function runs in the page, so it can't use this module's constants. The last frame
      // gets 59/60, not 1.
      const picture = await page.evaluate(drawFrame, { time: frame / FRAMES, ...size });
      // Wait when the pipe is full, or the frames would pile up in memory.
      if (!encoder.stdin.write(Buffer.from(picture, 'base64'))) await once(encoder.stdin, 'drain');
    }
    // The end of the input tells ffmpeg to complete the file.
    encoder.stdin.end();
    await once(encoder, 'close');
  }
}
await browser.close();
