import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { getCurrentRoute } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { networkActionCreators } from '@/state/network/actions';
import { visitPages } from '@/testing/visitPages';
import { settle, waitUntil } from '@/testing/waitUntil';

/** Of an iPhone: its camera and clock are in the one, the line by which people leave the app in the other. */
const TOP = 59;
const BOTTOM = 34;

/** Lower than any phone, so that lists are longer. */
const HEIGHT = 480;

const BUTTONS = ['button', 'link', 'tab', 'switch', 'radio', 'checkbox'].map((role) => `[role="${role}"]`);

/** A page that needs the network and one that doesn't, what scrolls, and what fills the screen. */
const pages: readonly ScreenName[] = [
  SCREENS.RECIPE_OVERVIEW,
  SCREENS.FAVORITES,
  SCREENS.COOKING_HISTORY,
  SCREENS.STORIES,
  SCREENS.TROUBLESHOOTING,
  SCREENS.TIME_ZONE_SETTINGS,
  SCREENS.ACCOUNT_INFORMATION,
];

/** The room that a finger aims at: the text and the picture, which may have more around them. */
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

/** Some pages come in from below, with buttons that pass the lower edge. */
const sumPlaces = () => findButtons().reduce((sum, button) => sum + button.getBoundingClientRect().top, 0);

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

const findWayBack = () =>
  document.querySelector(':is([aria-label="Back"], [aria-label="Close"]):not([inert] *)');

/** The buttons that nobody can press, or not without leaving the app. */
function findLost(): string[] {
  const lost = findButtonsBetween(0, TOP);
  const back = findWayBack();
  if (back) {
    const box = back.getBoundingClientRect();
    if (!isHit(back, box, (box.top + box.bottom) / 2)) lost.push(back);
  }
  scrollAll(true);
  lost.push(...findButtonsBetween(HEIGHT - BOTTOM, HEIGHT));
  scrollAll(false);
  return lost.map((button) => button.getAttribute('aria-label') ?? button.textContent);
}

test('no button lies behind a phone’s notch or at its lower edge, with and without network', async () => {
  const { innerWidth, innerHeight } = window;
  await page.viewport(innerWidth, HEIGHT);
  // The library reads the phone's edges from an element with these paddings.
  const edges = document.head.appendChild(document.createElement('style'));
  edges.textContent = `[style*="safe-area-inset-top"] { padding: ${TOP}px 0 ${BOTTOM}px !important }`;
  onTestFinished(async () => {
    edges.remove();
    await page.viewport(innerWidth, innerHeight);
  });

  const lost: string[] = [];
  await visitPages({
    pages,
    async look(name, { dispatch }) {
      const setNetwork = (type: string) => {
        const isInternetReachable = type !== 'none';
        dispatch(networkActionCreators.setNetInfo({ type, isInternetReachable } as never));
      };
      const route = getCurrentRoute()?.name ?? name;
      if (pages.includes(name)) await waitUntil(findWayBack);
      for (const network of ['wifi', 'none']) {
        setNetwork(network);
        await settle(sumPlaces);
        lost.push(...findLost().map((button) => `${route}, network ${network}: ${button}`));
      }
      setNetwork('wifi');
    },
  });
  expect(lost).toEqual([]);
});
