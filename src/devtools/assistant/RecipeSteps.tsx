/*
 * Draws the sections of a recipe, a heading followed by numbered steps. For a step, `describeStep`
 * turns the timer, appliance and probe data into short texts, and `RecipeSteps` shows them as
 * chips below the step's text. Nothing is kept between renders: what appears depends on the props
 * and the shared card styles.
 */
import { View } from 'react-native';
import type { RecipeInstructionStep, RecipeSection } from '@/state/guidedCookingV2/document';
import { Typography } from '@/ui/design/theme/Typography';
import { useRecipeCardStyles } from './useRecipeCardStyles';

/** Returns the step's duration, its appliance setting and its probe's target temperature, if it has them. */
function describeStep(step: RecipeInstructionStep): string[] {
  const { appliance_instruction: appliance, probe_instruction: probe } = step;
  // A timer of 0 still wins over the estimate, because `??` skips only null and undefined. The
  // check of `minutes` below then leaves the chip out.
  const minutes = step.timer_minutes ?? step.estimated_time_minutes;
  const temperature = appliance?.parameters?.temperature_f;
  const target = probe?.parameters?.target_temp_f;
  // A setting of 350 gives "350°F". If the temperature is missing or 0, the function code takes
  // its place.
  const order = temperature ? `${temperature}°F` : appliance?.function_code;
  return [
    minutes ? `⏱ ${minutes}m` : '',
    [appliance?.device_category, order].filter(Boolean).join(' • '),
    target === undefined ? '' : `🌡 ${target}°F`,
  ].filter(Boolean);
}

export function RecipeSteps({ sections }: { sections: readonly RecipeSection[] }) {
  const styles = useRecipeCardStyles();
  return sections.map(({ section, steps }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two sections may have the same name
    <View key={index} style={styles.steps}>
      <Typography variant="caption1" color="textSecondary" style={styles.section}>
        {section}
      </Typography>
      {steps.map((step) => (
        <View key={step.step_number} style={styles.line}>
          <View style={styles.badge}>
            <Typography variant="caption1" mode="medium">
              {`${step.step_number}`}
            </Typography>
          </View>
          <View style={styles.stepBody}>
            <Typography variant="subheadline">{step.text}</Typography>
            <View style={styles.row}>
              {describeStep(step).map((text) => (
                <View key={text} style={styles.chip}>
                  <Typography variant="caption1">{text}</Typography>
                </View>
              ))}
            </View>
          </View>
        </View>
      ))}
    </View>
  ));
}
