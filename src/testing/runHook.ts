import { createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { onTestFinished } from 'vitest';
import { getStore } from '@/state/access/store';

const doNothing = () => {};
const listeners = { addEventListener: doNothing, removeEventListener: doNothing };

/** The parts of a page that React needs even if nothing is rendered. */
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

/** Lets React render changes and run their effects. */
export async function flushHooks() {
  for (let turn = 0; turn < 12; turn += 1) await new Promise((resolve) => setImmediate(resolve));
}

/** Provides `window` until the test ends. React reads it whenever it renders, and one last time after unmounting. */
function provideWindow() {
  if ('window' in globalThis) return;
  Object.assign(globalThis, { window: frame });
  // Remove `window` only after React has finished unmounting the pages.
  onTestFinished(async () => {
    await flushHooks();
    Reflect.deleteProperty(globalThis, 'window');
  });
}

/** Runs a page's hook with its effects, without the page. The hook stops when the test leaves the page or ends. */
export async function runHook<Answer>(hook: () => Answer) {
  provideWindow();
  const last: { answer?: Answer } = {};
  const call = () => {
    last.answer = hook();
  };
  const root = createRoot({ ...place } as unknown as HTMLElement);
  root.render(createElement(Provider, { store: getStore() } as never, createElement(Caller, { call })));
  onTestFinished(() => root.unmount());
  await flushHooks();
  return {
    get current() {
      return last.answer as Answer;
    },
    leave: () => root.unmount(),
  };
}
