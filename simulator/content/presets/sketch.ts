type Section =
  | 'category'
  | 'sub_category'
  | 'type'
  | 'cut'
  | 'prep'
  | 'freshness'
  | 'thickness'
  | 'cooking_method'
  | 'doneness'
  | 'amount'
  | 'weight'
  | 'cooking_appliance';

/**
 * A node in a preset tree. It is a choice or, at the end of a path of choices, the preset itself. Only presets have
 * `results` in their `data`.
 */
export interface PresetSketch {
  name: string;
  section?: Section;
  /** Names of the pictures. `icon` is for lists, `image` is larger. */
  icon?: string;
  image?: string;
  /** How the section with this choice is shown: with more information, or as a carousel. */
  display?: { hasInfo?: boolean; isCarousel?: boolean };
  data?: Record<string, unknown>;
  children?: PresetSketch[];
}

type Choice = Omit<PresetSketch, 'name' | 'section' | 'children'>;

const choose =
  (section: Section) =>
  (name: string, choice: Choice, ...children: PresetSketch[]): PresetSketch => ({
    name,
    section,
    ...choice,
    children,
  });

export const category = choose('category');
export const subCategory = choose('sub_category');
export const type = choose('type');
export const cut = choose('cut');
export const prep = choose('prep');
export const freshness = choose('freshness');
export const cookingMethod = choose('cooking_method');
export const cookingAppliance = choose('cooking_appliance');
export const doneness = choose('doneness');
export const amount = choose('amount');

export const results = (preset: object): PresetSketch => ({ name: 'results', data: { results: preset } });

const measured =
  (section: Section, unit: string) =>
  (value: number[], choice: Choice, ...children: PresetSketch[]): PresetSketch => ({
    ...choice,
    name: `${value.join(' - ')} ${unit}`,
    section,
    data: { ...choice.data, measurement: { unit, value } },
    children,
  });

/** A choice with one number or a range, in inches. */
export const thickness = measured('thickness', 'in');
/** A choice with one number or a range, in pounds. */
export const weight = measured('weight', 'lb');

/** Converts minutes to seconds. */
export const minutes = (count: number) => Math.round(count * 60);

export const timeRange = (min: number, max: number) => ({
  time_range: { min: minutes(min), max: minutes(max) },
});

/** Donenesses with their temperatures in °F. The keys are part of the pictures' names. */
export const meatDonenessLevels = [
  ['rare', 'Rare', 125],
  ['medrare', 'Medium Rare', 135],
  ['med', 'Medium', 145],
  ['medwell', 'Medium Well', 155],
  ['welldone', 'Well Done', 165],
] as const;
export const fishDonenessLevels = [
  ['medrare', 'Medium Rare', 120],
  ['med', 'Medium', 130],
  ['welldone', 'Well Done', 145],
] as const;

type Level = readonly [key: string, name: string, target: number];

interface Levels extends Choice {
  levels: readonly Level[];
  /** Name of the food in the pictures, which show it cut open. */
  picture: string;
  /** Key of the doneness that the chef recommends. */
  pick: string;
}

export const createDonenessChoices = (
  { levels, picture, pick, data, ...choice }: Levels,
  createPreset: (target: number, index: number, name: string) => PresetSketch,
) =>
  levels.map(([key, name, target], index) =>
    doneness(
      name,
      {
        ...choice,
        image: `img_${picture}_${key}_03`,
        data: { ...data, target_temp: target, is_usda_approved: target >= 145, is_chef_pick: key === pick },
      },
      createPreset(target, index, name),
    ),
  );
