import type { categoryIds } from '../../services/appliances.ts';

export type Text = readonly [english: string, french: string];

/** An entry of the help. Without a category, it belongs to no appliance. */
interface Entry {
  category?: keyof typeof categoryIds;
}

/** An answer in steps. They are texts, or titled screenshots of the app. */
export interface Instructions {
  steps: readonly Text[];
  /** Prefix of the screenshots' names, before the number of the step. */
  screens?: string;
  note?: Text;
}

export interface Question extends Entry {
  faq_id: string;
  question: Text;
  /** Missing if the steps are the whole answer. */
  answer?: Text;
  /** Names of the entry's picture: `illustration` is as wide as the screen, `image` shows a phone. */
  illustration?: string;
  image?: string;
  instructions?: readonly Instructions[];
  /** Link to a page of the maker's web site. */
  link?: { text: Text; icon: string; page: string };
}

export interface Problem extends Entry {
  troubleshooting_id: string;
  title: Text;
  /** A solution without an `issue` helps in all cases. */
  solutions: readonly { issue?: Text; solution: Text }[];
}
