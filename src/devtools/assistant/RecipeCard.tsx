/*
 * Turns the JSON text of a recipe into a card. `parse` splits the text into the recipe and the
 * extractor's output; if that fails, the raw text is shown instead. From there, two versions of
 * the recipe are in use: `normalizeRecipe` prepares one for `Head` and `RecipeContent`, while the
 * parsed one goes to the Save callback and to `NodeOutputs`. Sections without content are left
 * out.
 */
import { memo, type ReactNode, useMemo } from 'react';
import { ScrollView, View } from 'react-native';
import { isRecord } from '@/base/isRecord';
import { useTranslation } from '@/i18n/useTranslation';
import type { RecipeDocument, RecipeIngredient } from '@/state/guidedCookingV2/document';
import { normalizeRecipe } from '@/state/guidedCookingV2/normalizeRecipe';
import { Button } from '@/ui/design/controls/Button';
import { Typography } from '@/ui/design/theme/Typography';
import { parseDuration, splitText } from './formats';
import { NodeOutputs } from './NodeOutputs';
import { RecipeSteps } from './RecipeSteps';
import { useRecipeCardStyles } from './useRecipeCardStyles';

interface Props {
  /** Recipe document as JSON. */
  rawJson: string;
  /**
   * If this is empty, `NodeOutputs` leaves out the tab for it.
   */
  transcriptContent?: string;
  /** Receives the recipe document without `extractor_output`. Without this callback, the card has no Save button. */
  onSaveRecipe?: (recipe: object) => void;
  isSavingRecipe?: boolean;
}

/** Separates the recipe from `extractor_output`. Returns undefined if the text isn't a JSON object. */
function parse(rawJson: string) {
  try {
    // `JSON.parse` throws on empty or incomplete text. The `catch` turns that into undefined, so
    // the card falls back to the raw text.
    const document: unknown = JSON.parse(rawJson);
    // Valid JSON needn't be an object: the text `5` parses without an error, but has no members to
    // show.
    if (!isRecord(document)) return undefined;
    // Taking `extractor_output` out here keeps it out of what is saved and out of the inferrer's
    // tab.
    const { extractor_output, ...recipe } = document;
    return { recipe, extractorOutput: extractor_output };
  } catch {
    return undefined;
  }
}

/**
 * `JSON.stringify(undefined)` returns undefined instead of a string, but `NodeOutputs` expects
 * strings. The empty string appears there as '-'. A null value is written as `null`.
 */
const write = (value: unknown) => (value === undefined ? '' : JSON.stringify(value, null, 2));

/** Shows a recipe that the assistant has written. */
export const RecipeCard = memo(function RecipeCard(props: Props) {
  const { rawJson, transcriptContent = '', onSaveRecipe, isSavingRecipe = false } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'recipeAgentCard' });
  const styles = useRecipeCardStyles();
  // Parses again only if the text changes. The hook has to stay above the early return, because
  // React needs the same hooks in the same order at each render.
  const parsed = useMemo(() => parse(rawJson), [rawJson]);
  if (!parsed) {
    return (
      <ScrollView nestedScrollEnabled={true} style={styles.raw}>
        <Typography variant="caption1" style={styles.monospaced}>
          {splitText(rawJson)}
        </Typography>
      </ScrollView>
    );
  }

  // The components below rely on this step: they spread and measure lists such as `recipeCategory`
  // and `keywords` without checking that they exist.
  const recipe = normalizeRecipe(parsed.recipe);
  // The attribution is optional. Without an author, its whole block is left out.
  const author = recipe['torvel:source_attribution']?.original_author;
  return (
    <View>
      <Head recipe={recipe} />
      <RecipeContent recipe={recipe} />
      {author ? (
        <View style={styles.block}>
          <Typography variant="caption1" color="textSecondary" textAlign="center" style={styles.italic}>
            {t('recipeBy', { author })}
          </Typography>
        </View>
      ) : null}
      {onSaveRecipe && (
        <View style={styles.block}>
          <Button variant="primary" disabled={isSavingRecipe} onPress={() => onSaveRecipe(parsed.recipe)}>
            {t('saveRecipe')}
          </Button>
        </View>
      )}
      <NodeOutputs
        outputs={{
          transcript: transcriptContent,
          extractor: write(parsed.extractorOutput),
          inferrer: write(parsed.recipe),
        }}
      />
    </View>
  );
});

function Chip({ children }: { children: string }) {
  const styles = useRecipeCardStyles();
  return (
    <View style={styles.chip}>
      <Typography variant="caption1">{children}</Typography>
    </View>
  );
}

function Head({ recipe }: { recipe: RecipeDocument }) {
  const { t } = useTranslation('screens', { keyPrefix: 'recipeAgentCard' });
  const styles = useRecipeCardStyles();
  // Categories and cuisines share one row. Empty labels are removed here, duplicates at rendering,
  // because the label is the key: ['Dinner', ''] and ['Italian', 'Dinner'] become the chips Dinner
  // and Italian.
  const tags = [...recipe.recipeCategory, ...recipe.recipeCuisine].filter(Boolean);
  // Pairs of a label and a value. The label is also the key of its box, so the four translations
  // have to differ.
  const facts = [
    [t('prep'), parseDuration(recipe.prepTime)],
    [t('cook'), parseDuration(recipe.cookTime)],
    [t('total'), parseDuration(recipe.totalTime)],
    [t('yield'), recipe.recipeYield || '-'],
  ] as const;
  return (
    <View style={styles.first}>
      <Typography role="heading" aria-level={2} variant="title2">
        {recipe.name}
      </Typography>
      {recipe.description ? (
        <Typography variant="subheadline" color="textSecondary">
          {recipe.description}
        </Typography>
      ) : null}
      {[tags, recipe.keywords].map(
        (labels, index) =>
          labels.length > 0 && (
            // biome-ignore lint/suspicious/noArrayIndexKey: there are always the same two rows
            <View key={index} style={styles.row}>
              {[...new Set(labels)].map((label) => (
                <Chip key={label}>{label}</Chip>
              ))}
            </View>
          ),
      )}
      <View style={styles.boxes}>
        {facts.map(([name, value]) => (
          <View key={name} style={styles.box}>
            <Typography variant="caption1" color="textSecondary">
              {name}
            </Typography>
            <Typography variant="subheadline" mode="medium" textAlign="center">
              {value}
            </Typography>
          </View>
        ))}
      </View>
    </View>
  );
}

interface BlockProps {
  title: string;
  /** Whether the assistant has guessed the content. It is then marked as such. */
  isGuessed?: boolean;
  children: ReactNode;
}

/**
 * Gives the sections of `RecipeContent` the same heading and frame. Tips, nutrition and allergens
 * are marked as guessed; ingredients, instructions and equipment aren't.
 */
function Block({ title, isGuessed = false, children }: BlockProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'recipeAgentCard' });
  const styles = useRecipeCardStyles();
  return (
    <View style={styles.block}>
      <View style={styles.row}>
        <Typography role="heading" aria-level={3} variant="body" mode="medium">
          {title}
        </Typography>
        {isGuessed && <Chip>{t('aiLabel')}</Chip>}
      </View>
      {children}
    </View>
  );
}

/**
 * A missing amount or unit leaves no stray space: 2 and 'cups' give '2 cups', 2 without a unit
 * gives '2'.
 */
function Ingredient({ ingredient: { amount, unit, item, optional } }: { ingredient: RecipeIngredient }) {
  const { t } = useTranslation('screens', { keyPrefix: 'recipeAgentCard' });
  const styles = useRecipeCardStyles();
  return (
    <View style={styles.line}>
      <Typography variant="subheadline" mode="medium" style={styles.amount}>
        {[amount, unit].filter(Boolean).join(' ')}
      </Typography>
      <View style={[styles.row, styles.fill]}>
        <Typography variant="subheadline">{item}</Typography>
        {optional && (
          <View style={styles.outlined}>
            <Typography variant="caption1" color="textSecondary">
              {t('optional')}
            </Typography>
          </View>
        )}
      </View>
    </View>
  );
}

/**
 * Each row holds the key of the translated label, the member of `estimated_values` and the unit
 * put after the number. The order here is the order on the card. Calories have no unit, so 250
 * stays '250', while 12 of protein becomes '12g'.
 */
const nutrients = [
  ['cal', 'calories', ''],
  ['protein', 'protein_g', 'g'],
  ['carbs', 'carbohydrates_g', 'g'],
  ['fat', 'fat_g', 'g'],
  ['fiber', 'fiber_g', 'g'],
  ['sugar', 'sugar_g', 'g'],
] as const;

function RecipeContent({ recipe }: { recipe: RecipeDocument }) {
  const { t } = useTranslation('screens', { keyPrefix: 'recipeAgentCard' });
  const styles = useRecipeCardStyles();
  const ingredients = recipe['torvel:ingredients'];
  const sections = recipe['torvel:instructions'];
  const equipment = recipe['torvel:equipment'];
  // The assistant's tips replace the recipe's own; the two lists aren't merged. An empty list also
  // counts as present, so it hides the section even if `torvel:tips` has entries.
  const tips = recipe['torvel:ai']?.tips ?? recipe['torvel:tips'];
  // Without estimated values, the nutrition section is left out. A single undefined value is
  // skipped, but 0 is shown, for example as '0g'. The heading adds the yield if there is one, as
  // in 'Nutrition · 4 servings'.
  const values = recipe['torvel:nutrition']?.ai?.estimated_values;
  // Missing allergens count as an empty list, which hides the section. Repeated names are shown
  // once, because the name is the key.
  const allergens = recipe['torvel:dietary_info']?.allergens ?? [];
  // The index is the key, because the assistant may use an id twice. The order of the rows never changes.
  return (
    <>
      {ingredients.length > 0 && (
        <Block title={t('ingredients')}>
          {ingredients.map((ingredient, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: see above
            <Ingredient key={index} ingredient={ingredient} />
          ))}
        </Block>
      )}
      {sections.length > 0 && (
        <Block title={t('instructions')}>
          <RecipeSteps sections={sections} />
        </Block>
      )}
      {equipment.length > 0 && (
        <Block title={t('equipment')}>
          {equipment.map(({ item }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: see above
            <Typography key={index} variant="subheadline">
              {`• ${item}`}
            </Typography>
          ))}
        </Block>
      )}
      {tips.length > 0 && (
        <Block title={t('tips')} isGuessed={true}>
          {tips.map((tip, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: see above
            <View key={index} style={styles.line}>
              <Typography variant="subheadline" aria-hidden={true}>
                💡
              </Typography>
              <Typography variant="subheadline" style={styles.fill}>
                {tip}
              </Typography>
            </View>
          ))}
        </Block>
      )}
      {values && (
        <Block title={[t('nutrition'), recipe.recipeYield].filter(Boolean).join(' · ')} isGuessed={true}>
          <View style={styles.boxes}>
            {nutrients.map(
              ([name, member, unit]) =>
                values[member] !== undefined && (
                  <View key={name} style={[styles.box, styles.third]}>
                    <Typography variant="subheadline" mode="medium">{`${values[member]}${unit}`}</Typography>
                    <Typography variant="caption1" color="textSecondary">
                      {t(name)}
                    </Typography>
                  </View>
                ),
            )}
          </View>
        </Block>
      )}
      {allergens.length > 0 && (
        <Block title={t('allergens')} isGuessed={true}>
          <View style={styles.row}>
            {[...new Set(allergens)].map((allergen) => (
              <Chip key={allergen}>{allergen}</Chip>
            ))}
          </View>
        </Block>
      )}
    </>
  );
}
