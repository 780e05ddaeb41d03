import { createContext, type ReactNode, useContext, useEffect, useState, useSyncExternalStore } from 'react';

/** 1 is the most urgent; without a priority a video doesn't load at all. */
type Priority = number | undefined;

interface Video {
  priority: Priority;
  isLoaded: boolean;
}

/** A video that doesn't come holds up the others for so long. */
const PATIENCE_MS = 8000;

function createLoadingQueue() {
  const videos = new Set<Video>();
  const listeners = new Set<() => void>();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let awaited: Video | undefined;

  const isAhead = (one: Video, other: Video) => (one.priority ?? Infinity) < (other.priority ?? Infinity);
  const isOnTurn = (video: Video) =>
    video.priority !== undefined &&
    (video.isLoaded || ![...videos].some((other) => !other.isLoaded && isAhead(other, video)));

  function update() {
    const next = [...videos].find((video) => !video.isLoaded && isOnTurn(video));
    if (next !== awaited) {
      awaited = next;
      clearTimeout(timer);
      timer = next && setTimeout(() => setLoaded(next), PATIENCE_MS);
    }
    for (const listener of listeners) listener();
  }
  function setLoaded(video: Video) {
    if (video.isLoaded) return;
    video.isLoaded = true;
    update();
  }
  return {
    isOnTurn,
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

/** The videos in here load one after another. */
export function LoadingQueue({ children }: { children: ReactNode }) {
  const [queue] = useState(createLoadingQueue);
  return <Queue.Provider value={queue}>{children}</Queue.Provider>;
}

/** Whether a video may load now. Its player is drawn only then, and tells when it has loaded. */
export function useLoadingTurn(priority: Priority) {
  const queue = useContext(Queue);
  const [video] = useState<Video>(() => ({ priority: undefined, isLoaded: false }));
  useEffect(() => queue.place(video, priority), [queue, video, priority]);
  useEffect(() => () => queue.remove(video), [queue, video]);
  const isOnTurn = useSyncExternalStore(queue.subscribe, () => queue.isOnTurn(video));
  const [tellLoaded] = useState(() => () => queue.setLoaded(video));
  return { isOnTurn, tellLoaded };
}
