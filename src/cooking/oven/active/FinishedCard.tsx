import { Children, type ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { Icon } from '@/ui/design/controls/Icon';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Feature } from '@/ui/shared/Feature';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { ProgressBar } from '@/ui/shared/progress/ProgressBar';
import type { useJoinCook } from './useJoinCook';

/**
 * For how long after a cook's end the app offers to continue it, in seconds. Later, the food is cold or has been kept
 * warm.
 */
export const SHOW_ADD_TIME_BUTTON_THRESHOLD = 600;

interface Props {
  /** Texts about the finished food. */
  children: ReactNode;
  /** Relative lengths of the progress bar's segments, which are all complete. */
  segments: readonly number[];
  people: ReturnType<typeof useJoinCook>;
  /**
   * Buttons at the bottom of the card for users who take part in the cook. They are side by side or, with large texts,
   * stacked. Give each the style `fillingButton`. Other users only see a button to join the cook, if they may join.
   */
  buttons?: ReactNode;
  /** Animation that covers the whole card. Touches pass through it. */
  celebration?: ReactNode;
}

export const fillingButton = { flexGrow: 1 };

export function FinishedCard({ children, segments, people, buttons, celebration }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenKeepWarm' });
  const isLarge = useHasLargeTexts();
  const styles = useStyles({ isLarge });
  const { isJoined, mayJoin, isLoadingPeople, joinButton, isJoining } = people;
  const join = mayJoin && <LoadingButton {...joinButton} isLoading={isJoining} style={fillingButton} />;
  const row = isLoadingPeople ? [] : Children.toArray(join || (isJoined && buttons));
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
              // biome-ignore lint/suspicious/noArrayIndexKey: buttons are identified by their position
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
