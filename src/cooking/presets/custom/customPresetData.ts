import { formatCookTime } from '@/i18n/formatCookTime';
import { i18n } from '@/i18n/i18n';

interface CookingStep {
  /** Displayed name of the cooking function. */
  cooking_method: string;
  /** In seconds. */
  cooking_time: number;
  /** In °F. */
  temperature: number;
  fan_level: string;
}

export interface CustomPreset {
  id: string;
  name: string;
  /** The file name of a preset icon. */
  icon: string;
  is_pined: boolean;
  /** One cooking function, or two that run one after the other. */
  cooking_data: readonly CookingStep[];
}

const run = (cooking_method: string, cooking_time: number): CookingStep => ({
  cooking_method,
  cooking_time,
  temperature: 350,
  fan_level: 'Low',
});
const bake = run('Bake', 600);

/** Custom presets of an oven. Users can't create any yet, so everyone has these. */
export const customPresets: readonly CustomPreset[] = [
  { id: 'i', name: 'Chicken Breast', icon: 'ico_pu_05.png', is_pined: true, cooking_data: [bake] },
  {
    id: 'j',
    name: 'Filet Mignon',
    icon: 'ico_me_be_st_filetmignon_01.png',
    is_pined: true,
    cooking_data: [bake],
  },
  {
    id: 'k',
    name: 'Cremini',
    icon: 'ico_vg_mu_cremini_05.png',
    is_pined: false,
    cooking_data: [bake, run('Air Fry', 200)],
  },
  { id: 'l', name: 'Ziti', icon: 'ico_pa_ziti_05.png', is_pined: false, cooking_data: [bake] },
  {
    id: 'm',
    name: 'Poblano',
    icon: 'ico_vg_pp_poblano_05.png',
    is_pined: false,
    cooking_data: [bake, run('Air Fry', 300)],
  },
  { id: 'n', name: 'Hard Boiled', icon: 'ico_eg_hardboil_05.png', is_pined: false, cooking_data: [bake] },
  { id: 'o', name: 'Broccoli', icon: 'ico_vg_broccoli_05.png', is_pined: false, cooking_data: [bake] },
  { id: 'p', name: 'Lamb Burger', icon: 'ico_me_la_o_brg_01.png', is_pined: false, cooking_data: [bake] },
  { id: 'q', name: 'Flounder', icon: 'ico_sf_fi_flounder_05.png', is_pined: false, cooking_data: [bake] },
];

/** Converts a temperature from °F to the user's unit. */
type ToDisplayValue = (fahrenheit: number) => number;

export function getCustomPresetDescription(
  steps: readonly CookingStep[],
  toDisplayValue: ToDisplayValue = (fahrenheit) => fahrenheit,
): string {
  const t = i18n.bind('screens', 'customPresets');
  const [first, second] = steps;
  if (!first || steps.length > 2) return '';
  if (!second) {
    return t('oneFunction', {
      method: first.cooking_method,
      temp: toDisplayValue(first.temperature),
      time: formatCookTime(first.cooking_time),
      fanLevel: first.fan_level,
    });
  }
  return t('twoFunctions', {
    first: first.cooking_method,
    second: second.cooking_method,
    time: formatCookTime(first.cooking_time + second.cooking_time),
  });
}
