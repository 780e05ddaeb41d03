import { useState } from 'react';
import { View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { wait } from '@/base/wait';
import { putFinger } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { settle, waitUntil } from '@/testing/waitUntil';
import { Button } from '@/ui/design/controls/Button';
import { Drawer, type DrawerProps } from '@/ui/design/controls/drawer/Drawer';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { DialogHideContext } from '@/ui/design/controls/drawer/dialogHide';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { Typography } from '@/ui/design/theme/Typography';

const topOf = (text: string) => page.getByText(text).element().getBoundingClientRect().top;

/** Drags something from where it rests to the bottom edge. */
async function pullDown(view: Element): Promise<void> {
  const top = await settle(() => view.getBoundingClientRect().top);
  const finger = await putFinger(view);
  for (let step = 1; step <= 5; step += 1) await finger.moveTo(0, ((820 - top) * step) / 5);
  await finger.lift();
}

test('a drawer rises, and a button closes it before it does its work', async () => {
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
  await expect.poll(() => topOf('Try again')).toBeLessThan(844);
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('button', { name: 'End cook' }).click();
  expect(calls).toEqual(['retry', 'hide', 'end']);
});

test('a finger that drags a drawer down ends its dialog', async () => {
  const calls: string[] = [];
  renderView(
    <DialogHideContext value={() => calls.push('hide')}>
      <DrawerComponent title="Pull me" onClose={() => calls.push('onClose')}>
        <View style={{ height: 300 }} />
      </DrawerComponent>
    </DialogHideContext>,
  );
  const title = page.getByText('Pull me');
  await expect.poll(() => title.query()?.getBoundingClientRect().bottom).toBeLessThan(840);
  await pullDown(title.element());
  await vi.waitFor(() => expect(calls).toEqual(['onClose', 'hide']));
});

test.each([45, 48, 51, 54, 57, 60])(
  'a drawer whose bar is pressed as it begins to rise closes: %i',
  async (tasks) => {
    const hide = vi.fn();
    renderView(
      <DialogHideContext value={hide}>
        <DrawerComponent title="Too soon" />
      </DialogHideContext>,
    );
    // The moment is shorter than a frame.
    const { port1, port2 } = new MessageChannel();
    const nextTask = () =>
      new Promise((resolve) => {
        port1.onmessage = resolve;
        port2.postMessage(null);
      });
    const bar = page.getByRole('button', { name: 'Close' });
    while (!bar.query()) await nextTask();
    for (let task = 0; task < tasks; task += 1) await nextTask();
    (bar.element() as HTMLElement).click();
    await vi.waitFor(() => expect(hide).toHaveBeenCalled());
  },
);

test('a drawer that wants an answer stays', async () => {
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
  expect(page.getByRole('button').query()).toBeNull();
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
  expect(topOf('Cook steps')).toBeGreaterThan(0);
  button.element().scrollIntoView();
  await expect.element(button).toBeInViewport();
});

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

test('a screen opens and closes its own drawer, and hears when the user does', async () => {
  const onClose = vi.fn();
  renderView(<Screen onClose={onClose} />);
  const drawer = page.getByRole('dialog');
  expect(drawer.query()).toBeNull();
  await page.getByRole('button', { name: 'Choose' }).click();
  await expect.element(page.getByText('Roast')).toBeVisible();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect.element(drawer).not.toBeInTheDocument();
  expect(onClose).not.toHaveBeenCalled();

  await page.getByRole('button', { name: 'Choose' }).click();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect.element(drawer).not.toBeInTheDocument();
  expect(onClose).toHaveBeenCalledOnce();
});

test('a screen’s drawer holds the keyboard until Escape closes it', async () => {
  const onClose = vi.fn();
  renderView(<Screen onClose={onClose} />);
  const choose = page.getByRole('button', { name: 'Choose' });
  await choose.click();
  await expect.element(page.getByText('Roast')).toBeInViewport();
  for (let press = 0; press < 4; press += 1) {
    await userEvent.keyboard('{Tab}');
    await expect.element(choose).not.toHaveFocus();
  }
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(onClose).toHaveBeenCalledOnce();
  await expect.element(choose).toHaveFocus();
});

test('a drawer comes to rest where it belongs, also when somebody tabs into it on its way up', async () => {
  renderView(<Screen />);
  const done = page.getByRole('button', { name: 'Done' });
  const open = () => page.getByRole('button', { name: 'Choose' }).click();
  await open();
  await expect.element(page.getByText('Roast')).toBeInViewport();
  const rest = await settle(() => topOf('Roast'));
  await done.click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await open();
  await waitUntil(() => done.query());
  (done.element() as HTMLElement).focus();
  await expect.poll(() => topOf('Roast')).toBe(rest);
});

let setOpen: (isOpen: boolean) => void;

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

test('a drawer follows an owner who is quicker than it', async () => {
  const onClose = vi.fn();
  renderView(<QuickOwner onClose={onClose} />);
  await expect.poll(() => setOpen).toBeDefined();
  const drawer = page.getByRole('dialog');

  for (const moment of [0, 10, 20, 30, 40]) {
    setOpen(true);
    await waitUntil(() => drawer.query());
    await wait(moment);
    setOpen(false);
    await expect.element(drawer).not.toBeInTheDocument();
  }

  setOpen(true);
  await expect.element(page.getByText('Roast')).toBeInViewport();
  const settled = await settle(() => topOf('Roast'));
  setOpen(false);
  const title = page.getByText('Roast');
  // Each frame counts: a busy machine draws few of them on the way down.
  await waitUntil(() => !title.query() || topOf('Roast') > settled);
  setOpen(true);
  await expect.poll(() => topOf('Roast')).toBe(settled);
  expect(onClose).not.toHaveBeenCalled();
});
