import { cdp } from 'vitest/browser';
import { awaitStableValue, nextFrame } from './waitUntil';

interface Mouse {
  send(
    method: 'Input.dispatchMouseEvent',
    event: {
      type: string;
      x: number;
      y: number;
      button: 'left';
      buttons: number;
      clickCount: number;
      timestamp?: number;
    },
  ): Promise<unknown>;
}

async function findMiddle(view: Element) {
  // Wait until the view has stopped moving. A page that slides in would be elsewhere when the finger arrives.
  await awaitStableValue(() => view.getBoundingClientRect().left);
  await awaitStableValue(() => view.getBoundingClientRect().top);
  const { left, top, width, height } = view.getBoundingClientRect();
  const outer = window.frameElement?.getBoundingClientRect();
  return { x: (outer?.left ?? 0) + left + width / 2, y: (outer?.top ?? 0) + top + height / 2 };
}

interface DevToolsSession {
  send(
    method: 'Input.dispatchTouchEvent',
    event: { type: 'touchStart' | 'touchMove' | 'touchEnd'; touchPoints: { x: number; y: number }[] },
  ): Promise<unknown>;
}

/** Like `startMouseDrag`, but with touch events, which also scroll what a mouse can't. */
export async function startTouchDrag(view: Element) {
  const { x, y } = await findMiddle(view);
  const send = async (
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    ...offsets: [aside: number, down: number][]
  ) => {
    const touchPoints = offsets.map(([aside, down]) => ({ x: x + aside, y: y + down }));
    await (cdp() as unknown as DevToolsSession).send('Input.dispatchTouchEvent', { type, touchPoints });
    await nextFrame();
  };
  await send('touchStart', [0, 0]);
  return {
    moveDown: (distance: number, aside = 0) => send('touchMove', [aside, distance]),
    lift: () => send('touchEnd'),
  };
}

/**
 * Presses the mouse button on the middle of a view. Distances are measured from there. Each move resolves after the app
 * has handled it.
 */
export async function startMouseDrag(view: Element) {
  const start = await findMiddle(view);
  const at = { x: 0, y: 0 };
  const dispatch = (type: string, timestamp?: number) =>
    (cdp() as unknown as Mouse).send('Input.dispatchMouseEvent', {
      type,
      ...{ x: start.x + at.x, y: start.y + at.y },
      button: 'left',
      buttons: type === 'mouseReleased' ? 0 : 1,
      clickCount: 1,
      timestamp,
    });
  const send = async (type: string) => {
    await dispatch(type);
    await nextFrame();
    await nextFrame();
  };
  await send('mousePressed');
  return {
    moveTo: async (x: number, y = 0) => {
      Object.assign(at, { x, y });
      await send('mouseMoved');
    },
    lift: () => send('mouseReleased'),
    /** Moves quickly and releases the button while still moving. The events show the same speed on slow machines. */
    async flick(x: number) {
      const begin = Date.now();
      for (const part of [0.25, 0.5, 0.75, 1]) {
        at.x = x * part;
        await dispatch('mouseMoved', (begin + 40 * part) / 1000);
        if (part < 1) await nextFrame();
      }
      await dispatch('mouseReleased', (begin + 50) / 1000);
      await nextFrame();
    },
  };
}
