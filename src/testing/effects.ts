import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { type Locator, page } from 'vitest/browser';

const nowhere = createRoot(document.createElement('div'));
let drawings = 0;

/** React does so before it draws the next thing. */
function runEffects(): void {
  drawings += 1;
  flushSync(() => nowhere.render(drawings));
}

let library: Locator = page.getByText('');
while (!Object.hasOwn(library, 'findElement')) library = Object.getPrototypeOf(library);
const { findElement } = library;

/**
 * What `expect.element` finds has done its work, too. React draws first and runs the effects a moment later, which is long on a
 * busy machine.
 */
async function findWithEffects(this: Locator, ...options: Parameters<typeof findElement>) {
  const element = await findElement.apply(this, options);
  runEffects();
  return element;
}

// Once for all files of a page.
if (findElement.name !== findWithEffects.name) library.findElement = findWithEffects;
