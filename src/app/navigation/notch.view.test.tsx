import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { getCurrentRoute } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { networkActionCreators } from '@/state/network/actions';
import { visitPages } from '@/testing/visitPages';
import { awaitStableValue, waitUntil } from '@/testing/waitUntil';

/** Insets of an iPhone in px: the camera and the clock at the top, the home indicator at the bottom. */
const TOP = 59;
const BOTTOM = 34;

/** Screen height in px. Lower than on any phone, so that more lists scroll. */
const HEIGHT = 480;

const BUTTONS = ['button', 'link', 'tab', 'switch', 'radio', 'checkbox'].map((role) => `[role="${role}"]`);

/** Pages with and without a need for the network, scrolling pages, and one that fills the screen. */
const pages: readonly ScreenName[] = [
  SCREENS.RECIPE_OVERVIEW,
  SCREENS.FAVORITES,
  SCREENS.COOKING_HISTORY,
  SCREENS.STORIES,
  SCREENS.TROUBLESHOOTING,
  SCREENS.TIME_ZONE_SETTINGS,
  SCREENS.ACCOUNT_INFORMATION,
];

/** Returns the area of a button that users aim at: its text and picture, without the padding. */
function getTarget(button: Element): DOMRect {
  const content = document.createRange();
  content.selectNodeContents(button);
  const box = content.getBoundingClientRect();
  return box.height > 0 ? box : button.getBoundingClientRect();
}

function isHit(button: Element, { left, right }: DOMRect, y: number): boolean {
  return button.contains(document.elementFromPoint((left + right) / 2, y));
}

const findButtons = () => [...document.querySelectorAll(BUTTONS.join())];

/** Returns the sum of the buttons' positions. It stays the same once a page has finished sliding in. */
const sumPositions = () => findButtons().reduce((sum, button) => sum + button.getBoundingClientRect().top, 0);

function findButtonsBetween(top: number, bottom: number): Element[] {
  return findButtons().filter((button) => {
    const target = getTarget(button);
    const [from, to] = [Math.max(target.top, top), Math.min(target.bottom, bottom)];
    return to - from > 1 && isHit(button, target, (from + to) / 2);
  });
}

function scrollAll(isToEnd: boolean): void {
  for (const view of document.querySelectorAll('div')) {
    if (view.scrollHeight > view.clientHeight) view.scrollTop = isToEnd ? view.scrollHeight : 0;
  }
}

const findBackButton = () =>
  document.querySelector(':is([aria-label="Back"], [aria-label="Close"]):not([inert] *)');

/** Returns the buttons that are covered, or that can't be pressed without leaving the app. */
function findUnreachable(): string[] {
  const unreachable = findButtonsBetween(0, TOP);
  const back = findBackButton();
  if (back) {
    const box = back.getBoundingClientRect();
    if (!isHit(back, box, (box.top + box.bottom) / 2)) unreachable.push(back);
  }
  scrollAll(true);
  unreachable.push(...findButtonsBetween(HEIGHT - BOTTOM, HEIGHT));
  scrollAll(false);
  return unreachable.map((button) => button.getAttribute('aria-label') ?? button.textContent);
}

test("no button is behind a phone's notch or at its lower edge, with and without a network", async () => {
  const { innerWidth, innerHeight } = window;
  await page.viewport(innerWidth, HEIGHT);
  // The library measures the insets with this element, so set its paddings.
  const edges = document.head.appendChild(document.createElement('style'));
  edges.textContent = `[style*="safe-area-inset-top"] { padding: ${TOP}px 0 ${BOTTOM}px !important }`;
  onTestFinished(async () => {
    edges.remove();
    await page.viewport(innerWidth, innerHeight);
  });

  const unreachable: string[] = [];
  await visitPages({
    pages,
    async checkPage(name, { dispatch }) {
      const setNetwork = (type: string) => {
        const isInternetReachable = type !== 'none';
        dispatch(networkActionCreators.setNetInfo({ type, isInternetReachable } as never));
      };
      const route = getCurrentRoute()?.name ?? name;
      if (pages.includes(name)) await waitUntil(findBackButton);
      for (const network of ['wifi', 'none']) {
        setNetwork(network);
        await awaitStableValue(sumPositions);
        unreachable.push(...findUnreachable().map((button) => `${route}, network ${network}: ${button}`));
      }
      setNetwork('wifi');
    },
  });
  expect(unreachable).toEqual([]);
});
