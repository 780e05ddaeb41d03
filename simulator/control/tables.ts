import { readFile } from 'node:fs/promises';
import { type Answer, html } from '../frame/http.ts';

const read = (name: string) => readFile(new URL(`./${name}`, import.meta.url), 'utf8');

/** A page from which a person works the simulator. All of them have one look. */
export async function showTable(name: 'home' | 'kitchen'): Promise<Answer> {
  const [page, look] = await Promise.all([read(`${name}.html`), read('look.css')]);
  return html(page.replace('<!-- look -->', () => `<style>\n${look}</style>`));
}
