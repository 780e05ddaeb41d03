interface VideoChoice {
  /** From top to bottom. The last one plays. */
  inSight: readonly string[];
  /** Those that are worth loading, the most urgent first. */
  wanted: readonly string[];
}

type VideoId = string | null | undefined;

/** Chooses among the rows of a list: `ids` has the video of each, `visible` the places of those in sight. */
export function chooseVideos(ids: readonly VideoId[], visible: readonly number[]): VideoChoice {
  const inSight = visible.flatMap((place) => ids[place] || []);
  const below = ids.slice(Math.max(...visible) + 1).find(Boolean);
  const above = ids
    .slice(0, Math.min(...visible))
    .filter(Boolean)
    .at(-1);
  const wanted = [...inSight].reverse().concat(below ?? [], above ?? []);
  return { inSight, wanted: [...new Set(wanted)] };
}
