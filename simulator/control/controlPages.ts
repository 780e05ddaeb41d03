import { readFile } from 'node:fs/promises';
import { type HttpResponse, html } from '../frame/http.ts';

const read = (name: string) => readFile(new URL(`./${name}`, import.meta.url), 'utf8');

/** Returns a page for controlling the simulator, with the style sheet that all these pages share. */
export async function renderControlPage(name: 'home' | 'kitchen'): Promise<HttpResponse> {
  const [page, styles] = await Promise.all([read(`${name}.html`), read('look.css')]);
  return html(page.replace('<!-- look -->', () => `<style>\n${styles}</style>`));
}
