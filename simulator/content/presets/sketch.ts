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

/** A choice of a preset tree, or with `results` the preset to which the choices above it lead. */
export interface PresetSketch {
  name: string;
  section?: Section;
  /** The names of its pictures: in a list, and large. */
  icon?: string;
  image?: string;
  /** Said of its section, where that has more to tell or is offered in another way. */
  display?: { hasInfo?: boolean; isCarousel?: boolean };
  data?: Record<string, unknown>;
  children?: PresetSketch[];
}

/** What a choice is, before what follows it. */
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

/** One number, or a range, in inches. */
export const thickness = measured('thickness', 'in');
/** In pounds. */
export const weight = measured('weight', 'lb');

/** Seconds. */
export const minutes = (count: number) => Math.round(count * 60);

export const timeRange = (min: number, max: number) => ({
  time_range: { min: minutes(min), max: minutes(max) },
});

/** The ways to have food done, in Fahrenheit, by how their pictures are named. */
export const meatLevels = [
  ['rare', 'Rare', 125],
  ['medrare', 'Medium Rare', 135],
  ['med', 'Medium', 145],
  ['medwell', 'Medium Well', 155],
  ['welldone', 'Well Done', 165],
] as const;
export const fishLevels = [
  ['medrare', 'Medium Rare', 120],
  ['med', 'Medium', 130],
  ['welldone', 'Well Done', 145],
] as const;

type Level = readonly [key: string, name: string, target: number];

interface Levels extends Choice {
  levels: readonly Level[];
  /** The food that the pictures show cut open. */
  picture: string;
  /** The chef's, by its key. */
  pick: string;
}

export const donenesses = (
  { levels, picture, pick, data, ...choice }: Levels,
  make: (target: number, index: number, name: string) => PresetSketch,
) =>
  levels.map(([key, name, target], index) =>
    doneness(
      name,
      {
        ...choice,
        image: `img_${picture}_${key}_03`,
        data: { ...data, target_temp: target, is_usda_approved: target >= 145, is_chef_pick: key === pick },
      },
      make(target, index, name),
    ),
  );
