/*
 * Drives the rendered announcement dialog in a browser with a clock that the tests control, to
 * check slide timing, holding, taps and closing. A test begins with `open`, which resets the
 * shared `hide` mock, installs the fake timers and waits for the first slide. After that, `wait`
 * moves the clock, and `nextFrame` or `waitUntil` lets the screen catch up before the result is
 * read.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startMouseDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { nextFrame, waitUntil } from '@/testing/waitUntil';
import { DialogHideContext } from '@/ui/design/controls/drawer/dialogHide';
import { AnnouncementModal } from './AnnouncementModal';

const openPage = vi.spyOn(window, 'open').mockReturnValue(null);

const slides = [
  { body: 'One' },
  { body: 'Two', action: { text: 'Read more', link: 'https://example.com/two' } },
  { header1: 'Three' },
];
const hide = vi.fn();

async function open(shown = slides) {
  hide.mockClear();
  // Replace the timers that animations use in tests, so that the test controls them.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  renderView(
    <DialogHideContext value={hide}>
      <AnnouncementModal title="News" slides={shown} />
    </DialogHideContext>,
  );
  await waitUntil(() => page.getByText('One').query());
}
afterEach(() => void vi.useRealTimers());

const wait = (seconds: number) => vi.advanceTimersByTime(seconds * 1000);
/**
 * Returns a function, which `waitUntil` can poll. Tests that need the answer at once call it
 * themselves.
 */
const isShown = (text: string) => () => page.getByText(text).query();
/**
 * Presses the last button with this name. On the last slide, two buttons close the dialog: the icon at the top and the
 * right half of the picture.
 */
const press = (name: string) =>
  (page.getByRole('button', { name, exact: true }).last().element() as HTMLElement).click();
/** Fill of each segment in percent. */
const getSegments = () =>
  [...page.getByRole('progressbar').element().children].map((segment) => {
    // A segment without a bar inside has no child and counts as 0 percent.
    const fill = segment.firstElementChild?.getBoundingClientRect().width ?? 0;
    return Math.round((100 * fill) / segment.getBoundingClientRect().width);
  });
test('slides advance every 7 s, and the last one stays', async () => {
  await open();
  wait(6.9);
  await nextFrame();
  expect(isShown('One')()).not.toBeNull();
  wait(0.2);
  await waitUntil(isShown('Two'));
  wait(6.8);
  await nextFrame();
  expect(isShown('Two')()).not.toBeNull();
  wait(0.2);
  await waitUntil(isShown('Three'));
  // Far more than 7 s, so the last slide's time runs out. The clock refuses to step to index 3 of
  // 3 slides.
  wait(20);
  await nextFrame();
  expect(isShown('Three')()).not.toBeNull();
  expect(getSegments()[2]).toBe(100);
  expect(hide).not.toHaveBeenCalled();
});

test('holding a finger on a slide pauses it, and it then stays for the rest of its time', async () => {
  await open();
  wait(2.3);
  const finger = await startMouseDrag(page.getByRole('button', { name: 'Next' }).element());
  // A touch counts as a long press after half a second.
  wait(0.5);
  await nextFrame();
  // 2.3 s plus the 0.5 s of the hold makes 2.8 s, which is 40% of 7 s.
  expect(getSegments()).toEqual([40, 0, 0]);
  wait(10);
  await nextFrame();
  expect(getSegments()).toEqual([40, 0, 0]);

  await finger.lift();
  // The remaining 60% takes 4.2 s, so the slide is still there after 4.1 s and gone after 4.3 s.
  wait(4.1);
  await nextFrame();
  expect(isShown('One')()).not.toBeNull();
  wait(0.2);
  await waitUntil(isShown('Two'));
});

test('taps change the slide, and a tap at the very end of a slide advances only by one', async () => {
  await open();
  // Changes nothing on the first slide, as the index would become -1.
  press('Previous');
  wait(3);
  press('Next');
  await waitUntil(isShown('Two'));
  press('Read more');
  expect(openPage.mock.calls.map(([link]) => link)).toEqual(['https://example.com/two']);
  press('Previous');
  await waitUntil(isShown('One'));
  expect(getSegments()).toEqual([0, 0, 0]);

  // The slide's time is up here, and the tap follows before a frame is awaited, so both ask to
  // leave slide 0. The clock ignores whichever request comes second.
  wait(7);
  press('Next');
  await waitUntil(isShown('Two'));
  await nextFrame();
  expect(isShown('Two')()).not.toBeNull();
  press('Next');
  await waitUntil(isShown('Three'));
  expect(hide).not.toHaveBeenCalled();
  press('Close');
  expect(hide).toHaveBeenCalledOnce();
});

test('a single slide has a title but no progress bar', async () => {
  await open(slides.slice(0, 1));
  expect(page.getByRole('heading', { name: 'News' }).query()).not.toBeNull();
  wait(8);
  expect(page.getByRole('progressbar').query()).toBeNull();
  expect(hide).not.toHaveBeenCalled();
});
