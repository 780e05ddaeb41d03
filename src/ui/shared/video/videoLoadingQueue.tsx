import { createContext, type ReactNode, useContext, useEffect, useState, useSyncExternalStore } from 'react';

/** Loading order of a video. 1 is the most urgent. A video whose priority is undefined doesn't load at all. */
type Priority = number | undefined;

interface Video {
  priority: Priority;
  isLoaded: boolean;
}

/** Time in ms for which a video that can't be loaded delays the others. */
const LOADING_LIMIT_MS = 8000;

function createLoadingQueue() {
  const videos = new Set<Video>();
  const listeners = new Set<() => void>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let awaited: Video | undefined;

  const isAhead = (one: Video, other: Video) => (one.priority ?? Infinity) < (other.priority ?? Infinity);
  const canLoad = (video: Video) =>
    video.priority !== undefined &&
    (video.isLoaded || ![...videos].some((other) => !other.isLoaded && isAhead(other, video)));

  function update() {
    const next = [...videos].find((video) => !video.isLoaded && canLoad(video));
    if (next !== awaited) {
      awaited = next;
      clearTimeout(timer);
      timer = next && setTimeout(() => setLoaded(next), LOADING_LIMIT_MS);
    }
    for (const listener of listeners) listener();
  }
  function setLoaded(video: Video) {
    if (video.isLoaded) return;
    video.isLoaded = true;
    update();
  }
  return {
    canLoad,
    setLoaded,
    place(video: Video, priority: Priority) {
      video.priority = priority;
      if (priority === undefined) video.isLoaded = false;
      videos.add(video);
      update();
    },
    remove(video: Video) {
      videos.delete(video);
      update();
    },
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

const Queue = createContext(createLoadingQueue());

/** The videos inside this component load one after another. */
export function VideoLoadingQueue({ children }: { children: ReactNode }) {
  const [queue] = useState(createLoadingQueue);
  return <Queue.Provider value={queue}>{children}</Queue.Provider>;
}

/**
 * Returns whether a video may load now. Render its player only then, and call `reportLoaded` when the video has loaded.
 */
export function useVideoLoadingTurn(priority: Priority) {
  const queue = useContext(Queue);
  const [video] = useState<Video>(() => ({ priority: undefined, isLoaded: false }));
  useEffect(() => queue.place(video, priority), [queue, video, priority]);
  useEffect(() => () => queue.remove(video), [queue, video]);
  const canLoad = useSyncExternalStore(queue.subscribe, () => queue.canLoad(video));
  const [reportLoaded] = useState(() => () => queue.setLoaded(video));
  return { canLoad, reportLoaded };
}
