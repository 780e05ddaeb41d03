import { Children, type ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { Icon } from '@/ui/design/controls/Icon';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Feature } from '@/ui/shared/Feature';
import { ProgressBar } from '@/ui/shared/progress/ProgressBar';

/** Seconds after the end of a cook in which it can still go on from here. Then the food is cold, or kept warm long since. */
export const SHOW_ADD_TIME_BUTTON_THRESHOLD = 600;

interface Props {
  /** What is said of the food. */
  children: ReactNode;
  /** The stretches of the cook, which are all done. */
  segments: readonly number[];
  /** Side by side, or below each other with large texts. Each fills its place with `fillingButton`. */
  buttons?: ReactNode;
  /** Lies over the whole card, out of the way of touches. */
  celebration?: ReactNode;
}

export const fillingButton = { flexGrow: 1 };

/** The card of a cook that is done. */
export function FinishedCard({ children, segments, buttons, celebration }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenKeepWarm' });
  const isLarge = useHasLargeTexts();
  const styles = useStyles({ isLarge });
  const row = Children.toArray(buttons);
  return (
    <View style={styles.card}>
      <View style={styles.top}>
        <Feature name="toafFavorites">
          <Button
            variant="tertiary"
            disabled={true}
            leftComponent={<Icon name="favoriteOff" color="textPrimary" />}
          >
            {t('save')}
          </Button>
        </Feature>
      </View>
      {children}
      <View style={styles.bottom}>
        <ProgressBar
          segments={segments}
          currentIndex={segments.length}
          currentProgress={1}
          text={t('done')}
          textColor="textPrimary"
        />
        {row.length > 0 && (
          <View style={styles.buttons}>
            {row.map((button, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a button is known by its place
              <View key={index} style={styles.button}>
                {button}
              </View>
            ))}
          </View>
        )}
      </View>
      {celebration ? <View style={styles.celebration}>{celebration}</View> : null}
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }, { isLarge }: { isLarge: boolean }) => ({
  card: {
    flex: 1,
    minHeight: 455,
    // Large texts need more.
    maxHeight: isLarge ? undefined : 595,
    justifyContent: 'space-between',
    gap: spacing.sm,
    padding: spacing.sm,
    overflow: 'hidden',
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
  },
  top: { minHeight: spacing.xl, alignItems: 'flex-end' },
  bottom: { gap: spacing.sm },
  buttons: { flexDirection: isLarge ? 'column' : 'row', gap: spacing.s },
  button: { flex: isLarge ? undefined : 1 },
  celebration: { position: 'absolute', inset: 0, pointerEvents: 'none' },
}));
