import { memo } from 'react';
import { ScrollView } from 'react-native';
import { ApplianceCardContainer } from '@/cookControl/appliances/ApplianceCardContainer';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { sortedDeviceIdsSelector } from '@/state/device/selectors';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

/** The whole kitchen: a card for each appliance. */
export const CookControlMain = memo(function CookControlMain() {
  const { t } = useTranslation('screens', { keyPrefix: 'cookControl' });
  const styles = useStyles();
  const ids = useAppSelector(sortedDeviceIdsSelector);
  return (
    <ViewWrapper
      navBar={<NavBar title={t('appliances')} hasBorderBottom={false} />}
      hasPaddingForChildren={false}
      isScrollable={false}
    >
      <ScrollView contentContainerStyle={styles.list}>
        {ids.map((id) => (
          <ApplianceCardContainer key={id} deviceId={id} />
        ))}
      </ScrollView>
    </ViewWrapper>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  list: { gap: spacing.s, padding: spacing.sm },
}));
