/*
 * Tells the user that the preparation steps could not be loaded and offers a retry. It holds no
 * state: pressing the retry calls the parent, which replaces this view once its own loading state
 * changes.
 */
import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { AlertText } from '@/ui/design/controls/AlertText';
import { PageError } from '@/ui/design/controls/PageError';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { MIN_TOUCH_SIZE } from '@/ui/design/tokens/touch';

interface Props {
  /**
   * Starts the fetch again. It returns nothing to wait for, so progress or another failure has to
   * reach the user through the parent's state.
   */
  refetchInstructions: () => void;
}

export const CookInstructionsError = memo(function CookInstructionsError({ refetchInstructions }: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'cookInstructionsDrawer' });
  const styles = useStyles();
  return (
    <DrawerScrollView contentContainerStyle={styles.content}>
      <PageError />
      <AlertText variant="caption" color="text" textAlign="center">
        {t('error')}
      </AlertText>
      <PressableOpacity onPress={refetchInstructions} style={styles.retry}>
        <Typography variant="caption" color="primary" textAlign="center">
          {t('tryAgain')}
        </Typography>
      </PressableOpacity>
      <Typography variant="caption" color="text" textAlign="center">
        {t('problemPersists')}
      </Typography>
    </DrawerScrollView>
  );
});

/**
 * The retry is a short line of caption text, so `minHeight` enlarges the area that can be touched,
 * and `justifyContent` keeps the text in its middle.
 */
const useStyles = makeStyles(({ spacing }) => ({
  content: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
  retry: {
    alignSelf: 'center',
    justifyContent: 'center',
    minHeight: MIN_TOUCH_SIZE,
    paddingHorizontal: spacing.sm,
  },
}));
