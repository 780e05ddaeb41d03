import { escapeHtml, html } from './http.ts';

/** Creates a simple web page. `body` is HTML. */
export const page = (title: string, body: string, status = 200) =>
  html(
    `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${escapeHtml(title)}</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.5 system-ui, sans-serif; }
  body { max-width: 40rem; margin: 3rem auto; padding: 0 1rem; }
  li { margin: 0.75rem 0; }
  small { opacity: 0.7; }
  input, button { font: inherit; padding: 0.4rem 0.8rem; }
</style>
<h1>${escapeHtml(title)}</h1>
${body}`,
    status,
  );
