import { onTestFinished, vi } from 'vitest';

/** The page draws no frames, as a window that nobody sees, until the test lets them go by what this answers. */
export function holdFrames(): () => void {
  const held = new Map<number, FrameRequestCallback>();
  let last = 0;
  const asks = vi.spyOn(window, 'requestAnimationFrame').mockImplementation((draw) => {
    last -= 1;
    held.set(last, draw);
    return last;
  });
  const ends = vi
    .spyOn(window, 'cancelAnimationFrame')
    .mockImplementation((id) => void held.delete(Number(id)));
  function letGo() {
    asks.mockRestore();
    ends.mockRestore();
    for (const draw of held.values()) draw(performance.now());
    held.clear();
  }
  onTestFinished(letGo);
  return letGo;
}
