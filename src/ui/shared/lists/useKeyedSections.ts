import { useMemo } from 'react';

/**
 * Adds keys to the sections of a list, so that they aren't identified by their position. Otherwise a new section would
 * mount all sections below it again, and the page would jump to the top while the user reads.
 */
export const useKeyedSections = <Section extends { title: string }>(sections: readonly Section[]) =>
  useMemo(() => sections.map((section) => ({ ...section, key: section.title })), [sections]);
