interface VideoChoice {
  /** Visible videos from top to bottom. The last one plays. */
  inSight: readonly string[];
  /** Ids of the videos to load, the most urgent first. */
  wanted: readonly string[];
}

type VideoId = string | null | undefined;

/**
 * Chooses which videos of a list play and load. `ids` has the video of each row, `visible` the indexes of the visible
 * rows.
 */
export function chooseVideos(ids: readonly VideoId[], visible: readonly number[]): VideoChoice {
  const inSight = visible.flatMap((place) => ids[place] || []);
  const below = ids.slice(Math.max(...visible) + 1).find(Boolean);
  const above = ids
    .slice(0, Math.min(...visible))
    .filter(Boolean)
    .at(-1);
  const videosToLoad = [...inSight].reverse().concat(below ?? [], above ?? []);
  return { inSight, wanted: [...new Set(videosToLoad)] };
}
