import type {
  Recipe,
  RecipeIngredient,
  RecipeIngredientSection,
  RecipeSection,
  RecipeStep,
  RecipeTag,
} from '@/state/recipe/types';

/** What the service sends goes through under its own name, unless it is told otherwise here. */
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

/** A recipe as the search finds it, with what is linked to it in records of their own. */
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

/** The service sends null for what a recipe lacks; everybody here reads that as absent. Commands stay as they are. */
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
    // Steps and sections name the line, not what is in it.
    ingredient_id: link.ingredient_recipe_id,
  } as RecipeIngredient & Pick<IngredientLink, 'ingredient_section_recipe_id'>;
}

/** Comes as a list or as the text of one. */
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
  // "4 to 6" has no fraction.
  if (second && !second.includes('/')) return { yield_number: text, yield_fraction: undefined };
  return { yield_number: first, yield_fraction: second };
}

/** A recipe as the app keeps it: flat, with its steps and ingredients tied to their sections. */
export function convertRecipeToLegacy(found: RecipeSearchDocument): Recipe {
  const document = withoutNulls(found);
  const tags = withoutNullsIn(document.tags);
  const lines = withoutNullsIn(document.ingredients).map(convertIngredient);
  const links = withoutNullsIn(document.steps);

  /** The last section that a step or ingredient matches is its own. */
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

/** The first recipe that a search has found; null when there is none. */
export function extractRecipeFromSearchResponse(response: RecipeSearchResponse | undefined): Recipe | null {
  const document = response?.hits?.hits?.[0]?._source;
  return document ? convertRecipeToLegacy(document as RecipeSearchDocument) : null;
}
