import { onTestFinished } from 'vitest';

/** Changes what the services answer, until the test ends: `bend` gets each JSON body and may change it in place. */
export function bendAnswers(bend: (body: unknown, address: string) => void): void {
  const { fetch } = globalThis;
  globalThis.fetch = async (...request) => {
    const response = await fetch(...request);
    const text = await response.text();
    let body: unknown;
    try {
      body = JSON.parse(text);
    } catch {
      return new Response(text, response);
    }
    bend(body, response.url);
    return new Response(JSON.stringify(body), response);
  };
  onTestFinished(() => {
    globalThis.fetch = fetch;
  });
}
