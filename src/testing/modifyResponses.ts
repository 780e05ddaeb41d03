import { onTestFinished } from 'vitest';

/**
 * Changes the services' responses until the test ends. `bend` gets each JSON body and may change it in place. Returns a
 * function that returns the number of pending requests.
 */
export function modifyResponses(bend: (body: unknown, address: string) => void): () => number {
  const { fetch } = globalThis;
  let awaited = 0;
  globalThis.fetch = async (...request) => {
    awaited += 1;
    try {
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
    } finally {
      awaited -= 1;
    }
  };
  onTestFinished(() => {
    globalThis.fetch = fetch;
  });
  return () => awaited;
}
