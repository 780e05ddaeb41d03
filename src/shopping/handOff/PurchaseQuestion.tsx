import { capitalize } from '@/base/text';
import { useTranslation } from '@/i18n/useTranslation';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  isOpen: boolean;
  platformName: string;
  /**
   * Called with the user's answer, or with false if the user dismisses the question. Called again with false when the
   * drawer has closed after an answer.
   */
  onAnswer: (wasBought: boolean) => void;
}

/** When the user returns from the shop, asks whether the ingredients were bought. The shop doesn't report this. */
export function PurchaseQuestion({ isOpen, platformName, onAnswer }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'basket' });
  const styles = useStyles();
  return (
    <DeprecatedDrawer
      isOpen={isOpen}
      isAutoOpened={true}
      onClosed={() => onAnswer(false)}
      size="medium"
      overflowSize="large"
      headerVariant="header3"
      title={capitalize(t('drawerTitle'))}
      buttons={[
        { text: t('drawerButton'), actionKey: 'empty', onPress: () => onAnswer(true) },
        { text: t('drawerSecondaryButton'), variant: 'text', color: 'text', onPress: () => onAnswer(false) },
      ]}
    >
      <Typography variant="title3" color="text" textAlign="center" style={styles.text}>
        {t('drawerDescription', { platformName })}
      </Typography>
    </DeprecatedDrawer>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ text: { paddingHorizontal: spacing.sm } }));
