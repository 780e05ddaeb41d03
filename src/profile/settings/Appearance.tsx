import { memo } from 'react';
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { useThemeType } from '@/ui/design/theme/themeType';
import { type ThemeType, ThemeTypes } from '@/ui/design/tokens/names';
import { Card } from '@/ui/shared/contentCard/Card';
import { Header } from '@/ui/shared/screen/Header';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

export const Appearance = memo(function Appearance() {
  const { t } = useTranslation('screens', { keyPrefix: 'appearance' });
  const styles = useStyles();
  const { isLight, setTheme } = useThemeType();

  function choose(themeType: ThemeType) {
    setTheme(themeType);
    logClick(SCREENS.APP_APPEARANCE, {
      component_name: 'theme_card',
      component_content: themeType,
      feature_code: 'app_preferences',
    });
  }

  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
    >
      <Header
        type="secondary"
        title={t('themeSelection')}
        actionText={t(isLight ? 'light' : 'dark')}
        backColor="bgMain"
      />
      <Typography style={styles.text}>{t('adjustOverallAppearance')}</Typography>
      <View role="radiogroup" aria-label={t('themeSelection')} style={styles.cards}>
        {Object.values(ThemeTypes).map((themeType) => (
          <Card
            key={themeType}
            size="small"
            image={imageAssets.recipe}
            title={t(`${themeType}Theme`)}
            subtitle={t('appearance')}
            footer={<Footer themeType={themeType} />}
            themeOverride={themeType}
            isChosen={(themeType === ThemeTypes.LIGHT) === isLight}
            onPress={() => choose(themeType)}
          />
        ))}
      </View>
    </ViewWrapper>
  );
});

export function Footer({ themeType }: { themeType: ThemeType }) {
  const { t } = useTranslation('screens', { keyPrefix: 'appearance' });
  const styles = useStyles();
  return (
    <View style={styles.footer}>
      <DeprecatedIcon name="smart" size={16} color="text" themeOverride={themeType} />
      <Typography variant="caption" color="text" themeOverride={themeType} style={styles.caption}>
        {t('textAndIcons')}
      </Typography>
    </View>
  );
}

const useStyles = makeStyles(({ spacing, deviceInfo }) => ({
  text: { marginHorizontal: spacing.sm },
  cards: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    // On phones the two cards fill the width of the page, except for a small gap.
    justifyContent: deviceInfo.isTablet ? 'flex-start' : 'space-between',
    columnGap: spacing.s,
    rowGap: spacing.sm,
    margin: spacing.sm,
  },
  footer: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  caption: { flexShrink: 1 },
}));
