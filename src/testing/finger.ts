import { cdp } from 'vitest/browser';
import { nextFrame } from './waitUntil';

interface Mouse {
  send(
    method: 'Input.dispatchMouseEvent',
    event: { type: string; x: number; y: number; button: 'left'; buttons: number; clickCount: number },
  ): Promise<unknown>;
}

/** Puts a finger on the middle of a view. Distances count from there, and what follows each move has happened. */
export async function putFinger(view: Element) {
  const { left, top, width, height } = view.getBoundingClientRect();
  const outer = window.frameElement?.getBoundingClientRect();
  const start = { x: (outer?.left ?? 0) + left + width / 2, y: (outer?.top ?? 0) + top + height / 2 };
  const at = { x: 0, y: 0 };
  const send = async (type: string) => {
    const point = { x: start.x + at.x, y: start.y + at.y };
    const buttons = type === 'mouseReleased' ? 0 : 1;
    await (cdp() as unknown as Mouse).send('Input.dispatchMouseEvent', {
      type,
      ...point,
      button: 'left',
      buttons,
      clickCount: 1,
    });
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
  };
}
