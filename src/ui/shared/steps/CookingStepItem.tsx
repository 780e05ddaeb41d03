import { memo } from 'react';
import { Animated, View } from 'react-native';
import { AnimatedAccordionIcon } from '@/ui/design/controls/AnimatedAccordionIcon';
import { getHiddenProps } from '@/ui/design/controls/drawer/inertProps';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { useCollapsible } from './useCollapsible';

export interface CookingStep {
  title: string;
  value?: string;
  subItems?: readonly { title: string; value: string }[];
}

interface CookingStepItemProps {
  step: CookingStep;
  isLastItem: boolean;
}

/** One step of a cook. Its details can be collapsed. */
export const CookingStepItem = memo(function CookingStepItem({
  step: { title, value, subItems = [] },
  isLastItem,
}: CookingStepItemProps) {
  const lines = useLineLimit();
  const { isExpanded, toggle, detailsStyle, measure } = useCollapsible();
  const hasSubItems = subItems.length > 0;
  const styles = useStyles({ isWrapping: lines(1) > 1 });
  return (
    <View style={styles.item}>
      <View style={styles.timeline}>
        <View style={styles.dot} />
        {!isLastItem && <View style={styles.bar} />}
      </View>
      <View style={styles.card}>
        <PressableOpacity
          activeOpacity={1}
          aria-expanded={hasSubItems ? isExpanded : undefined}
          onPress={hasSubItems ? toggle : undefined}
          // Keep a header with details in one row, so that the chevron stays beside the title.
          style={[styles.header, !hasSubItems && styles.wrapping]}
        >
          <Typography variant="title3" color="textPrimary" numberOfLines={lines(2)} style={styles.title}>
            {title}
          </Typography>
          {hasSubItems && <AnimatedAccordionIcon isExpanded={isExpanded} />}
          {!hasSubItems && value ? (
            <Typography color="textSecondary" style={styles.value}>
              {value}
            </Typography>
          ) : null}
        </PressableOpacity>
        {hasSubItems && (
          <Animated.View {...getHiddenProps(!isExpanded)} style={[styles.details, detailsStyle]}>
            <View onLayout={({ nativeEvent }) => measure(nativeEvent.layout.height)} style={styles.subItems}>
              {subItems.map((item, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: a detail is identified by its position
                <View key={index} style={[styles.header, styles.wrapping]}>
                  <Typography color="textSecondary" style={styles.title}>
                    {item.title}
                  </Typography>
                  <Typography color="textSecondary" style={styles.value}>
                    {item.value}
                  </Typography>
                </View>
              ))}
            </View>
          </Animated.View>
        )}
      </View>
    </View>
  );
});

const useStyles = makeStyles(({ colors, spacing }, { isWrapping }: { isWrapping: boolean }) => ({
  item: { flexDirection: 'row', gap: 12 },
  timeline: { alignItems: 'center', width: spacing.xs },
  dot: {
    width: spacing.xs,
    height: spacing.xs,
    borderRadius: spacing.xs / 2,
    backgroundColor: colors.surfaceAccentOpacity50,
  },
  bar: { flex: 1, width: 2, backgroundColor: colors.surfaceAccentOpacity50 },
  card: {
    flex: 1,
    marginBottom: spacing.s,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfaceSecondaryCard,
  },
  header: {
    minHeight: spacing.massive,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: spacing.s,
    paddingVertical: spacing.s,
    paddingHorizontal: spacing.sm,
  },
  /** With large texts, put the value below the title, because it doesn't fit beside it. */
  wrapping: { flexWrap: isWrapping ? 'wrap' : 'nowrap' },
  title: { flexShrink: 1 },
  value: { flexShrink: 0 },
  details: { overflow: 'hidden' },
  subItems: { position: 'absolute', top: 0, width: '100%' },
}));
