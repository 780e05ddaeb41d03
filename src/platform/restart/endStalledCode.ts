/** As long as a service may take to answer. */
export const LAZY_CHUNK_LIMIT_MS = 30_000;

const isLazyChunk = (node: Node): node is HTMLScriptElement =>
  node instanceof HTMLScriptElement && node.src.includes('/_expo/static/');

/** Asks for a script's file under another address: of the same one a browser would go on waiting for what has stalled. */
function askAnew(script: HTMLScriptElement, attempt: number): void {
  const { src } = script;
  const other = document.createElement('script');
  const tell = ({ type }: Event) => {
    other.remove();
    script.dispatchEvent(new Event(type));
  };
  other.addEventListener('load', tell);
  other.addEventListener('error', tell);
  other.src = `${src}?attempt=${attempt}`;
  document.body.append(other);
  // It is on its way. The file looks here for its name, by which the program's loader knows that it has come.
  other.src = src;
}

/**
 * On a stalled connection a browser waits for code as long as that lasts, and a person who waits for the screen would never be
 * told. To the program's loader a file has failed when its element says so, and is then asked for anew. The late one counts if
 * it comes after all, so that a slow connection loses nothing.
 */
export function endStalledCode(): void {
  const attempts = new Map<string, number>();
  const limit = (nodes: Iterable<Node>) => {
    for (const node of nodes) {
      if (!isLazyChunk(node)) continue;
      const attempt = attempts.get(node.src) ?? 0;
      if (attempt > 0) askAnew(node, attempt);
      const timer = setTimeout(() => {
        attempts.set(node.src, attempt + 1);
        node.dispatchEvent(new Event('error'));
      }, LAZY_CHUNK_LIMIT_MS);
      // There are hundreds, and each would wake the phone half a minute later.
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
