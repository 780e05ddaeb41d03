/**
 * Prevents crash reports for videos that can't play. In browsers, `play` returns a promise, which is rejected if a
 * video can't be loaded or is left too early. The video library ignores this promise, because its players report errors
 * through their status.
 */
export function ignorePlaybackErrors(): void {
  const { play } = HTMLMediaElement.prototype;
  HTMLMediaElement.prototype.play = function playCaught() {
    const promise = play.call(this);
    // Mark the error as handled. A caller that waits for the promise still gets the error.
    promise.catch(() => undefined);
    return promise;
  };
}
