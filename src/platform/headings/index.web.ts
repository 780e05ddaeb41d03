import { whenIdle } from '@/base/whenIdle';
import { isShown } from '@/platform/elements/isShown';
import type { Headings } from './types';

const HEADING = 'h1, h2, h3, h4, h5, h6, [role="heading"]';
/** Fields in which the user types, and which therefore need a caret. */
const FIELD = 'input, textarea, [contenteditable]';
/** Selects views that are hidden from screen readers, including screens that others have replaced. */
const HIDDEN = '[aria-hidden="true"]';
/** Time in ms for which to look for a screen's heading, which may be loaded lazily. */
const SEARCH_LIMIT_MS = 10_000;
/** Delay in ms before looking for a heading. The router reports a new screen slightly later than it appears. */
const PAUSE_MS = 50;

let appName: string | undefined;
let screen = '';
let heading: HTMLElement | undefined;
let searchUntil = 0;
let cancelSearch: (() => void) | undefined;
/** The element that had the focus last on the whole page, and the last one on each screen. */
let latest: HTMLElement | undefined;
const lastUsed = new Map<string, HTMLElement>();

const isUsable = (element: Element) => isShown(element) && !element.closest(`${HIDDEN}, [inert]`);

/** Returns the screen's heading, even while a dialog covers it. The browser's tab then keeps the name of the screen. */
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

/** Returns the focus to a button that has lost it while it was disabled. */
function refocusButton(): void {
  if (isFocusLost() && !latest?.matches(':disabled')) latest?.focus({ preventScroll: true });
}

/**
 * Whether the user has left a text field that is still usable, for example with the return key. Focusing it again would
 * reopen the keyboard and undo the check of its text.
 */
const hasUserLeft = (element: HTMLElement) =>
  element.matches(FIELD) && element !== document.activeElement && isUsable(element);

function restoreFocus(): void {
  if (!isFocusLost()) return;
  const used = lastUsed.get(screen);
  // If the last used button is disabled, focus the heading instead.
  const target = used && isUsable(used) && !used.matches(':disabled') ? used : heading;
  if (!target) return;
  if (target === heading) focusPlace(target);
  else target.focus({ preventScroll: true });
}

function focusPlace(place: HTMLElement): void {
  place.tabIndex = -1;
  // Hide the focus ring, because it would suggest that the heading can be pressed.
  place.style.outline = 'none';
  place.focus({ preventScroll: true });
}

function updateHeading(): void {
  cancelSearch = undefined;
  dropCaret();
  heading = findHeading();
  nameTab();
  if (heading) restoreFocus();
}

/**
 * Looks for a heading once the new page is visible and the browser is idle. An earlier search would delay the page: it
 * needs a layout, and moving the focus renders buttons again.
 */
function scheduleSearch(): void {
  const timer = setTimeout(() => {
    cancelSearch = whenIdle(updateHeading);
  }, PAUSE_MS);
  cancelSearch = () => clearTimeout(timer);
}

/**
 * Handles changes of the page. Only looks for a heading while there is none, because the reports of appliances change
 * the page several times a second.
 */
function onChange(changes: MutationRecord[]): void {
  if (changes.some(({ attributeName, target }) => attributeName === 'disabled' && target === latest))
    refocusButton();
  if (heading?.isConnected && !heading.closest(HIDDEN)) {
    nameTab();
    return;
  }
  if (heading) {
    heading = undefined;
    searchUntil = Date.now() + SEARCH_LIMIT_MS;
  }
  if (Date.now() < searchUntil && !cancelSearch) scheduleSearch();
}

/**
 * Removes the caret that a touch leaves in a text. If the text later disappears with its screen, browsers search the
 * whole page for a new position of the caret at each layout.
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
    if (target === lastUsed.get(screen) && hasUserLeft(target as HTMLElement)) lastUsed.delete(screen);
  });
}

let lastId = 0;

export const headings: Headings = {
  setCurrentScreen(routeKey) {
    if (routeKey === screen) return;
    if (!screen) start();
    for (const [key, element] of lastUsed) if (!element.isConnected) lastUsed.delete(key);
    screen = routeKey;
    heading = undefined;
    searchUntil = Date.now() + SEARCH_LIMIT_MS;
    cancelSearch?.();
    scheduleSearch();
  },
  restoreFocus,
  resetFocus() {
    if (!isFocusLost()) return;
    lastUsed.delete(screen);
    restoreFocus();
  },
  moveFocus: (view) => focusPlace(view as HTMLElement),
  moveFocusTemporarily(view) {
    const owner = document.activeElement as HTMLElement | null;
    focusPlace(view as HTMLElement);
    return () => {
      if (isFocusLost()) owner?.focus({ preventScroll: true });
    };
  },
  labelDialog(view) {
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
      // If one step of a dialog has replaced another, the focus is lost. Return it to the dialog.
      if (isFocusLost() && isUsable(dialog)) dialog.focus({ preventScroll: true });
    });
    observer.observe(dialog, { subtree: true, childList: true });
    return () => observer.disconnect();
  },
};
