import { memo } from 'react';
import { View } from 'react-native';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ImageWithBrightness } from '@/ui/shared/ImageWithBrightness';
import { getCardFrame } from './cardFrame';

interface CardMediumProps {
  iconName?: IconName;
  /** Web address of a picture that replaces the icon. */
  iconUrl?: string;
  text?: string;
  onPress?: () => void;
}

const ICON_SIZE = 24;

/** A small card for a row that scrolls sideways: a picture with a short text below it. */
export const CardMedium = memo(function CardMedium({ iconName, iconUrl, text, onPress }: CardMediumProps) {
  const styles = useStyles();
  const lines = useLineLimit();
  return (
    <PressableBox onPress={onPress} style={styles.card}>
      {/* Reserve the picture's space, so that the text doesn't move when the picture loads. */}
      <View style={styles.picture}>
        {iconUrl ? (
          <ImageWithBrightness source={iconUrl} width={ICON_SIZE} height={ICON_SIZE} resizeMode="contain" />
        ) : (
          iconName && <Icon name={iconName} size={ICON_SIZE} color="textPrimary" />
        )}
      </View>
      <Typography mode="regular" color="textPrimary" numberOfLines={lines(2)} style={styles.text}>
        {text}
      </Typography>
    </PressableBox>
  );
});

const useStyles = makeStyles((theme) => ({
  card: { ...getCardFrame(theme), alignSelf: 'flex-start', alignItems: 'flex-start' },
  picture: { width: ICON_SIZE, height: ICON_SIZE },
  text: { minWidth: 112, maxWidth: 150 },
}));
