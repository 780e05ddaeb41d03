/** A tag as a group of filters lists it; the screen that fetched it may know more of it. */
export interface FilterItem {
  name?: string;
}

/** What a press on a tag tells, and how chosen tags are kept. Tags are compared by `tag` alone. */
export interface FilterTag<Item = FilterItem> {
  /** The key of its group. */
  section: string;
  tag: string;
  item?: Item;
}

export interface FilterSection<Item extends FilterItem = FilterItem> {
  key?: string;
  title?: string;
  tags: readonly Item[];
}
