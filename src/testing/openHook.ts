import { createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { onTestFinished } from 'vitest';
import { getStore } from '@/state/access/store';

const doNothing = () => {};
const listeners = { addEventListener: doNothing, removeEventListener: doNothing };

/** As much of a page as React asks for when there is nothing to draw. */
const page = { nodeType: 9, activeElement: null, defaultView: {}, ...listeners };
const place = {
  nodeType: 1,
  nodeName: 'DIV',
  tagName: 'DIV',
  namespaceURI: 'http://www.w3.org/1999/xhtml',
  textContent: '',
  ownerDocument: page,
  ...listeners,
};
const frame = { document: page, HTMLIFrameElement: class {}, ...listeners };
page.defaultView = frame;

function Caller({ call }: { call: () => void }) {
  call();
  return null;
}

/** Lets React draw what has changed, and run its effects. */
export async function drawHooks() {
  for (let turn = 0; turn < 12; turn += 1) await new Promise((resolve) => setImmediate(resolve));
}

/** React looks for it whenever it draws, and once more after it has been told to stop. */
function provideWindow() {
  if ('window' in globalThis) return;
  Object.assign(globalThis, { window: frame });
  // After all pages are left.
  onTestFinished(async () => {
    await drawHooks();
    Reflect.deleteProperty(globalThis, 'window');
  });
}

/** A page's hook at work where there are no pages, with its effects, until somebody leaves the page or the test ends. */
export async function openHook<Answer>(hook: () => Answer) {
  provideWindow();
  const last: { answer?: Answer } = {};
  const call = () => {
    last.answer = hook();
  };
  const root = createRoot({ ...place } as unknown as HTMLElement);
  root.render(createElement(Provider, { store: getStore() } as never, createElement(Caller, { call })));
  onTestFinished(() => root.unmount());
  await drawHooks();
  return {
    get current() {
      return last.answer as Answer;
    },
    leave: () => root.unmount(),
  };
}
