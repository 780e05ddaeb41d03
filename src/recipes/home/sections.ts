/*
 * Tells a section's kind from its `component` string, and gives its recipes in a random order that
 * is remembered per section object.
 */
import type { RecipeHit, RecipeSummary } from '@/state/recipe/types';
import type { RecipesHomeSection } from '@/state/recipesHome/types';

type Section = Pick<RecipesHomeSection, 'component'>;

export const isFeaturedVideo = ({ component }: Section) => component === 'featured_video';
export const isIconList = ({ component }: Section) => component === 'icon_list';
export const isScrollCarousel = ({ component }: Section) =>
  component === 'scrolling' || component === 'carousel';

/** Space around cards for their shadows. */
export const RECIPES_HOME_SHADOW_PADDING = 16;

function shuffle<Item>(items: readonly Item[]): Item[] {
  const mixed = [...items];
  // Fills the list from the end with random items from those not yet placed. With three items,
  // `other` is drawn from 0 to 2, then from 0 to 1.
  for (let last = mixed.length - 1; last > 0; last--) {
    const other = Math.floor(Math.random() * (last + 1));
    [mixed[last], mixed[other]] = [mixed[other] as Item, mixed[last] as Item];
  }
  return mixed;
}

/**
 * The key is the section object itself, so a copy with equal contents gets a new order. Being
 * weak, the map doesn't keep replaced sections in memory.
 */
const mixed = new WeakMap<RecipesHomeSection, RecipeSummary[]>();

/** Returns a section's recipes in random order. The order stays the same until the section is loaded again. */
export function getShuffledRecipes(section: RecipesHomeSection): RecipeSummary[] {
  const known = mixed.get(section);
  if (known) return known;
  const { data = [], options } = section;
  const recipes = options?.from_search
    ? (data as RecipeHit[]).map(({ _source }) => _source)
    : (data as RecipeSummary[]);
  const order = shuffle(recipes);
  mixed.set(section, order);
  return order;
}
