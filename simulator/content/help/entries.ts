import type { categoryIds } from '../../services/appliances.ts';

export type Text = readonly [english: string, french: string];

/** A help entry; without a category it belongs to no appliance. */
interface Entry {
  category?: keyof typeof categoryIds;
}

/** One way to do what was asked: steps to read, or pictures of the app with a title each. */
export interface Way {
  steps: readonly Text[];
  /** Begins the names of the steps' pictures, which are numbered. */
  screens?: string;
  note?: Text;
}

export interface Question extends Entry {
  faq_id: string;
  question: Text;
  /** Some are answered by their steps alone. */
  answer?: Text;
  /** The name of its picture: a drawing as wide as the screen, or a phone. */
  illustration?: string;
  image?: string;
  ways?: readonly Way[];
  /** Leads to a page below the web site's address. */
  link?: { text: Text; icon: string; page: string };
}

export interface Problem extends Entry {
  troubleshooting_id: string;
  title: Text;
  /** A solution without an issue helps whatever is behind the problem. */
  solutions: readonly { issue?: Text; solution: Text }[];
}
