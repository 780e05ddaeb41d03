import { memo } from 'react';
import { View } from 'react-native';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getCardFrame } from './cardFrame';

export interface CardSetting {
  icon?: IconProps;
  /** Accessibility name of an icon without a title. */
  iconLabel?: string;
  title?: string;
  isWideText?: boolean;
}

interface SettingCardProps {
  title?: string;
  settings?: readonly CardSetting[];
  backgroundColor?: ColorName;
  onPress?: () => void;
}

/** A cooking method with its temperature, time and fan in a row. */
export const SettingCard = memo(function SettingCard({
  title,
  settings = [],
  backgroundColor = 'surfacePrimaryCard',
  onPress,
}: SettingCardProps) {
  const styles = useStyles({ backgroundColor, textGrowth: useTextScale() });
  return (
    <PressableOpacity onPress={onPress} disabled={!onPress} style={styles.card}>
      <Typography color="textPrimary" style={styles.title}>
        {title}
      </Typography>
      <View style={styles.settings}>
        {settings.map((setting, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a setting is identified by its position
          <View key={index} style={styles.setting}>
            {setting.icon && (
              <View role={setting.iconLabel ? 'img' : undefined} aria-label={setting.iconLabel}>
                <Icon size={20} {...setting.icon} />
              </View>
            )}
            {setting.title ? (
              <Typography
                variant="callout"
                color="textPrimary"
                style={setting.isWideText ? styles.wideText : styles.text}
              >
                {setting.title}
              </Typography>
            ) : null}
          </View>
        ))}
      </View>
    </PressableOpacity>
  );
});

interface Look {
  backgroundColor: ColorName;
  textGrowth: number;
}

const useStyles = makeStyles((theme, { backgroundColor, textGrowth }: Look) => ({
  card: {
    ...getCardFrame(theme, backgroundColor),
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
  },
  title: { flex: 1 },
  settings: {
    minWidth: 216,
    maxWidth: '70%',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    // With enlarged texts, the settings need several lines. Align them to the left, so that they form columns.
    justifyContent: textGrowth > 1 ? 'flex-start' : 'space-between',
    columnGap: textGrowth > 1 ? theme.spacing.s : 0,
  },
  setting: { minWidth: 20, flexDirection: 'row', alignItems: 'center', gap: theme.spacing.xs },
  // Temperatures are wider in languages with a space before the degree sign. Keep them on one line.
  text: { minWidth: 48 * textGrowth },
  wideText: { width: 68 * textGrowth },
}));
