/*
 * Loads the steps of one device's cook through useCookSteps and draws them as a list inside a
 * drawer. The title is passed as the drawer's handle component, apart from the list, so it gets
 * its translation and styles from its own hooks.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { DrawerBase } from '@/ui/design/controls/drawer/DrawerBase';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CookStepListItem } from './CookStepListItem';
import { useCookSteps } from './useCookSteps';

export const CookStepsDrawer = memo(function CookStepsDrawer({ deviceId }: DialogProps['CookStepsDrawer']) {
  const { cookSteps } = useCookSteps({ deviceId });
  const styles = useStyles();
  // Titles serve as React keys, so the steps of one cook must have different titles.
  return (
    <DrawerBase handleComponent={Title}>
      <View style={styles.steps}>
        {cookSteps.map((step) => (
          <CookStepListItem key={step.title} {...step} />
        ))}
      </View>
    </DrawerBase>
  );
});

/** The title stays in place when the steps are scrolled. */
function Title() {
  const { t } = useTranslation('components', { keyPrefix: 'cookSteps' });
  const styles = useStyles();
  return (
    <Typography role="heading" variant="title1" textAlign="center" style={styles.title}>
      {t('title')}
    </Typography>
  );
}

/**
 * The safe area inset is added to the bottom padding to keep the last step clear of the screen's
 * edge.
 */
const useStyles = makeStyles(({ safeAreaInsets, spacing }) => ({
  title: { paddingTop: spacing.ml, paddingHorizontal: spacing.xl, paddingBottom: spacing.sm },
  steps: { gap: spacing.s, paddingHorizontal: spacing.sm, paddingBottom: safeAreaInsets.bottom + spacing.sm },
}));
