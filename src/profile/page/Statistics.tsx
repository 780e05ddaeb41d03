import { ScrollView, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';
import type { ViewedProfile } from './useViewedProfile';

const PROFILE_STAT_LABEL_WIDTH = 84;
const CIRCLE_SIZE = 64;

interface Statistic {
  label: string;
  value: number | AnyIconName;
}

function useStatistics(profile: Partial<ViewedProfile>): Statistic[] {
  const { t } = useTranslation('common', { keyPrefix: 'deviceCategoryName' });
  const { num_recipes_cooked = 0, recipes_rated = 0 } = profile;
  return [
    { label: 'Recipes Cooked', value: num_recipes_cooked },
    ...(profile.is_smart_cooker_owner ? [{ label: t('SC'), value: 'smartCooker' } as const] : []),
    ...(profile.is_smart_thermometer_owner ? [{ label: t('ST'), value: 'thermometer' } as const] : []),
    { label: 'Recipes Rated', value: recipes_rated },
  ];
}

/** Shows how many recipes the user has cooked and rated, and which appliances they own. */
export function Statistics({ profile }: { profile: Partial<ViewedProfile> }) {
  const styles = useStyles();
  const statistics = useStatistics(profile);
  const entries = statistics.map(({ label, value }) => (
    <View key={label} accessible={true} style={styles.entry}>
      <View style={styles.circle}>
        {typeof value === 'number' ? (
          <Typography variant="h5" color="text" maxFontSizeMultiplier={1.5}>
            {value}
          </Typography>
        ) : (
          <DeprecatedIcon name={value} size={32} color="text" />
        )}
      </View>
      <Typography variant="caption" color="text" textAlign="center">
        {label}
      </Typography>
    </View>
  ));
  const width = PROFILE_STAT_LABEL_WIDTH + deprecatedTheme.dark.spacing.m;
  const isWide = statistics.length * width > deprecatedVars.deviceWidth;
  return isWide ? (
    <ScrollView
      horizontal={true}
      showsHorizontalScrollIndicator={false}
      style={styles.frame}
      contentContainerStyle={styles.scrolling}
    >
      {entries}
    </ScrollView>
  ) : (
    <View style={[styles.frame, styles.spread]}>{entries}</View>
  );
}

const useStyles = makeStyles(({ colors, spacing: { m, s, sm } }) => ({
  frame: {
    flexGrow: 0,
    borderTopWidth: 0.5,
    borderBottomWidth: 0.5,
    borderColor: colors.borderPrimary,
    backgroundColor: colors.bgContent,
  },
  scrolling: { gap: m, paddingHorizontal: m, paddingVertical: sm },
  spread: { flexDirection: 'row', justifyContent: 'space-evenly', paddingVertical: sm },
  entry: { width: PROFILE_STAT_LABEL_WIDTH, alignItems: 'center', gap: s },
  circle: {
    width: CIRCLE_SIZE,
    height: CIRCLE_SIZE,
    borderRadius: CIRCLE_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.bgMain,
  },
}));
