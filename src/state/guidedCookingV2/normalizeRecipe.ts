import { isDefined } from '@/base/isDefined';
import { isRecord } from '@/base/isRecord';
import type {
  ApplianceParameters,
  ProbeParameters,
  RecipeDocument,
  RecipeIngredient,
  RecipeInstructionStep,
  RecipeSection,
} from './document';

type Reader<Value> = (value: unknown) => Value;

const UNTITLED = 'Untitled recipe';

/** Reads a text. Several texts in a list are joined with line breaks. */
function text(value: unknown): string | undefined {
  if (Array.isArray(value)) return value.map(text).filter(Boolean).join('\n') || undefined;
  if (typeof value === 'number') return String(value);
  return typeof value === 'string' ? value : undefined;
}

function number(value: unknown): number | undefined {
  const read = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof read === 'number' && Number.isFinite(read) ? read : undefined;
}

const flag: Reader<boolean | undefined> = (value) => (typeof value === 'boolean' ? value : undefined);

const textOrNumber: Reader<string | number | undefined> = (value) =>
  typeof value === 'number' ? number(value) : text(value);

/** Reads a list. A single value becomes a list with one item, and unreadable items are left out. */
const list =
  <Item>(read: Reader<Item | undefined>): Reader<Item[]> =>
  (value) =>
    (Array.isArray(value) ? value : [value]).map(read).filter(isDefined);

const texts = list(text);

type Shape = Record<string, Reader<unknown>>;
type Fields<Of extends Shape> = { [Name in keyof Of]: ReturnType<Of[Name]> };

const fields =
  <Of extends Shape>(shape: Of): Reader<Fields<Of> | undefined> =>
  (value) => {
    if (!isRecord(value)) return undefined;
    const read = Object.entries(shape).map(([name, reader]) => [name, reader(value[name])]);
    return Object.fromEntries(read.filter(([, member]) => member !== undefined));
  };

/** Reads an object. If the value is only a text, it becomes the field `name`. */
const fieldsOrText =
  <Of extends Shape>(name: keyof Of & string, shape: Of): Reader<Fields<Of> | undefined> =>
  (value) =>
    fields(shape)(typeof value === 'string' ? { [name]: value } : value);

const applianceParameters: Reader<ApplianceParameters | undefined> = fields({
  final_step: number,
  cooking_method: text,
  cooking_time: number,
  temp_level: textOrNumber,
  pressure_level: text,
  release_type: text,
  preheat: flag,
  temperature_f: number,
  temperature_c: number,
  duration_minutes: number,
  time_minutes: number,
  shade_level: textOrNumber,
  is_bagel: flag,
  is_frozen: flag,
  rack_position: text,
  convection: flag,
  keep_warm: flag,
});

const orEmpty =
  (read: Reader<string | undefined>): Reader<string> =>
  (value) =>
    read(value) ?? '';

const probeParameters: Reader<ProbeParameters | undefined> = fields({
  final_step: number,
  cooking_method: text,
  target_temp: number,
  target_temp_f: number,
  remove_temp: number,
  remove_temp_f: number,
  rest_time: number,
  doneness: text,
  cooking_state_notifications: list(fields({ notification_category: orEmpty(text), percent: number })),
  notifications: list(fields({ notification_category: orEmpty(text), trigger_temp_f: number })),
});

const step: Reader<RecipeInstructionStep | undefined> = fieldsOrText('text', {
  step_number: (value) => number(value) ?? 0,
  name: orEmpty(text),
  text: orEmpty(text),
  estimated_time_minutes: number,
  timer_minutes: number,
  ingredient_ids: texts,
  tips: texts,
  ai: fields({ tips: texts }),
  appliance_instruction: fields({
    instruction_type: text,
    device_category: text,
    function_code: text,
    appliance_code: text,
    parameters: applianceParameters,
  }),
  probe_instruction: fields({ instruction_type: text, parameters: probeParameters }),
  step_instruction: fields({
    instruction_type: text,
    parameters: fields({ timer: list(number), notification: fields({ title: text, body: text }) }),
  }),
  cooking_session_end: flag,
});

const sections = list(fields({ section: orEmpty(text), steps: list(step) }));

/**
 * Numbers the steps from 1 through the whole recipe, as guided cooking requires. Authors may skip numbers or start
 * again in each section. Step numbers in `final_step` are changed accordingly.
 */
function inOrder(written: RecipeSection[]): RecipeSection[] {
  const places = new Map<string, number>();
  let count = 0;
  for (const [index, { steps }] of written.entries()) {
    for (const { step_number } of steps) {
      count += 1;
      for (const key of [`${index}/${step_number}`, `${step_number}`]) {
        if (!places.has(key)) places.set(key, count);
      }
    }
  }
  count = 0;
  return written.map(({ section, steps }, index) => {
    const move = <Instruction extends { parameters?: { final_step?: number } }>(instruction: Instruction) => {
      const last = instruction.parameters?.final_step;
      if (last === undefined) return instruction;
      const final_step = places.get(`${index}/${last}`) ?? places.get(`${last}`) ?? last;
      return { ...instruction, parameters: { ...instruction.parameters, final_step } };
    };
    return {
      section,
      steps: steps.map(({ appliance_instruction, probe_instruction, ...rest }) => {
        count += 1;
        return {
          ...rest,
          step_number: count,
          ...(appliance_instruction && { appliance_instruction: move(appliance_instruction) }),
          ...(probe_instruction && { probe_instruction: move(probe_instruction) }),
        };
      }),
    };
  });
}

/** Reads a list of words. The words may also be in one text, separated by commas. */
const words: Reader<string[]> = (value) =>
  texts(value)
    .flatMap((part) => part.split(','))
    .map((word) => word.trim())
    .filter(Boolean);

const namedIngredient = fieldsOrText('item', {
  id: orEmpty(text),
  item: orEmpty(text),
  amount: text,
  unit: text,
  preparation: text,
  notes: text,
  optional: flag,
});

const ingredient: Reader<RecipeIngredient | undefined> = (value) => {
  const read = namedIngredient(value);
  return read && { ...read, id: read.id || read.item };
};

const document = fields({
  name: (value) => text(value)?.trim() || UNTITLED,
  description: text,
  // Recipes from websites may have an object with the picture's address instead of the address itself.
  image: list((value) => text(isRecord(value) ? value.url : value)),
  prepTime: text,
  cookTime: text,
  totalTime: text,
  recipeYield: text,
  recipeCategory: texts,
  recipeCuisine: texts,
  keywords: words,
  'torvel:ingredients': list(ingredient),
  'torvel:instructions': (value) => inOrder(sections(value)),
  'torvel:equipment': list(fieldsOrText('item', { item: orEmpty(text) })),
  'torvel:nutrition': fields({
    ai: fields({
      estimated_values: fields({
        calories: number,
        protein_g: number,
        carbohydrates_g: number,
        fat_g: number,
        fiber_g: number,
        sugar_g: number,
      }),
    }),
  }),
  'torvel:tips': texts,
  'torvel:ai': fields({ tips: (value) => (isDefined(value) && value !== null ? texts(value) : undefined) }),
  'torvel:dietary_info': fields({ tags: texts, allergens: texts }),
  'torvel:source_attribution': fields({ original_author: text }),
});

const known = new WeakMap<object, RecipeDocument>();

/**
 * Converts a recipe document into the form that the app uses. Documents written by people or AI assistants may lack
 * fields, or contain a text instead of a list. The original document isn't changed.
 */
export function normalizeRecipe(written: unknown): RecipeDocument {
  const source = isRecord(written) ? written : {};
  let recipe = known.get(source);
  if (!recipe) {
    recipe = document(source) as RecipeDocument;
    known.set(source, recipe);
    known.set(recipe, recipe);
  }
  return recipe;
}
