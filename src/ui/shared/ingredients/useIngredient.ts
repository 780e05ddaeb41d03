import { capitalize, removeParentheses } from '@/base/text';
import { useTranslation } from '@/i18n/useTranslation';
import type { RecipeIngredient } from '@/state/recipe/types';

export const IngredientItemVariantEnum = {
  /** For lists whose rows can be swiped away. */
  Swipe: 'swipe',
  CheckBox: 'checkBox',
  BulletPoint: 'bulletPoint',
  Underline: 'underline',
  /** Like BulletPoint, without bullets. */
  Normal: 'normal',
} as const;
export type IngredientItemVariant =
  (typeof IngredientItemVariantEnum)[keyof typeof IngredientItemVariantEnum];

/** The properties of an ingredient that a row shows. */
export type ListedIngredient = Partial<
  Pick<RecipeIngredient, 'name' | 'amount' | 'fraction' | 'unit' | 'unit_abbreviation' | 'additional_info'>
>;

interface Options {
  variant: IngredientItemVariant;
  ingredient: ListedIngredient;
}

const { Swipe, CheckBox, BulletPoint } = IngredientItemVariantEnum;
const BULLET = '• ';
const OPTIONAL_MARK = '(optional)';

/** Returns the texts of a row: the amount, which has its own column, and the ingredient. */
export function getIngredientTexts({ variant, ingredient }: Options, optionalText: string) {
  const { name = '', amount, fraction, unit, unit_abbreviation, additional_info: note } = ingredient;
  const unitText = unit_abbreviation || unit;
  const number = [amount, fraction].filter(Boolean).join(' ');
  const quantity = [number, unitText].some(Boolean) ? `${number} ${unitText ? `${unitText} ` : ''}` : '';
  const isOptional = Boolean(note?.includes('optional'));
  const bullet = variant === BulletPoint ? BULLET : '';
  const hasAmount = isOptional || quantity !== '';
  const title = capitalize(name);

  function write(): string {
    if (variant === Swipe) {
      const remark = note && ` (${removeParentheses(note)})`;
      return [BULLET, title, quantity && `, ${quantity}`, remark].join('');
    }
    if (variant === CheckBox) return [quantity, name, note && `, ${note}`].join('');
    // Leave out the word "optional", which the column for the amount already contains.
    const remark = note?.includes(OPTIONAL_MARK) ? note.replace(OPTIONAL_MARK, '').trim() : note;
    return [hasAmount ? '' : bullet, title, remark && `, ${remark}`].join('');
  }
  return {
    amount: hasAmount ? bullet + (isOptional ? optionalText : quantity) : '',
    ingredientString: write(),
  };
}

export function useIngredient(options: Options) {
  const { t } = useTranslation('components', { keyPrefix: 'ingredientItem' });
  return getIngredientTexts(options, t('optional'));
}
