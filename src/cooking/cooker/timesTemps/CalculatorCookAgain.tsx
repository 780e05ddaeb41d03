/*
 * Draws a card for an earlier cook, with the preset's picture and name above two short details.
 * The exported component takes the name and picture from the result and has
 * getCalculatorCookAgainData turn the earlier choices into two texts with icons. It hands both to
 * an inner card, which does the layout and leaves out a detail whose text is empty. A press
 * anywhere on the card body calls onPress without arguments, so the caller must remember which
 * cook the card stands for.
 */
import { memo, useMemo } from 'react';
import { View } from 'react-native';
import { createAndResizeImageUrl } from '@/cloud/graphql/media/images';
import { useTranslation } from '@/i18n/useTranslation';
import type { CalculatorAppTree, CalculatorNodeResult } from '@/state/calculator/types';
import { PRESSED_OPACITY } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { Avatar } from '@/ui/design/legacy/avatar/Avatar';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';
import { Typography } from '@/ui/design/theme/Typography';
import { type CookAgainIcon, type CookAgainLine, getCalculatorCookAgainData } from './cookAgain';

interface Props {
  results: CalculatorNodeResult | undefined;
  selectedNodes: readonly CalculatorAppTree[];
  modelNumber?: string;
  onPress: () => void;
}

/** Card that offers an earlier preset cook again. */
export const CalculatorCookAgain = memo(function CalculatorCookAgain({
  results,
  selectedNodes,
  modelNumber = '',
  onPress,
}: Props) {
  // The defaults cover a missing result as well as a result without options, so the title is then
  // an empty string rather than undefined.
  const { name = '', icon = '' } = results?.result_options ?? {};
  // The texts are derived again when the model number or the array of choices changes. The
  // comparison is by reference, so a changed list must come as a new array.
  const line = useMemo(
    () => getCalculatorCookAgainData({ modelNumber, selectedNodes }),
    [modelNumber, selectedNodes],
  );
  const picture = { uri: createAndResizeImageUrl({ fileName: icon, size: '128' }) };
  return <CookAgainCard {...line} title={name} icon={picture} onPress={onPress} />;
});

/**
 * Adds what comes from the preset's result to the two details that come from the choices.
 */
interface CardProps extends CookAgainLine {
  title: string;
  icon: { uri: string };
  onPress: () => void;
}

const SMALL_ICON = 16;

/**
 * The rest parameter collects the four fields of CookAgainLine, so they stay apart from the title
 * and the picture.
 */
function CookAgainCard({ title, icon, onPress, ...line }: CardProps) {
  const styles = useStyles({ growth: useTextScale() });
  const lines = useLineLimit();
  const { t } = useTranslation('screens', { keyPrefix: 'cookingHistory' });
  return (
    <View style={styles.frame}>
      <PressableOpacity activeOpacity={PRESSED_OPACITY} onPress={onPress} style={styles.body}>
        <View>
          <Avatar icon={icon} backgroundColor="scrim" shadow={false} />
        </View>
        <View style={styles.texts}>
          <Typography
            variant="overline"
            color="lowEmphasis"
            numberOfLines={lines(1)}
            style={styles.uppercase}
          >
            {t('button1')}
          </Typography>
          <Typography variant="body2" color="text" numberOfLines={lines(1) > 1 ? undefined : 1}>
            {title}
          </Typography>
          <View style={styles.line}>
            <Detail text={line.leftDescription} icon={line.leftIcon} />
            <Detail text={line.rightDescription} icon={line.rightIcon} />
          </View>
        </View>
      </PressableOpacity>
    </View>
  );
}

/**
 * The type of the icon decides how it is drawn: a string is the name of a built-in icon, and an
 * object holds the address of a picture.
 */
function Detail({ text, icon }: { text: string; icon: CookAgainIcon }) {
  // The styles used here don't depend on growth, so 1 is enough.
  const styles = useStyles({ growth: 1 });
  // Without a text the icon is dropped too. The check comes after useStyles because hooks must run
  // in the same order on each render.
  if (!text) return null;
  return (
    <View style={styles.detail}>
      {typeof icon === 'string' ? (
        <DeprecatedIcon name={icon} size={SMALL_ICON} color="lowEmphasis" />
      ) : (
        <ThemeImage source={icon} width={SMALL_ICON} height={SMALL_ICON} resizeMode="contain" />
      )}
      <Typography variant="caption" color="lowEmphasis" numberOfLines={1} style={styles.detailText}>
        {text}
      </Typography>
    </View>
  );
}

const useStyles = makeStyles(
  ({ colors, deviceInfo, dimensions, spacing }, { growth }: { growth: number }) => {
    // Tablets get half of the scaled length. If scaledWidth returns 600, the card is 300 wide on a
    // tablet and 600 on a phone.
    const scaled = (length: number) => dimensions.scaledWidth(length) / (deviceInfo.isTablet ? 2 : 1);
    return {
      frame: { borderRadius: 4, ...border(0.5, 'solid', colors.borderPrimary) },
      body: {
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        width: scaled(324),
        minHeight: scaled(92) * growth,
        paddingHorizontal: spacing.sm,
        borderRadius: spacing.sm,
        backgroundColor: colors.bgContent,
      },
      texts: { flex: 1, gap: spacing.xs },
      uppercase: { textTransform: 'uppercase' },
      line: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.s },
      detail: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
      detailText: { flexShrink: 1 },
    };
  },
);
