/*
 * Shows quick picks as a horizontal strip of cards with a title above and a divider below. The
 * parent supplies the picks and says whether they are the household's own, which decides the
 * title, its icon and the logged context together. A press is logged first and then passed to the
 * parent as a path, so this component keeps no selection of its own.
 */
import { memo } from 'react';
import { ScrollView, View } from 'react-native';
import Animated, { FadeInUp } from 'react-native-reanimated';
import { resizeIcon } from '@/cloud/graphql/media/images';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { Icon } from '@/ui/design/controls/Icon';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { CardMedium } from '@/ui/shared/cards/CardMedium';
import type { QuickPick } from '../quickPicks';

const FADE_MS = 500;

interface Props {
  quickPicks: readonly QuickPick[];
  /** Whether all quick picks come from the household's own cooks. Otherwise they include popular foods. */
  showUserPicks: boolean;
  /**
   * While this is false, the cards get no iconUrl and show only their names. PresetsList turns it
   * on after its first paint.
   */
  hasPictures: boolean;
  /** Called with the path of the food. */
  onItemPress: (path: string) => void;
}

/** Shows the foods that this household cooks most, or else popular ones. */
export const QuickPicks = memo(function QuickPicks({
  quickPicks,
  showUserPicks,
  hasPictures,
  onItemPress,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const styles = useStyles();
  // The hooks must stay above this return. Picks can arrive in a later render, and React needs the
  // same hooks in the same order each time.
  if (quickPicks.length === 0) return null;
  // Logs the visible name but hands on the path, because the path is what identifies a food in the
  // preset tree.
  const press = ({ path, name }: QuickPick) => {
    logClick(SCREENS.PRESETS, {
      feature_code: 'times_temps',
      screen_context: showUserPicks ? 'your_picks' : 'quick_picks',
      component_name: 'preset_quick_pick',
      component_content: name,
    });
    onItemPress(path);
  };
  // The key joins the paths of the picks. A different set or order of picks therefore mounts a new
  // strip, which fades in again and starts at its first card, while a change of hasPictures alone
  // keeps the strip and its scroll position.
  return (
    // The quick picks need no exit animation, because the whole level fades out.
    <Animated.View
      key={quickPicks.map(({ path }) => path).join()}
      entering={FadeInUp.duration(FADE_MS)}
      style={styles.strip}
    >
      <View style={styles.title}>
        {showUserPicks ? (
          <Icon name="cleanup" size={16} color="primary" />
        ) : (
          <Icon name="cautionFlashOn" size={16} color="textPrimary" />
        )}
        <Typography role="heading" aria-level={2} variant="title3" style={commonStyles.shrinks}>
          {t(showUserPicks ? 'yourPicks' : 'quickPicks')}
        </Typography>
      </View>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.cards}>
        {quickPicks.map((pick) => (
          <CardMedium
            key={pick.path}
            text={pick.name}
            iconUrl={hasPictures ? resizeIcon(pick.icon) : undefined}
            onPress={() => press(pick)}
          />
        ))}
      </ScrollView>
      <View style={styles.divider} />
    </Animated.View>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  strip: { gap: spacing.s },
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, paddingHorizontal: spacing.sm },
  cards: { gap: spacing.s, paddingHorizontal: spacing.sm },
  divider: {
    height: 0.5,
    marginTop: spacing.s,
    marginHorizontal: spacing.sm,
    backgroundColor: colors.borderPrimary,
  },
}));
