import { memo } from 'react';
import { ScrollView } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Header } from '@/ui/shared/screen/Header';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useAppVersionLabel } from './useAppVersionLabel';

export const AboutApp = memo(function AboutApp() {
  const { t } = useTranslation('screens', { keyPrefix: 'aboutApp' });
  const styles = useStyles();
  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
      isScrollable={false}
    >
      <Header type="secondary" title={t('version')} actionText={useAppVersionLabel()} backColor="bgMain" />
      <Header type="tertiary" title={t('cookWithConfidence')} backColor="bgMain" />
      <ScrollView style={styles.scroll} contentContainerStyle={styles.text}>
        <Typography>{t('description')}</Typography>
      </ScrollView>
    </ViewWrapper>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  scroll: { flex: 1 },
  text: { paddingHorizontal: spacing.sm, paddingBottom: spacing.m },
}));
