/*
 * Shows a row of cards for the cooks that `useOtherActiveSessions` finds, and nothing if there are
 * none. On a wide screen the cards are always visible; on a narrow one they are under a header
 * that opens and closes them. Pressing a card logs the click and navigates to the same kind of
 * page for that card's probe. The row lies over the bottom edge of its parent, so it takes no
 * space in the layout.
 */
import { memo, useState } from 'react';
import { ScrollView, View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { AnimatedAccordionIcon } from '@/ui/design/controls/AnimatedAccordionIcon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useBreakpointValue } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';
import { MinimizedProbeCard } from './MinimizedProbeCard';
import { type OtherActiveSession, useOtherActiveSessions } from './useOtherActiveSessions';

/**
 * Passed on as a whole to `useOtherActiveSessions`, which leaves out the current probe and the
 * cooks of other devices.
 */
interface Props {
  currentProbeAddress: string;
  deviceId: string;
}

/**
 * The delay equals the duration of `fadeOut`. If one card replaces another, the new one starts to
 * appear when the old one has gone, and is fully visible after 200 + 350 = 550 ms.
 */
const fadeIn = FadeIn.duration(350).delay(200);
const fadeOut = FadeOut.duration(200);

/** Cards for the hub's other cooks, at the bottom of the screen. Pressing a card opens its page. */
export const MultipleActiveCookRow = memo(function MultipleActiveCookRow(props: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const { navigate } = useAppNavigation();
  const { otherActiveSessions, otherActiveSessionsCount: count } = useOtherActiveSessions(props);
  // Matters for the narrow layout alone. The state outlives a moment without other cooks, because
  // the component stays mounted when it returns null.
  const [isExpanded, setExpanded] = useState(false);
  const isWide = useBreakpointValue({ base: false, md: true });
  const styles = useStyles({ isWide });
  // Must stay below the hooks: React needs the same hooks in the same order at each render, and
  // the count can change between renders.
  if (count === 0) return null;

  // The session's id goes into the log but not into the route. The page is therefore opened for
  // the probe and isn't tied to this session.
  function show({ sessionId, deviceId, probeAddress }: OtherActiveSession) {
    logClick(SCREENS.THERMOMETER_ACTIVE_COOK, {
      component_name: ComponentNames.switch_probe,
      feature_code: 'active_cook',
      component_content_id: sessionId,
    });
    navigate(SCREENS.THERMOMETER_ACTIVE_COOK, { deviceId, probeAddress });
  }

  // Shared by both layouts. The key is the session and not the probe, so a new cook on the same
  // probe gets a new card, which fades in.
  const cards = (
    <ScrollView horizontal={true} showsHorizontalScrollIndicator={false} contentContainerStyle={styles.cards}>
      {otherActiveSessions.map((session) => (
        <Animated.View key={session.sessionId} entering={fadeIn} exiting={fadeOut}>
          <MinimizedProbeCard {...session} onPress={() => show(session)} />
        </Animated.View>
      ))}
    </ScrollView>
  );
  // There is no header here, so `isExpanded` has no effect.
  if (isWide) return <View style={styles.row}>{cards}</View>;
  return (
    <View style={styles.row}>
      <PressableOpacity
        aria-expanded={isExpanded}
        onPress={() => setExpanded(!isExpanded)}
        style={styles.header}
      >
        <Typography variant="body" mode="medium" color="textSecondary" style={styles.headerText}>
          <Trans
            t={t}
            i18nKey="viewOtherActiveCooks"
            values={{ count }}
            components={[<Typography key="count" color="textPrimary" />]}
          />
        </Typography>
        <AnimatedAccordionIcon isExpanded={isExpanded} iconSize={16} iconColor="textPrimary" />
      </PressableOpacity>
      <CollapsibleView isOpen={isExpanded}>
        <View style={styles.belowHeader}>{cards}</View>
      </CollapsibleView>
    </View>
  );
});

const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }, { isWide }: { isWide: boolean }) => {
  // Also the lower limit of the bottom padding, which grows if the safe area needs more: with a
  // padding of 12 and an inset of 34 it is 34, with an inset of 0 it is 12.
  const paddingTop = isWide ? spacing.s : spacing.sm;
  // The wide row has square corners and the colour of the oven background; the narrow one looks
  // like a card that rises from the edge.
  const corner = isWide ? 0 : spacing.radiiCornerRadius;
  return {
    row: {
      position: 'absolute',
      bottom: 0,
      width: '100%',
      paddingTop,
      paddingBottom: Math.max(paddingTop, safeAreaInsets.bottom),
      borderTopLeftRadius: corner,
      borderTopRightRadius: corner,
      backgroundColor: isWide ? colors.surfaceOvenBackground : colors.surfacePrimaryCard,
    },
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing.s,
      paddingHorizontal: spacing.sm,
    },
    headerText: { flexShrink: 1 },
    belowHeader: { paddingTop: spacing.sm },
    cards: { gap: spacing.s, paddingHorizontal: spacing.sm },
  };
});
