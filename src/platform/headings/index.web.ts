import { whenIdle } from '@/base/whenIdle';
import { isShown } from '@/platform/elements/isShown';
import type { Headings } from './types';

const HEADING = 'h1, h2, h3, h4, h5, h6, [role="heading"]';
/** A person who writes needs the caret. */
const FIELD = 'input, textarea, [contenteditable]';
/** So are the screens that others have replaced. */
const HIDDEN = '[aria-hidden="true"]';
/** A heading may come with a lazy chunk. A screen that has none after this time stays without. */
const PATIENCE_MS = 10_000;
/** Screens come and go before the router tells of it. */
const PAUSE_MS = 50;

let appName: string | undefined;
let screen = '';
let heading: HTMLElement | undefined;
let lookUntil = 0;
/** Calls the next look off. */
let callOff: (() => void) | undefined;
/** What had the focus last: anywhere, and by screen. */
let latest: HTMLElement | undefined;
const lastUsed = new Map<string, HTMLElement>();

const isUsable = (element: Element) => isShown(element) && !element.closest(`${HIDDEN}, [inert]`);

/** Under a dialog the screen's heading is out of reach, and names the tab all the same. */
const findHeading = () =>
  [...document.querySelectorAll<HTMLElement>(HEADING)].find(
    (element) => isShown(element) && !element.closest(`${HIDDEN}, [role="dialog"]`),
  );

function nameTab(): void {
  appName ??= document.title;
  const text = heading?.ariaLabel || heading?.textContent;
  const title = text && text !== appName ? `${text} – ${appName}` : appName;
  if (document.title !== title) document.title = title;
}

function isFocusLost(): boolean {
  const { activeElement } = document;
  return !activeElement || activeElement === document.body || !isUsable(activeElement);
}

/** A button that is busy for a while loses the focus. */
function giveBack(): void {
  if (isFocusLost() && !latest?.matches(':disabled')) latest?.focus({ preventScroll: true });
}

/** A person who is done with a field, as by its return key, wants neither its keyboard back nor its check undone. */
const hasLeft = (element: HTMLElement) =>
  element.matches(FIELD) && element !== document.activeElement && isUsable(element);

function regainFocus(): void {
  if (!isFocusLost()) return;
  const used = lastUsed.get(screen);
  // A button that is busy takes no focus.
  const target = used && isUsable(used) && !used.matches(':disabled') ? used : heading;
  if (!target) return;
  if (target === heading) focusPlace(target);
  else target.focus({ preventScroll: true });
}

function focusPlace(place: HTMLElement): void {
  place.tabIndex = -1;
  // A ring would promise that it can be pressed.
  place.style.outline = 'none';
  place.focus({ preventScroll: true });
}

function look(): void {
  callOff = undefined;
  dropCaret();
  heading = findHeading();
  nameTab();
  if (heading) regainFocus();
}

/** To look has the browser lay out the page, and a focus that moves draws buttons anew: both come after the page has shown. */
function lookSoon(): void {
  const timer = setTimeout(() => {
    callOff = whenIdle(look);
  }, PAUSE_MS);
  callOff = () => clearTimeout(timer);
}

/** Reports change the page several times a second, so that this only looks for a heading while one is missing. */
function onChange(changes: MutationRecord[]): void {
  if (changes.some(({ attributeName, target }) => attributeName === 'disabled' && target === latest))
    giveBack();
  if (heading?.isConnected && !heading.closest(HIDDEN)) {
    nameTab();
    return;
  }
  if (heading) {
    heading = undefined;
    lookUntil = Date.now() + PATIENCE_MS;
  }
  if (Date.now() < lookUntil && !callOff) lookSoon();
}

/**
 * A person who touches a text leaves a caret there. When that has gone with its screen, browsers search the whole page for
 * another place, with each layout.
 */
function dropCaret(): void {
  const selection = getSelection();
  if (selection?.type === 'Caret' && !document.activeElement?.matches(FIELD)) selection.removeAllRanges();
}

function start(): void {
  new MutationObserver(onChange).observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
    attributeFilter: ['aria-hidden', 'disabled'],
  });
  document.addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLElement)) return;
    latest = target;
    if (!target.closest('[role="dialog"]')) lastUsed.set(screen, target);
  });
  document.addEventListener('focusout', ({ target }) => {
    if (target === lastUsed.get(screen) && hasLeft(target as HTMLElement)) lastUsed.delete(screen);
  });
}

let lastId = 0;

export const headings: Headings = {
  showScreen(routeKey) {
    if (routeKey === screen) return;
    if (!screen) start();
    for (const [key, element] of lastUsed) if (!element.isConnected) lastUsed.delete(key);
    screen = routeKey;
    heading = undefined;
    lookUntil = Date.now() + PATIENCE_MS;
    callOff?.();
    lookSoon();
  },
  regainFocus,
  beginAnew() {
    lastUsed.delete(screen);
    regainFocus();
  },
  moveFocus: (view) => focusPlace(view as HTMLElement),
  lendFocus(view) {
    const owner = document.activeElement as HTMLElement | null;
    focusPlace(view as HTMLElement);
    return () => {
      if (isFocusLost()) owner?.focus({ preventScroll: true });
    };
  },
  nameDialog(view) {
    const dialog = view as HTMLElement;
    const name = () => {
      const first = dialog.querySelector(HEADING);
      if (!first) return dialog.removeAttribute('aria-labelledby');
      if (!first.id) {
        lastId += 1;
        first.id = `heading-${lastId}`;
      }
      dialog.setAttribute('aria-labelledby', first.id);
    };
    name();
    const observer = new MutationObserver(() => {
      name();
      // A step of the dialog has made way for the next.
      if (isFocusLost() && isUsable(dialog)) dialog.focus({ preventScroll: true });
    });
    observer.observe(dialog, { subtree: true, childList: true });
    return () => observer.disconnect();
  },
};
