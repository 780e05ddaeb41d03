import { capitalize } from '@/base/text';
import { useTranslation } from '@/i18n/useTranslation';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  isOpen: boolean;
  platformName: string;
  /** Putting the question away says no. It is also called when the drawer has gone down after an answer. */
  onAnswer: (wasBought: boolean) => void;
}

/** Asked after a visit to the shop, of which the app hears nothing else. */
export function PurchaseQuestion({ isOpen, platformName, onAnswer }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'basket' });
  const styles = useStyles();
  return (
    <DeprecatedDrawer
      isOpen={isOpen}
      isUnasked={true}
      onClosed={() => onAnswer(false)}
      size="medium"
      overflowSize="large"
      headerVariant="header3"
      title={capitalize(t('drawerTitle'))}
      buttons={[
        { text: t('drawerButton'), deed: 'empty', onPress: () => onAnswer(true) },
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
