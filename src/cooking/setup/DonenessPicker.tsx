import { memo } from 'react';
import { View } from 'react-native';
import { newResizedImageUrl } from '@/cloud/graphql/media/images';
import { useTranslation } from '@/i18n/useTranslation';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { Tag } from '@/ui/design/controls/Tag';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { Picker } from '@/ui/shared/pickers/Picker';

export interface DonenessOption {
  name: string;
  /** In °F. */
  temp: number;
  /** Its address. */
  image?: string;
  isChefsPick?: boolean;
  isUsdaApproved?: boolean;
}

interface Props {
  donenessOptions: readonly DonenessOption[];
  selectedDonenessIndex: number;
  onChangeDoneness: (index: number) => void;
  accessibilityLabel: string;
}

const WHEEL_WIDTH = 240;

/** How well done a food shall be: each level with its picture and its temperature. */
export const DonenessPicker = memo(function DonenessPicker({
  donenessOptions,
  selectedDonenessIndex,
  onChangeDoneness,
  accessibilityLabel,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'donenessPicker' });
  const { breakpoints } = useTheme();
  const { toDisplayValue } = useTemperatureConverter();
  const styles = useStyles();
  const { image, temp = 0, isChefsPick, isUsdaApproved } = donenessOptions[selectedDonenessIndex] ?? {};
  const look = { hasBorder: true, color: 'surfacePrimaryCard' } as const;
  return (
    <View style={styles.picker}>
      {image ? (
        <StyledImage
          source={{ uri: newResizedImageUrl({ imageUrl: image }) }}
          resizeMode="contain"
          transition={400}
          style={styles.image}
        />
      ) : null}
      <Typography
        variant={breakpoints.selectBreakpointValue({ base: 'largeTitle', md: 'largeNumber' })}
        mode="medium"
      >
        {`${toDisplayValue(temp)}°`}
      </Typography>
      <View style={styles.tags}>
        {isUsdaApproved && (
          <Tag {...look} title={t('usda')} leftIcon={{ name: 'checkMark', color: 'surfaceAccent' }} />
        )}
        {isChefsPick && (
          <Tag {...look} title={t('chefsPick')} leftIcon={{ name: 'chef' }} contentColor="textAccent" />
        )}
      </View>
      <Picker
        items={donenessOptions.map(({ name }) => name)}
        selectedIndex={selectedDonenessIndex}
        onValueChange={onChangeDoneness}
        pickerWidth={WHEEL_WIDTH}
        accessibilityLabel={accessibilityLabel}
      />
    </View>
  );
});

const useStyles = makeStyles(({ dimensions, spacing, breakpoints }) => ({
  picker: { alignItems: 'center', gap: spacing.s },
  image: {
    width: dimensions.scaledWidth(275),
    height: breakpoints.selectBreakpointValue({ base: 80, md: 100 }),
  },
  tags: { flexDirection: 'row', gap: spacing.s, minHeight: spacing.ml },
}));
