type ItemOf<Section, Key extends keyof Section> =
  NonNullable<Section[Key]> extends readonly (infer Item)[] ? Item : never;

/** Converts sections for a `SectionList`: the items under `key` become `data`. */
export const createSectionList = <Section extends object, Key extends keyof Section>(
  sections: readonly Section[] | null | undefined,
  key: Key,
) =>
  (sections ?? []).map(({ [key]: items, ...section }) => ({
    ...section,
    data: (items ?? []) as readonly ItemOf<Section, Key>[],
  }));
