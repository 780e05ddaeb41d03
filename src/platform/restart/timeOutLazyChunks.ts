/** Time limit for loading a lazy chunk of the app's code, in ms. It is the same as for a service's response. */
export const LAZY_CHUNK_LIMIT_MS = 30_000;

const isLazyChunk = (node: Node): node is HTMLScriptElement =>
  node instanceof HTMLScriptElement && node.src.includes('/_expo/static/');

/**
 * Requests a script again, under a slightly different address. For the same address, browsers would keep waiting for
 * the stalled request.
 */
function requestAgain(script: HTMLScriptElement, attempt: number): void {
  const { src } = script;
  const other = document.createElement('script');
  const forwardEvent = ({ type }: Event) => {
    other.remove();
    script.dispatchEvent(new Event(type));
  };
  other.addEventListener('load', forwardEvent);
  other.addEventListener('error', forwardEvent);
  other.src = `${src}?attempt=${attempt}`;
  document.body.append(other);
  // Restore the original address after the request has started, because the code loader recognises the file by it.
  other.src = src;
}

/**
 * Limits how long lazy code may take to load. On a stalled connection, browsers wait as long as the connection lasts,
 * and the user would never see an error. After the limit, the script element gets an `error` event. The code loader
 * takes this for a failure, and the file can be requested again. If the first request still succeeds later, its file is
 * used.
 */
export function timeOutLazyChunks(): void {
  const attempts = new Map<string, number>();
  const limit = (nodes: Iterable<Node>) => {
    for (const node of nodes) {
      if (!isLazyChunk(node)) continue;
      const attempt = attempts.get(node.src) ?? 0;
      if (attempt > 0) requestAgain(node, attempt);
      const timer = setTimeout(() => {
        attempts.set(node.src, attempt + 1);
        node.dispatchEvent(new Event('error'));
      }, LAZY_CHUNK_LIMIT_MS);
      // Remove the timers of loaded files. There are hundreds of them, and each would wake the phone half a minute
      // later.
      const stop = () => clearTimeout(timer);
      node.addEventListener('load', stop);
      node.addEventListener('error', stop);
    }
  };
  limit(document.head.children);
  new MutationObserver((changes) => {
    for (const { addedNodes } of changes) limit(addedNodes);
  }).observe(document.head, { childList: true });
}
