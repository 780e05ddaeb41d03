import type { CalculatorAppTree, CalculatorSearchHit } from '@/state/calculator/types';

/** Names of the choices that lead to a result, each split into pieces. Pieces that match the search begin with ">". */
export type ResultPath = readonly (readonly string[])[];

const MARKS = /<em>|<\/em>/g;

const splitName = (name: string, highlight: string | undefined): string[] =>
  highlight ? highlight.split(/<em|<\/em>/) : [name];

interface Hit {
  name?: string;
  highlight?: CalculatorSearchHit['highlight'];
  ancestors?: readonly CalculatorAppTree[];
}

export function formatSearchResultPath({ name = '', highlight = {}, ancestors = [] }: Hit): ResultPath {
  const marked = highlight['ancestors.name'] ?? [];
  return [
    ...ancestors.map((ancestor) =>
      splitName(
        ancestor.name,
        marked.find((text) => text.replace(MARKS, '') === ancestor.name),
      ),
    ),
    splitName(name, highlight.name?.[0]),
  ];
}
