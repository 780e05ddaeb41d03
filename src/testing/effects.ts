import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { type Locator, page } from 'vitest/browser';

const nowhere = createRoot(document.createElement('div'));
let drawings = 0;

/** Runs pending effects by rendering something unrelated: before React renders, it runs them. */
function runEffects(): void {
  drawings += 1;
  flushSync(() => nowhere.render(drawings));
}

let library: Locator = page.getByText('');
while (!Object.hasOwn(library, 'findElement')) library = Object.getPrototypeOf(library);
const { findElement } = library;

/**
 * Finds an element for `expect.element` and makes sure that its effects have run. React runs them shortly after
 * rendering, which can be late on a busy machine.
 */
async function findWithEffects(this: Locator, ...options: Parameters<typeof findElement>) {
  const element = await findElement.apply(this, options);
  runEffects();
  return element;
}

// Replace the library's function only once for all files of a page.
if (findElement.name !== findWithEffects.name) library.findElement = findWithEffects;
