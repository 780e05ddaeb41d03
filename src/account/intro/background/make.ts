import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright';
import { findChromium } from '../../../../scripts/chromium.ts';

/**
 * Creates the video behind the intro, `background.mp4`: blurred glowing coals with sparks and steam above them. All
 * movements end where they began, so that the video loops without a visible cut. Needs ffmpeg. Run it with `npx node
 * src/account/intro/background/make.ts`.
 */
const WIDTH = 540;
const HEIGHT = 960;
const FRAMES_PER_SEC = 24;
const FRAMES = 10 * FRAMES_PER_SEC;

/** Renders a frame in the browser page. `time` goes from 0 to 1 in each loop. */
function drawFrame({ time, width, height }: { time: number; width: number; height: number }): string {
  const canvas =
    document.querySelector('canvas') ?? document.body.appendChild(document.createElement('canvas'));
  Object.assign(canvas, { width, height });
  const context = canvas.getContext('2d');
  if (!context) throw new Error('No canvas');
  // Random numbers with a fixed seed, so that all frames use the same sequence.
  let seed = 7;
  const random = () => {
    seed = (seed * 16_807) % 2_147_483_647;
    return seed / 2_147_483_647;
  };
  const wave = (frequency: number, phase: number) => Math.sin(2 * Math.PI * (time * frequency + phase));
  const glow = (x: number, y: number, radius: number, color: string, opacity: number, edge = 0) => {
    const light = context.createRadialGradient(x, y, radius * edge, x, y, radius);
    light.addColorStop(0, `rgba(${color},${opacity})`);
    light.addColorStop(1, `rgba(${color},0)`);
    context.fillStyle = light;
    context.fillRect(x - radius, y - radius, 2 * radius, 2 * radius);
  };

  context.fillStyle = '#0b0f0d';
  context.fillRect(0, 0, width, height);
  context.globalCompositeOperation = 'lighter';
  glow(width * 0.5, height * 1.02, width * 1.15, '214,84,24', 0.55 + 0.05 * wave(2, 0.1));
  glow(width * 0.15, height * 0.1, width * 0.8, '52,140,88', 0.28 + 0.03 * wave(1, 0.4));

  for (let index = 0; index < 34; index += 1) {
    const [x, y, size, phase] = [random(), random(), random(), random()];
    const isCoal = index % 5 !== 0;
    const flicker = 0.5 + 0.5 * wave(1 + (index % 3), phase);
    glow(
      width * x + 14 * wave(1, phase),
      height * (isCoal ? 0.74 + 0.3 * y : 0.12 + 0.5 * y) + 10 * wave(1, phase + 0.25),
      26 + 50 * size,
      isCoal ? '255,138,46' : '104,210,140',
      (isCoal ? 0.2 : 0.1) + 0.24 * flicker * (isCoal ? 1 : 0.4),
      0.72,
    );
  }
  for (let index = 0; index < 16; index += 1) {
    const [x, phase, size] = [random(), random(), random()];
    const risen = (time + phase) % 1;
    const opacity = 0.11 * Math.sin(Math.PI * risen);
    const sway = 50 * Math.sin(2 * Math.PI * (risen + phase));
    glow(
      width * (0.2 + 0.6 * x) + sway,
      height * (0.9 - 0.8 * risen),
      90 + 150 * size * risen,
      '226,220,208',
      opacity,
    );
  }
  for (let index = 0; index < 46; index += 1) {
    const [x, phase, size] = [random(), random(), random()];
    const risen = (time * (1 + (index % 2)) + phase) % 1;
    const sway = 26 * Math.sin(2 * Math.PI * (2 * risen + phase));
    const opacity = (1 - risen) * Math.min(1, risen * 8);
    glow(width * x + sway, height * (0.98 - 0.75 * risen), 2.5 + 4 * size, '255,190,96', opacity);
  }
  return canvas.toDataURL('image/jpeg', 0.95).split(',')[1] ?? '';
}

const output = fileURLToPath(new URL('background.mp4', import.meta.url));
const encoder = spawn(
  'ffmpeg',
  [
    ...`-y -loglevel error -f image2pipe -framerate ${FRAMES_PER_SEC} -c:v mjpeg -i -`.split(' '),
    ...'-c:v libx264 -preset veryslow -crf 30 -pix_fmt yuv420p -movflags +faststart'.split(' '),
    output,
  ],
  { stdio: ['pipe', 'inherit', 'inherit'] },
);
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
for (let frame = 0; frame < FRAMES; frame += 1) {
  const picture = await page.evaluate(drawFrame, { time: frame / FRAMES, width: WIDTH, height: HEIGHT });
  if (!encoder.stdin.write(Buffer.from(picture, 'base64'))) await once(encoder.stdin, 'drain');
}
encoder.stdin.end();
await Promise.all([once(encoder, 'close'), browser.close()]);
