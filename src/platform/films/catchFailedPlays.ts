/**
 * In a browser each call to play a film is a promise, which a film breaks that can't be loaded or is left before. The video
 * library keeps none of these promises, and each would be reported as a crash. Its players tell of failures by their status.
 */
export function catchFailedPlays(): void {
  const { play } = HTMLMediaElement.prototype;
  HTMLMediaElement.prototype.play = function playCaught() {
    const promise = play.call(this);
    // A caller that waits for it hears of the failure all the same.
    promise.catch(() => undefined);
    return promise;
  };
}
