import { useMemo } from 'react';

/**
 * Sections that stay the same when another one comes above them. Told apart by their places, all of them would be drawn anew,
 * and a person who reads further down would be thrown back to the top.
 */
export const useNamedSections = <Section extends { title: string }>(sections: readonly Section[]) =>
  useMemo(() => sections.map((section) => ({ ...section, key: section.title })), [sections]);
