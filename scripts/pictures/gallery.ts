/*
 * Turns each collection's pictures into SVG cells in a ten-column grid and takes a screenshot of
 * that grid in Chromium, once per theme. One page is reused throughout, so each grid replaces the
 * one before and has to be captured before the next is set.
 */
import { mkdirSync } from 'node:fs';
import { chromium } from 'playwright';
import { findChromium } from '../chromium.ts';
import { toSvg } from './kit/drawing.ts';
import { collections } from './make.ts';

/** Draws all pictures of a collection on one page for each theme: `.cache/gallery/<collection>-<theme>.png`. */
const FOLDER = '.cache/gallery';
/**
 * Each pair is the background, then the text colour, and the key ends up in the file name. Only
 * the page differs between themes, so `cells` is built once per collection.
 */
const pages = { dark: ['#151716', '#FDFCF7'], light: ['#FFFFFF', '#151716'] } as const;

mkdirSync(FOLDER, { recursive: true });
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage({ viewport: { width: 1500, height: 900 } });
for (const [collection, pictures] of Object.entries(collections)) {
  const cells = Object.entries(pictures).map(([name, drawn]) => `<div>${toSvg(drawn)}<br>${name}</div>`);
  for (const [theme, [background, text]] of Object.entries(pages)) {
    await page.setContent(
      `<style>body{margin:8px;background:${background};color:${text};font:10px sans-serif;display:grid;align-content:start;grid-template-columns:repeat(10,1fr);gap:8px;text-align:center}svg{width:136px;height:110px}</style>${cells.join('')}`,
    );
    await page.screenshot({ path: `${FOLDER}/${collection}-${theme}.png`, fullPage: true });
  }
}
await browser.close();
