/*
 * Exercises PagingCarousel in a real browser inside a frame 390 px wide, so a scroll offset of 390
 * means index 1 and 780 means index 2. Each test waits for the first page, then climbs from its
 * content to the nearest ancestor whose content is wider than itself, which is the element that
 * scrolls. It drives that element through a replaced scroll method, synthetic touches or keys. The
 * outcome is read from the scroll offset, the computed snap type, the onSnap calls or the
 * carousel's handle.
 */
import { createRef } from 'react';
import { Text, TextInput, View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { PagingCarousel, type PagingCarouselHandle } from './PagingCarousel';

afterEach(() => void vi.restoreAllMocks());

// The first jump lands at 390 + 100 = 490 or at 390 + 299 = 689. The second offset is nearer to
// index 2 at 780 than to index 1, so merely settling on the nearest page would give the wrong one.
test.each([100, 299])(
  'if a busy browser scrolls %i px too far, the carousel returns to its page',
  async (excess) => {
    const carousel = createRef<PagingCarouselHandle>();
    const onSnap = vi.fn();
    renderView(
      <View style={{ width: 390, height: 300 }}>
        <PagingCarousel
          ref={carousel}
          items={['One', 'Two', 'Three', 'Four']}
          getKey={(item) => item}
          renderItem={(item) => <Text>{item}</Text>}
          onSnap={onSnap}
        />
      </View>,
    );
    await expect.element(page.getByText('One')).toBeVisible();
    let list = page.getByText('One').element() as Element;
    while (list.scrollWidth <= list.clientWidth) list = list.parentElement as Element;
    // With snapping on, the browser itself could pull the list back to a page, and the test would
    // pass without any correction by the carousel.
    (list as HTMLElement).style.scrollSnapType = 'none';
    // Simulates a busy browser. It hasn't begun a smooth scroll when the carousel jumps, and then adds that scroll to
    // the jump.
    const scroll = list.scroll.bind(list);
    // Only the first jump gets the excess, so a later correcting jump lands exactly where it asks
    // to.
    let jumps = 0;
    vi.spyOn(list, 'scroll').mockImplementation(((options: ScrollToOptions) => {
      if (options.behavior === 'smooth') return;
      jumps++;
      scroll({ ...options, left: (options.left ?? 0) + (jumps === 1 ? excess : 0) });
    }) as typeof list.scroll);
    carousel.current?.scrollTo(1);
    // The jump count shows that the replaced method was really used. Polling leaves time for the
    // correction, which comes after the first jump.
    await expect.poll(() => [jumps > 0, list.scrollLeft]).toEqual([true, 390]);
    expect(onSnap).toHaveBeenLastCalledWith(1);
    expect(carousel.current?.getCurrentIndex()).toBe(1);
  },
);

test('browsers snap only while the user scrolls, as Chromium crashes if a page changes meanwhile', async () => {
  renderView(
    <View style={{ width: 390, height: 300 }}>
      <PagingCarousel
        items={['One', 'Two']}
        getKey={(item) => item}
        renderItem={(item) => <Text>{item}</Text>}
      />
    </View>,
  );
  await expect.element(page.getByText('One')).toBeVisible();
  let list = page.getByText('One').element() as HTMLElement;
  while (list.scrollWidth <= list.clientWidth) list = list.parentElement as HTMLElement;
  const getSnapping = () => getComputedStyle(list).scrollSnapType;
  const finger = new Touch({ identifier: 1, target: list });
  // `touches` holds the fingers still on the screen, so a touchend passes none, while
  // `changedTouches` names the finger in every event.
  const touch = (type: string, ...touches: Touch[]) =>
    list.dispatchEvent(new TouchEvent(type, { bubbles: true, touches, changedTouches: [finger] }));
  await expect.poll(getSnapping).toBe('none');

  // Snapping must still be off when the touch begins, because a press may change the page.
  touch('touchstart', finger);
  expect(getSnapping()).toBe('none');
  touch('touchmove', finger);
  expect(getSnapping()).toBe('x mandatory');
  // Synthetic touches don't scroll anything, so the page turn of a swipe is set by hand.
  list.scrollLeft = 390;
  touch('touchend');
  await expect.poll(getSnapping).toBe('none');
  expect(list.scrollLeft).toBe(390);

  // A finger that moves without turning the page, for example to scroll within it.
  touch('touchstart', finger);
  touch('touchmove', finger);
  touch('touchend');
  // Read right after the touchend, without polling: snapping outlasts the finger and goes off a
  // little later, even though no page was turned.
  expect(getSnapping()).toBe('x mandatory');
  await expect.poll(getSnapping).toBe('none');
});

test('the arrow keys turn the pages, except from within a text field', async () => {
  const onSnap = vi.fn();
  const carousel = createRef<PagingCarouselHandle>();
  renderView(
    <View style={{ width: 390, height: 300 }}>
      <PagingCarousel
        ref={carousel}
        items={['One', 'Two', 'Three']}
        getKey={(item) => item}
        renderItem={(item) => <TextInput aria-label={item} defaultValue={item} />}
        onSnap={onSnap}
      />
    </View>,
  );
  const field = page.getByRole('textbox', { name: 'One' });
  await expect.element(field).toBeVisible();
  let list = field.element() as HTMLElement;
  while (list.scrollWidth <= list.clientWidth) list = list.parentElement as HTMLElement;
  // Makes the list focusable from script, so that the keys start at the list and not in a text
  // field.
  list.tabIndex = 0;
  list.focus();
  await userEvent.keyboard('{ArrowRight}{ArrowRight}');
  // `lastCall` is the array of arguments, hence [2] for index 2.
  await expect.poll(() => [list.scrollLeft, onSnap.mock.lastCall]).toEqual([780, [2]]);
  await userEvent.keyboard('{ArrowLeft}');
  await expect.poll(() => [list.scrollLeft, onSnap.mock.lastCall]).toEqual([390, [1]]);
  const next = page.getByRole('textbox', { name: 'Two' });
  await expect.element(next).toBeVisible();
  // The same key that has just turned a page from the list must leave the index at 1 when it is
  // pressed inside this field.
  (next.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowLeft}');
  expect(carousel.current?.getCurrentIndex()).toBe(1);
});
