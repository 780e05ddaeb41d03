/** A tag in a group of filters. The screen that loads the tags may add more properties. */
export interface FilterItem {
  name?: string;
}

/** A selected or pressed tag. Tags are compared by `tag` alone. */
export interface FilterTag<Item = FilterItem> {
  /** Key of the tag's group. */
  section: string;
  tag: string;
  item?: Item;
}

export interface FilterSection<Item extends FilterItem = FilterItem> {
  key?: string;
  title?: string;
  tags: readonly Item[];
}
