import { createSectionList } from '@/help/service/createSectionList';
import type { FaqItem, HelpSearchHit, HelpSearchResultGroup, TroubleshootingItem } from '@/state/help/types';

/** Number of results that each appliance shows at first. */
const FIRST_HITS = 3;

interface Choice {
  /**
   * Ids of the appliance categories to show, with all their results. Undefined shows the first results of every
   * category.
   */
  selectedCategories?: readonly string[];
  seeAllResultsByDefault?: boolean;
}

/** Returns the search results in one section per appliance. */
export function listResults(
  results: readonly HelpSearchResultGroup[],
  { selectedCategories, seeAllResultsByDefault = false }: Choice,
) {
  const isWhole = seeAllResultsByDefault || !!selectedCategories;
  const groups = results
    .filter(({ device_category_id: id }) => selectedCategories?.includes(id) ?? true)
    .map(({ hits = [], ...group }) => ({
      ...group,
      hasMore: !isWhole && hits.length > FIRST_HITS,
      hits: isWhole ? hits : hits.slice(0, FIRST_HITS),
    }));
  return createSectionList(groups, 'hits').filter(({ data }) => data.length > 0);
}

export type ResultSection = ReturnType<typeof listResults>[number];

type Hit =
  | { faq: FaqItem; title?: string; text?: string }
  | { troubleshooting: TroubleshootingItem; title?: string; text?: string };

/** Returns the found entry with the texts for its row. */
export function readHit({ _index, _source }: HelpSearchHit): Hit {
  if (_index.startsWith('faq')) {
    const faq = _source as FaqItem;
    const text = faq.answer || faq.instructions?.[0]?.steps?.[0]?.description;
    return { faq, title: faq.question, text };
  }
  const troubleshooting = _source as TroubleshootingItem;
  return { troubleshooting, title: troubleshooting.title, text: troubleshooting.solutions?.[0]?.solution };
}
