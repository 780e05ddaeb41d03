import { memo } from 'react';
import { View } from 'react-native';
import type { TooltipId } from '@/state/tooltip/actions';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { Tag, type TagProps } from '@/ui/design/controls/Tag';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ImageWithBrightness } from '@/ui/shared/ImageWithBrightness';
import { Tooltip } from '@/ui/shared/tooltip/Tooltip';

interface PresetListItemProps {
  title: string;
  iconName?: IconName;
  /** Web address of a picture that replaces the icon. */
  iconUrl?: string;
  /** Tag above the title. */
  tag?: TagProps;
  description?: string;
  topRightIconName?: IconName;
  topRightText?: string;
  isHighlighted?: boolean;
  rightIconName?: IconName;
  /** Id of a hint that explains the right icon. It appears only once. */
  rightIconHint?: TooltipId;
  onPress?: () => void;
}

const ICON_SIZE = 32;

export const PresetListItem = memo(function PresetListItem({
  title,
  iconName,
  iconUrl,
  tag,
  description,
  topRightIconName,
  topRightText,
  isHighlighted = false,
  rightIconName,
  rightIconHint,
  onPress,
}: PresetListItemProps) {
  const lines = useLineLimit();
  const styles = useStyles({ isHighlighted });
  const rightIcon = rightIconName && <Icon name={rightIconName} />;
  return (
    <PressableBox onPress={onPress} style={styles.row}>
      <View style={styles.well}>
        {iconUrl ? (
          <ImageWithBrightness source={iconUrl} width={ICON_SIZE} height={ICON_SIZE} resizeMode="contain" />
        ) : (
          iconName && <Icon name={iconName} size={ICON_SIZE} />
        )}
      </View>
      <View style={styles.texts}>
        {tag && (
          <View style={styles.tag}>
            <Tag size="small" {...tag} />
          </View>
        )}
        <View style={styles.line}>
          <Typography
            variant={description ? 'title3' : 'title2'}
            mode={description ? 'regular' : 'medium'}
            color={isHighlighted ? 'textAccent' : 'textPrimary'}
            numberOfLines={lines(1)}
            style={styles.title}
          >
            {title}
          </Typography>
          {topRightIconName || topRightText ? (
            <View style={styles.hint}>
              {topRightIconName && <Icon name={topRightIconName} size={16} />}
              <Typography variant="footnote" color="textSecondary">
                {topRightText}
              </Typography>
            </View>
          ) : null}
        </View>
        {description ? (
          <Typography variant="subheadline" color="textSecondary">
            {description}
          </Typography>
        ) : null}
      </View>
      {rightIcon && rightIconHint ? (
        <Tooltip id={rightIconHint} isShownAtOnce={true}>
          {rightIcon}
        </Tooltip>
      ) : (
        rightIcon
      )}
    </PressableBox>
  );
});

const useStyles = makeStyles(({ colors, spacing }, { isHighlighted }: { isHighlighted: boolean }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.s,
    // Give other rows a transparent border, so that highlighting a row doesn't move its texts.
    ...border(0.5, 'solid', isHighlighted ? colors.borderAccent : 'transparent'),
    ...(isHighlighted && {
      backgroundColor: colors.surfaceAccentSecondary,
      borderRadius: spacing.radiiCornerRadius,
    }),
  },
  well: {
    width: spacing.xxl,
    height: spacing.xxl,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
    ...border(1, 'solid', colors.borderPrimary),
  },
  texts: { flex: 1 },
  tag: { alignSelf: 'flex-start' },
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: spacing.xs,
  },
  hint: { flexShrink: 0, flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  title: { flexShrink: 1, marginRight: 'auto' },
}));
