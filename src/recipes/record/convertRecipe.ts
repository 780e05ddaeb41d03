import type {
  Recipe,
  RecipeIngredient,
  RecipeIngredientSection,
  RecipeSection,
  RecipeStep,
  RecipeTag,
} from '@/state/recipe/types';

/** A record from the service. Fields that aren't listed are copied without a change. */
type Fields = Record<string, unknown>;

interface TagLink extends Fields {
  tag?: Fields & { tag_id: string; type: string; show_filter?: boolean };
}
interface IngredientLink extends Fields {
  ingredient?: Fields & { post?: string };
  unit?: { name?: string; abbreviation?: string };
  ingredient_recipe_id: string;
  ingredient_section_recipe_id?: string;
  step_id?: string;
  optional_info?: string;
  is_main?: boolean;
}
type StepLink = Omit<RecipeStep, 'has_timer' | 'smart' | 'stop_actions' | 'ingredients'> &
  Fields & { has_timer?: boolean; smart?: boolean; stop_actions?: unknown };
interface SectionLink extends Fields {
  section_recipe_id: string;
  section?: Fields & { section_id?: string };
}
interface IngredientSectionLink extends Fields {
  ingredient_section_recipe_id: string;
  ingredient_section?: Fields & { ingredient_section_id?: string };
}

/** A recipe as the search returns it. Linked data such as tools is wrapped in link records: `{ tool: {…} }`. */
export interface RecipeSearchDocument extends Fields {
  recipe_id: string;
  tags?: TagLink[];
  howtos?: (Fields & { video_id: string; video?: Fields })[];
  tools?: (Fields & { tool?: Fields })[];
  ingredients?: IngredientLink[];
  ingredient_sections?: IngredientSectionLink[];
  steps?: StepLink[];
  sections?: SectionLink[];
  devices_used?: (Fields & { model?: Fields })[];
  yield_number?: string | number;
  has_precooked_ingredients?: boolean;
}
export interface RecipeSearchResponse {
  hits?: { hits?: { _source?: unknown }[] };
}

/**
 * Removes fields that are null, because the app expects missing ones to be undefined. Nested values, such as commands,
 * don't change.
 */
const withoutNulls = <Linked extends object>(record: Linked): Linked =>
  Object.fromEntries(Object.entries(record).filter(([, member]) => member !== null)) as Linked;

const withoutNullsIn = <Linked extends object>(records: Linked[] | null | undefined): Linked[] =>
  (records ?? []).map(withoutNulls);

const flag = (value: unknown) => (value ? 1 : 0);

function convertTags(links: TagLink[], type: string, idName?: 'cuisine_id' | 'meal_id' | 'diet_id') {
  return links
    .filter(({ tag }) => tag?.type === type)
    .map(({ tag, ...link }) => ({
      ...link,
      ...tag,
      show_filter: flag(tag?.show_filter),
      ...(idName && { [idName]: tag?.tag_id }),
    })) as RecipeTag[];
}

function convertIngredient({ ingredient, unit, ...link }: IngredientLink) {
  return {
    ...ingredient,
    ...link,
    ingredient_section_id: link.ingredient_section_recipe_id,
    unit: unit?.name,
    unit_abbreviation: unit?.abbreviation,
    additional_info: [ingredient?.post, link.optional_info].filter(Boolean).join(' '),
    is_main: flag(link.is_main),
    // Use the ID of the entry in the recipe's list. Steps and sections refer to that entry, not to the ingredient
    // itself.
    ingredient_id: link.ingredient_recipe_id,
  } as RecipeIngredient & Pick<IngredientLink, 'ingredient_section_recipe_id'>;
}

/** Returns the list of stop actions, which the service sends as a list or as JSON text. */
function readStopActions(value: unknown): RecipeStep['stop_actions'] {
  if (Array.isArray(value)) return value;
  try {
    const list: unknown = JSON.parse(String(value));
    return Array.isArray(list) ? list : [];
  } catch {
    return [];
  }
}

const isIn = (id: string | undefined, ids: (string | undefined)[]) => !!id && ids.includes(id);

function convertYield(amount: string | number | undefined): Pick<Recipe, 'yield_number' | 'yield_fraction'> {
  if (!amount) return { yield_number: null, yield_fraction: null };
  const text = String(amount).trim();
  const [first = '', second] = text.split(/\s+/);
  if (first.includes('/')) return { yield_number: null, yield_fraction: first };
  // Keep a range such as "4 to 6" as one text: its second part isn't a fraction.
  if (second && !second.includes('/')) return { yield_number: text, yield_fraction: undefined };
  return { yield_number: first, yield_fraction: second };
}

/**
 * Returns a recipe in the app's format: without nested records, and with steps and ingredients that know their
 * sections.
 */
export function convertRecipeToLegacy(found: RecipeSearchDocument): Recipe {
  const document = withoutNulls(found);
  const tags = withoutNullsIn(document.tags);
  const lines = withoutNullsIn(document.ingredients).map(convertIngredient);
  const links = withoutNullsIn(document.steps);

  /** Section id of each step, by the step's index. If several sections match, the last one counts. */
  const sectionOfStep = new Map<number, string>();
  const sections = withoutNullsIn(document.sections).map(({ section, ...link }) => {
    const id = link.section_recipe_id;
    const steps = links.flatMap((step, index) =>
      isIn(step.section_recipe_id, [id, section?.section_id]) ? [index] : [],
    );
    for (const index of steps) sectionOfStep.set(index, id);
    const steps_ids = steps.map((index) => links[index]?.step_id);
    return { ...link, ...section, steps_ids, steps, section_id: id } as RecipeSection;
  });

  const sectionOfLine = new Map<string, string>();
  const ingredient_sections = withoutNullsIn(document.ingredient_sections).map(
    ({ ingredient_section: section, ...link }) => {
      const id = link.ingredient_section_recipe_id;
      const ingredients_ids = lines
        .filter((line) => isIn(line.ingredient_section_recipe_id, [id, section?.ingredient_section_id]))
        .map((line) => line.ingredient_recipe_id);
      for (const line of ingredients_ids) sectionOfLine.set(line, id);
      return { ...link, ...section, ingredients_ids, ingredient_section_id: id } as RecipeIngredientSection;
    },
  );

  const steps = links.map((step, index) => ({
    ...step,
    has_timer: flag(step.has_timer),
    smart: flag(step.smart),
    stop_actions: readStopActions(step.stop_actions),
    ingredients: lines.filter((line) => isIn(line.step_id, [step.step_id])).map((line) => line.ingredient_id),
    section_id: sectionOfStep.get(index) ?? step.section_id,
  })) as RecipeStep[];

  return {
    ...document,
    has_precooked_ingredients: flag(document.has_precooked_ingredients),
    cuisines: convertTags(tags, 'cuisine', 'cuisine_id'),
    tags: convertTags(tags, 'dish'),
    meals: convertTags(tags, 'course', 'meal_id'),
    diets: convertTags(tags, 'diet', 'diet_id'),
    howtos: withoutNullsIn(document.howtos).map(({ video, ...link }) => ({
      ...link,
      ...video,
      howto_id: link.video_id,
    })),
    tools: withoutNullsIn(document.tools).map(({ tool, ...link }) => withoutNulls({ ...link, ...tool })),
    ingredients: lines.map((line) => ({
      ...line,
      ingredient_section_id: sectionOfLine.get(line.ingredient_recipe_id) ?? line.ingredient_section_id,
    })),
    ingredient_sections,
    steps,
    sections,
    devices: withoutNullsIn(document.devices_used).map(({ model, ...device }) => ({ ...device, ...model })),
    ...convertYield(document.yield_number),
  };
}

/** Returns the first recipe in a search response. Null if there is none. */
export function extractRecipeFromSearchResponse(response: RecipeSearchResponse | undefined): Recipe | null {
  const document = response?.hits?.hits?.[0]?._source;
  return document ? convertRecipeToLegacy(document as RecipeSearchDocument) : null;
}
