/*
 * Draws the outer card of a running cook in one of two layouts: a cover picture for guided cooks
 * that have a photo, and a plain panel for the rest. Both layouts share the same press props and
 * status area, so they behave alike. The title, device name and icon come from
 * `useCommonProgress`, while the store tells whether the cook is ending. The caller supplies the
 * status content.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { useAppSelector } from '@/state/access/hooks';
import { getCookId, isCookEndingSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { Card } from '@/ui/shared/contentCard/Card';
import { useCommonProgress } from './useCommonProgress';

export interface ProgressCardProps {
  process: CookProcess;
  /**
   * Receives the same `process` object that the card was given.
   */
  handleSelectCard: (process: CookProcess) => void;
  /** Current time in ms. Undefined while no clock runs. */
  timestamp?: number;
}

/**
 * The frame takes no `timestamp`, as it shows no time itself. Anything that ticks has to come in
 * through `bottomComponent`.
 */
interface CommonProgressCardProps extends Omit<ProgressCardProps, 'timestamp'> {
  /** Shown at the bottom. Says what the appliance is doing. */
  bottomComponent?: ReactNode;
}

/** Frame for the card of a running cook. The whole card is one button. */
export const CommonProgressCard = memo(function CommonProgressCard({
  process,
  handleSelectCard,
  bottomComponent,
}: CommonProgressCardProps) {
  const { title, deviceName, icon } = useCommonProgress({ process });
  const { colors } = useTheme();
  const styles = useStyles();
  const lines = useLineLimit();
  const isEnding = useAppSelector((state) => isCookEndingSelector(state, { sessionId: getCookId(process) }));
  // Shared by both layouts. While the cook is ending, `onPress` stays set and `aria-busy` tells
  // assistive technology that work is going on.
  const press = { onPress: () => handleSelectCard(process), activeOpacity: 1, 'aria-busy': isEnding };
  // The spinner joins the caller's status instead of replacing it. The wrapper with `flex: 1`
  // takes the free width, which leaves the spinner at the end of the row.
  const status = isEnding ? (
    <View style={styles.ending}>
      <View style={styles.status}>{bottomComponent}</View>
      <Spinner color={colors.textPrimary} />
    </View>
  ) : (
    bottomComponent
  );
  // Both conditions matter: a guided cook with a missing or empty photo falls through to the panel
  // below.
  if (process.type === COOKING_CATEGORY.GUIDED_COOKING && process.coverPhoto) {
    return (
      <PressableBox {...press} style={styles.cover}>
        <Card
          variant="cover"
          size="large"
          image={{ uri: resizedImageUrl({ imageUrl: process.coverPhoto }) }}
          title={title}
          subtitle={deviceName}
        >
          {status}
        </Card>
      </PressableBox>
    );
  }
  // The box around the icon is drawn even without an icon, so the names start at the same place on
  // every panel.
  return (
    <PressableBox {...press} style={styles.panel}>
      <View style={styles.top}>
        <View style={styles.appliance}>{icon && <Icon name={icon} size={20} />}</View>
        <View style={styles.names}>
          <Typography variant="footnote" color="textSecondary" numberOfLines={lines(1)}>
            {deviceName}
          </Typography>
          <Typography variant="title3" mode="medium" color="textPrimary" numberOfLines={lines(1)}>
            {title}
          </Typography>
        </View>
      </View>
      {status}
    </PressableBox>
  );
});

/**
 * Width before scaling; `scaledWidth` adapts it to the screen.
 */
const WIDTH = 327;
/**
 * Leaves 6 on each side of the icon, whose size is 20.
 */
const APPLIANCE_SIZE = 32;

const useStyles = makeStyles(({ colors, spacing, dimensions, deviceInfo }) => {
  // The panel's minimum height follows from this scaled width. With a width of 327 it is about 192
  // on a phone (327 / 1.7) and about 156 on a tablet (327 / 2.1). Being a minimum, it lets longer
  // content make the panel higher.
  const width = dimensions.scaledWidth(WIDTH);
  return {
    panel: {
      width,
      minHeight: width / (deviceInfo.isTablet ? 2.1 : 1.7),
      flexGrow: 1,
      justifyContent: 'space-between',
      gap: spacing.sm,
      padding: spacing.sm,
      borderRadius: spacing.radiiCornerRadius,
      backgroundColor: colors.surfacePrimaryCard,
      ...border(0.5, 'solid', colors.borderPrimary),
    },
    // Makes the card as high as the other cards in its row.
    cover: { flexDirection: 'row', flexGrow: 1 },
    top: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
    appliance: {
      width: APPLIANCE_SIZE,
      height: APPLIANCE_SIZE,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: spacing.s,
      ...border(0.5, 'solid', colors.borderPrimary),
    },
    names: { flex: 1 },
    ending: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
    status: { flex: 1 },
  };
});
