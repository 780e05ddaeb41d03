/*
 * Tells the user that a search has found nothing and what to try next. The parent passes the
 * suggestion and runs it when it is pressed. This component keeps no state, and its other texts
 * are translations.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

/**
 * Keys of the translated tips, in the order in which they are shown. `as const` keeps them as
 * literal types, so they can be checked as translation keys.
 */
const INSTRUCTIONS = ['noResultsInstructions1', 'noResultsInstructions2', 'noResultsInstructions3'] as const;

interface Props {
  /** What the user may have meant. Empty if there is no suggestion. */
  suggestedText: string;
  /**
   * Gets no text, because the parent already knows the suggestion it passed.
   */
  onSuggestionClick: () => void;
}

/**
 * With an empty `suggestedText`, the whole block is left out, together with its introduction and
 * its line.
 */
export function NoResults({ suggestedText, onSuggestionClick }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'calculatorSearch' });
  const styles = useStyles();
  return (
    <View style={styles.panel}>
      <Typography role="heading" variant="title3" style={styles.part}>
        {t('noResultsTitle')}
      </Typography>
      {suggestedText ? (
        <View style={[styles.part, styles.suggestion]}>
          <Typography>{t('noResultsSuggestionTitle')}</Typography>
          <PressableOpacity onPress={onSuggestionClick} hitSlop={HIT_SLOP}>
            <Typography color="textAccent">{suggestedText}</Typography>
          </PressableOpacity>
        </View>
      ) : null}
      <Typography>{t('noResultsInstructionsTitle')}</Typography>
      <View>
        {INSTRUCTIONS.map((key) => (
          <View key={key} style={styles.line}>
            <Typography>•</Typography>
            <Typography color="textSecondary" style={styles.text}>
              {t(key)}
            </Typography>
          </View>
        ))}
      </View>
    </View>
  );
}

/**
 * `part` draws the line below the title and below the suggestion. `text` takes the width beside
 * the bullet, so a long tip wraps there and not under the bullet.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  panel: { gap: spacing.sm },
  part: { paddingBottom: spacing.sm, borderBottomWidth: 0.5, borderBottomColor: colors.borderPrimary },
  suggestion: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.xs },
  line: { flexDirection: 'row', gap: spacing.s },
  text: { flex: 1 },
}));
