/*
 * Runs drawers and dialogs in a browser and checks what the user sees and which callbacks run, in
 * which order. Some tests put a `DrawerComponent` or `DialogRoot` on the page directly, with a
 * hide function that only records its calls. Others render a `Drawer` in an `OverlayHost` under an
 * owner that holds `isOpen`, so opening, closing and reopening go through the owner's state. Where
 * a test must change that state from outside, the owner hands out its setter while it renders.
 * Sheets move on their own time, so positions are polled or awaited until they are stable.
 */
import { useState } from 'react';
import { TextInput, View } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { wait } from '@/base/wait';
import { startMouseDrag } from '@/testing/finger';
import { mockPhoneSystem } from '@/testing/mockPhoneSystem';
import { renderView } from '@/testing/renderView';
import { advanceTimersUntil, awaitStableValue, waitUntil } from '@/testing/waitUntil';
import { Button } from '@/ui/design/controls/Button';
import { DialogRoot } from '@/ui/design/controls/drawer/DialogRoot';
import { Drawer, type DrawerProps } from '@/ui/design/controls/drawer/Drawer';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { DialogHideContext } from '@/ui/design/controls/drawer/dialogHide';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { Typography } from '@/ui/design/theme/Typography';

/**
 * Distance in px from the top of the viewport, so a larger value means lower on the screen. It
 * throws while the text isn't rendered.
 */
const topOf = (text: string) => page.getByText(text).element().getBoundingClientRect().top;

/** Drags a view down to the bottom edge. */
async function pullDown(view: Element): Promise<void> {
  // The distance to drag is calculated from this position, so the sheet must have stopped moving
  // first.
  const top = await awaitStableValue(() => view.getBoundingClientRect().top);
  const finger = await startMouseDrag(view);
  // The offsets grow to the full distance instead of jumping there: for a view at 420, they are
  // 80, 160, 240, 320 and 400.
  for (let step = 1; step <= 5; step += 1) await finger.moveTo(0, ((820 - top) * step) / 5);
  await finger.lift();
}

test('a drawer opens, and its button closes it before running the action', async () => {
  const calls: string[] = [];
  renderView(
    <DialogHideContext value={() => calls.push('hide')}>
      <DrawerComponent
        title="End this cook?"
        heroIcon="caution"
        iconSize="medium"
        error="The oven did not answer."
        buttons={[
          { children: 'End cook', variant: 'primary', closeOnPress: true, onPress: () => calls.push('end') },
          { children: 'Try again', variant: 'transparent', onPress: () => calls.push('retry') },
        ]}
      />
    </DialogHideContext>,
  );
  await expect.element(page.getByText('The oven did not answer.')).toBeVisible();
  // Being visible doesn't mean being inside the viewport. Wait until the last button has come up
  // before pressing anything.
  await expect.poll(() => topOf('Try again')).toBeLessThan(844);
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('button', { name: 'End cook' }).click();
  // "Try again" has no `closeOnPress`, so it runs without a "hide" and leaves the drawer there for
  // the second press. For "End cook", the dialog is hidden before the action runs.
  expect(calls).toEqual(['retry', 'hide', 'end']);
});

test('dragging a drawer down ends its dialog', async () => {
  const calls: string[] = [];
  renderView(
    <DialogHideContext value={() => calls.push('hide')}>
      <DrawerComponent title="Pull me" onClose={() => calls.push('onClose')}>
        <View style={{ height: 300 }} />
      </DrawerComponent>
    </DialogHideContext>,
  );
  const title = page.getByText('Pull me');
  // While the title isn't rendered, the value is undefined, the comparison fails and the poll
  // tries again.
  await expect.poll(() => title.query()?.getBoundingClientRect().bottom).toBeLessThan(840);
  await pullDown(title.element());
  // The owner is notified before the dialog is hidden, the order that `useDialogEnd` keeps. The
  // exact list also shows that neither is called twice by then.
  await vi.waitFor(() => expect(calls).toEqual(['onClose', 'hide']));
});

// Each number is a count of browser tasks between the bar's appearance and the press. Several
// counts are tried because the critical moment is short.
test.each([45, 48, 51, 54, 57, 60])(
  'a drawer closes if its bar is pressed just as it starts to open: %i',
  async (tasks) => {
    const hide = vi.fn();
    renderView(
      <DialogHideContext value={hide}>
        <DrawerComponent title="Too soon" />
      </DialogHideContext>,
    );
    // Count tasks instead of frames, because the sheet starts to open within a single frame.
    const { port1, port2 } = new MessageChannel();
    // Resolves in a new task: a message is delivered in a task of its own, without the minimum
    // delay that nested timeouts get.
    const nextTask = () =>
      new Promise((resolve) => {
        port1.onmessage = resolve;
        port2.postMessage(null);
      });
    const bar = page.getByRole('button', { name: 'Close' });
    while (!bar.query()) await nextTask();
    for (let task = 0; task < tasks; task += 1) await nextTask();
    // Click the element directly. A click through the locator may first wait until the bar stops
    // moving, and then the early moment would be over.
    (bar.element() as HTMLElement).click();
    await vi.waitFor(() => expect(hide).toHaveBeenCalled());
  },
);

test('a drawer that requires an answer stays open when it is dragged', async () => {
  const hide = vi.fn();
  renderView(
    <DialogHideContext value={hide}>
      <DrawerComponent title="Fire in the oven" enablePanDownToClose={false}>
        <View style={{ height: 300 }} />
      </DrawerComponent>
    </DialogHideContext>,
  );
  const title = page.getByText('Fire in the oven');
  await expect.poll(() => title.query()?.getBoundingClientRect().bottom).toBeLessThan(840);
  await pullDown(title.element());
  // Without closing by drag, there is no bar to press either: this drawer was given no buttons, so
  // none may exist.
  expect(page.getByRole('button').query()).toBeNull();
  // The sheet may follow the finger for a while, but has to come back up.
  await expect.poll(() => title.element().getBoundingClientRect().bottom).toBeLessThan(840);
  expect(hide).not.toHaveBeenCalled();
});

test('a drawer higher than the screen scrolls to its buttons', async () => {
  renderView(
    <DrawerComponent title="Cook steps" buttons={[{ children: 'Understood', variant: 'primary' }]}>
      <Typography>{'Turn the roast and baste it. '.repeat(150)}</Typography>
    </DrawerComponent>,
  );
  const button = page.getByRole('button', { name: 'Understood' });
  await expect.element(page.getByText('Cook steps')).toBeInViewport();
  // The content is far too high for the screen, yet the sheet must not push its title out at the
  // top.
  expect(topOf('Cook steps')).toBeGreaterThan(0);
  // This only brings the button into the viewport if something around it can scroll.
  button.element().scrollIntoView();
  await expect.element(button).toBeInViewport();
});

/**
 * Owner of a drawer, as a screen would be. `isOpen` and `onClose` come after the spread props, so
 * a test can't replace them; its `onClose` is called from within. "Done" changes only the state,
 * so `onClose` counts just the closings that the drawer reports.
 */
function Screen(props: DrawerProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <OverlayHost>
      <Button variant="primary" onPress={() => setOpen(true)}>
        Choose
      </Button>
      <Drawer
        {...props}
        isOpen={isOpen}
        onClose={() => {
          setOpen(false);
          props.onClose?.();
        }}
      >
        <Typography>Roast</Typography>
        <Button variant="primary" onPress={() => setOpen(false)}>
          Done
        </Button>
      </Drawer>
    </OverlayHost>
  );
}

test('a screen opens and closes its own drawer, and is notified when the user closes it', async () => {
  const onClose = vi.fn();
  renderView(<Screen onClose={onClose} />);
  const drawer = page.getByRole('dialog');
  expect(drawer.query()).toBeNull();
  await page.getByRole('button', { name: 'Choose' }).click();
  await expect.element(page.getByText('Roast')).toBeVisible();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect.element(drawer).not.toBeInTheDocument();
  // The owner closed the drawer itself through "Done", so it isn't notified.
  expect(onClose).not.toHaveBeenCalled();

  await page.getByRole('button', { name: 'Choose' }).click();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect.element(drawer).not.toBeInTheDocument();
  expect(onClose).toHaveBeenCalledOnce();
});

test('the drawer of a screen keeps the keyboard focus until Escape closes it', async () => {
  const onClose = vi.fn();
  renderView(<Screen onClose={onClose} />);
  const choose = page.getByRole('button', { name: 'Choose' });
  await choose.click();
  await expect.element(page.getByText('Roast')).toBeInViewport();
  // Four presses go beyond "Close" and "Done". Wherever the focus goes then, it must not reach the
  // button under the drawer.
  for (let press = 0; press < 4; press += 1) {
    await userEvent.keyboard('{Tab}');
    await expect.element(choose).not.toHaveFocus();
  }
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(onClose).toHaveBeenCalledOnce();
  // "Choose" had the focus when the drawer opened, so it gets it back.
  await expect.element(choose).toHaveFocus();
});

test('a drawer stops at the right height even if one of its buttons gets the focus meanwhile', async () => {
  renderView(<Screen />);
  const done = page.getByRole('button', { name: 'Done' });
  const open = () => page.getByRole('button', { name: 'Choose' }).click();
  await open();
  await expect.element(page.getByText('Roast')).toBeInViewport();
  // The first, undisturbed opening provides the height with which the second one is compared.
  const rest = await awaitStableValue(() => topOf('Roast'));
  await done.click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await open();
  // Wait only until the button exists, not until the sheet rests, so that the focus arrives during
  // the opening.
  await waitUntil(() => done.query());
  // Unlike a call with `preventScroll`, this lets the browser scroll to the button, which could
  // shift the sheet.
  (done.element() as HTMLElement).focus();
  await expect.poll(() => topOf('Roast')).toBe(rest);
});

test.each([
  ['a drawer', Drawer],
  ['an older drawer', DeprecatedDrawer],
])('%s that is closed while the user drags it disappears', async (_name, Panel) => {
  // Replaced on each render of `DraggedDrawer`, so that the test can close the drawer from
  // outside.
  let close = () => {};
  function DraggedDrawer() {
    const [isOpen, setOpen] = useState(true);
    close = () => setOpen(false);
    return (
      <OverlayHost>
        <Panel isOpen={isOpen}>
          <Typography>Roast</Typography>
        </Panel>
      </OverlayHost>
    );
  }
  renderView(<DraggedDrawer />);
  const title = page.getByText('Roast');
  await expect.element(title).toBeInViewport();
  const finger = await startMouseDrag(title.element());
  await finger.moveTo(0, 10);
  const draggedTop = topOf('Roast');
  // Stop the clock, so that the drawer can't close before the finger moves again.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  // Restores the clock even if an expectation fails before the end.
  onTestFinished(() => void vi.useRealTimers());
  close();
  // The title moves below the place where the finger held it, so the closing has really begun.
  await advanceTimersUntil(() => topOf('Roast') > draggedTop);
  // Going from 10 back to 5 moves the finger up, against the closing sheet.
  await finger.moveTo(0, 5);
  await finger.lift();
  // As long as `CLOSING_LIMIT_MS`, after which a sheet that is still there counts as closed.
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
  await expect.element(title).not.toBeInTheDocument();
});

/**
 * Undefined until `QuickOwner` has rendered, so tests wait for it before the first call.
 */
let setOpen: (isOpen: boolean) => void;

/**
 * Unlike `Screen`, this owner doesn't change `isOpen` when `onClose` is called. The test decides
 * when that happens, if at all.
 */
function QuickOwner({ onClose }: { onClose: () => void }) {
  const [isOpen, setState] = useState(false);
  setOpen = setState;
  return (
    <OverlayHost>
      <Drawer isOpen={isOpen} onClose={onClose}>
        <Typography>Roast</Typography>
      </Drawer>
    </OverlayHost>
  );
}

test('a drawer follows quick and late changes of isOpen', async () => {
  const onClose = vi.fn();
  renderView(<QuickOwner onClose={onClose} />);
  await expect.poll(() => setOpen).toBeDefined();
  const drawer = page.getByRole('dialog');

  // Time in ms between the drawer's appearance and its closing. Each round waits until the dialog
  // is gone, so the rounds don't affect each other.
  for (const moment of [0, 10, 20, 30, 40]) {
    setOpen(true);
    await waitUntil(() => drawer.query());
    await wait(moment);
    setOpen(false);
    await expect.element(drawer).not.toBeInTheDocument();
  }

  setOpen(true);
  await expect.element(page.getByText('Roast')).toBeInViewport();
  const restingTop = await awaitStableValue(() => topOf('Roast'));
  setOpen(false);
  const title = page.getByText('Roast');
  // Check every frame: a busy machine renders few of them while the drawer closes.
  await waitUntil(() => !title.query() || topOf('Roast') > restingTop);
  // Reopens the drawer while it is on its way down, or just after it has gone. Both have to end at
  // the same height.
  setOpen(true);
  await expect.poll(() => topOf('Roast')).toBe(restingTop);
  expect(onClose).not.toHaveBeenCalled();

  await page.getByRole('button', { name: 'Close' }).click();
  await expect.poll(() => onClose.mock.calls.length).toBe(1);
  // The owner reacts only after it was notified. This late change must not cause a second
  // `onClose`.
  setOpen(false);
  await expect.element(drawer).not.toBeInTheDocument();
  expect(onClose).toHaveBeenCalledOnce();
});

test.each([
  ['android', 'windowStateChange'],
  ['ios', 'focus'],
] as const)('a screen reader on %s enters a dialog that has opened', async (system, event) => {
  const sendAccessibilityEvent = mockPhoneSystem(system);
  renderView(
    <DialogRoot isOnTop={true} onBack={vi.fn()}>
      <Typography role="heading">Not Enough Liquid</Typography>
    </DialogRoot>,
  );
  // The event comes only after the 300 ms that `useDialogFocus` gives a dialog to appear.
  await vi.waitFor(() => expect(sendAccessibilityEvent).toHaveBeenCalledOnce());
  // The dialog is found by its heading's text, so this also checks that the heading names it.
  const dialog = page.getByRole('dialog', { name: 'Not Enough Liquid' }).element();
  expect(sendAccessibilityEvent).toHaveBeenCalledWith(dialog, event);
});

test('a screen reader on a phone stays in the text field in which the user types', async () => {
  const sendAccessibilityEvent = mockPhoneSystem('ios');
  renderView(
    <DialogRoot isOnTop={true} onBack={vi.fn()}>
      <TextInput aria-label="New name" autoFocus={true} />
    </DialogRoot>,
  );
  // Twice the 300 ms after which the event would be sent. With a shorter wait, the last check
  // could pass too early.
  await wait(600);
  await expect.element(page.getByRole('textbox', { name: 'New name' })).toHaveFocus();
  expect(sendAccessibilityEvent).not.toHaveBeenCalled();
});
