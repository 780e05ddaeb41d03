/*
 * Arranges choices as cards in rows, with as many columns as fit the measured width. Each node
 * becomes a card whose press returns the node, and a card for the scale goes in front if the first
 * node has a scale amount. The cards are then cut into rows, and the chef's tag is placed above
 * the recommended one. Nothing is drawn until the first layout has reported a width.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import Animated, { ZoomIn } from 'react-native-reanimated';
import { resizeIcon } from '@/cloud/graphql/media/images';
import { useTranslation } from '@/i18n/useTranslation';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { Avatar, type AvatarProps } from '@/ui/design/legacy/avatar/Avatar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import { hyphenateName } from './hyphenateName';

const CARD_WIDTH = 80;
const ZOOM_MS = 500;

/**
 * What a card needs for drawing. The scale's card has no node behind it, so both kinds are brought
 * into this form.
 */
interface Card {
  key: string;
  name: string;
  icon: AvatarProps['icon'];
  text?: string;
  isChefPick?: boolean;
  onPress: () => void;
}

interface Props {
  nodes: readonly CalculatorAppTree[];
  onNodePress: (node: CalculatorAppTree) => void;
  onScalePress: () => void;
}

/** The choices of a section as cards. If they are amounts, the cooker's scale can select one. */
export function RegularSection({ nodes, onNodePress, onScalePress }: Props) {
  // Cards widen with the text. CalculatorCard computes the same product for its own style, and the
  // two must agree or the columns and the tag's offset would no longer match the cards.
  const cardWidth = CARD_WIDTH * useTextScale();
  const styles = useStyles({ cardWidth });
  const { t } = useTranslation('components', { keyPrefix: 'scaleDrawer' });
  const [width, setWidth] = useState(0);
  // A width of 360 gives 4 columns of 80, or 3 of 120 at a text scale of 1.5. The minimum of 1
  // avoids a division by zero below, as the width starts at 0.
  const columns = Math.max(1, Math.floor(width / cardWidth));

  const cards: Card[] = nodes.map((node) => ({
    key: node.node_id,
    name: node.name,
    icon: node.icon ? { uri: resizeIcon(node.icon) } : undefined,
    text: node.display_text,
    isChefPick: node.data?.is_chef_pick,
    onPress: () => onNodePress(node),
  }));
  // Must run before the search for the recommended card, because the extra card moves the others
  // along by one.
  if (nodes[0]?.data?.scale_amount) {
    cards.unshift({ key: 'scale', name: t('title'), icon: 'scale', onPress: onScalePress });
  }
  // The first recommended card gets the tag. If there is none, the index is -1.
  const pick = cards.findIndex(({ isChefPick }) => isChefPick);
  // With 4 columns, index 5 is in row 1 and the tag is moved right by one card width. An index of
  // -1 gives row -1, which matches no row, so no tag is drawn.
  const pickRow = Math.floor(pick / columns);
  // Six cards in 4 columns make two rows, of 4 and 2 cards.
  const rows = Array.from({ length: Math.ceil(cards.length / columns) }, (_, row) =>
    cards.slice(row * columns, (row + 1) * columns),
  );
  return (
    <View style={styles.section}>
      <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        {width > 0 &&
          rows.map((row, index) => (
            <View key={row[0]?.key}>
              {index === pickRow && (
                <View style={[styles.tag, { marginLeft: (pick % columns) * cardWidth }]}>
                  <DeprecatedTag variant="outlined" capitalize={false}>
                    {t('screens:presets.chefPick')}
                  </DeprecatedTag>
                </View>
              )}
              <View style={styles.row}>
                {row.map(({ key, ...card }) => (
                  <CalculatorCard key={key} {...card} />
                ))}
              </View>
            </View>
          ))}
      </View>
    </View>
  );
}

/**
 * Draws a single card. The text goes along as a subtext when there is also an icon, and the
 * recommended card gets a border in the primary colour.
 */
const CalculatorCard = memo(function CalculatorCard({
  name,
  icon,
  text,
  isChefPick = false,
  onPress,
}: Omit<Card, 'key'>) {
  const styles = useStyles({ cardWidth: CARD_WIDTH * useTextScale() });
  const lines = useLineLimit();
  return (
    <Animated.View entering={ZoomIn.duration(ZOOM_MS)}>
      <PressableOpacity activeOpacity={1} accessibilityLabel={name} onPress={onPress} style={styles.card}>
        <View>
          <Avatar
            icon={icon}
            text={text}
            subText={icon ? text : undefined}
            subTextColor="text"
            rounded={false}
            // Only set a colour for icons, because pictures have their own colours.
            color={typeof icon === 'object' ? undefined : 'text'}
            backgroundColor="bgContent"
            borderColor={isChefPick ? 'primary' : 'borderPrimary'}
          />
        </View>
        <Typography variant="overline" color="text" textAlign="center" numberOfLines={lines(3)}>
          {hyphenateName(name)}
        </Typography>
      </PressableOpacity>
    </Animated.View>
  );
});

const useStyles = makeStyles(({ spacing }, { cardWidth }: { cardWidth: number }) => ({
  section: { paddingHorizontal: spacing.s },
  tag: { alignSelf: 'flex-start', paddingLeft: spacing.s, paddingBottom: spacing.xs },
  row: { flexDirection: 'row' },
  card: {
    width: cardWidth,
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.xs,
    paddingBottom: spacing.sm,
  },
}));
