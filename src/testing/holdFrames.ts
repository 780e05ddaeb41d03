import { onTestFinished, vi } from 'vitest';

/** Stops the page's frames, as in a hidden window. Returns a function that resumes them. */
export function holdFrames(): () => void {
  const callbacks = new Map<number, FrameRequestCallback>();
  let last = 0;
  const requestSpy = vi.spyOn(window, 'requestAnimationFrame').mockImplementation((draw) => {
    last -= 1;
    callbacks.set(last, draw);
    return last;
  });
  const cancelSpy = vi
    .spyOn(window, 'cancelAnimationFrame')
    .mockImplementation((id) => void callbacks.delete(Number(id)));
  function resumeFrames() {
    requestSpy.mockRestore();
    cancelSpy.mockRestore();
    for (const draw of callbacks.values()) draw(performance.now());
    callbacks.clear();
  }
  onTestFinished(resumeFrames);
  return resumeFrames;
}
