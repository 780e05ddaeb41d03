import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { AlertText } from '@/ui/design/controls/AlertText';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { IconButton } from '@/ui/shared/buttons/IconButton';
import { getCardFrame } from '@/ui/shared/cards/cardFrame';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';
import type { CookChoice } from './cookChoices';

interface Props {
  title: string;
  items: readonly CookChoice[];
  loading: boolean;
  /** Whether the request for the items has failed. The card then shows an error while the app tries again. */
  hasFailed?: boolean;
  /** Opens the page with all items. */
  onPress: () => void;
  onItemPress: (id: string) => void;
}

const placeholders: readonly CookChoice[] = ['1', '2', '3', '4', '5', '6'].map((id) => ({ id, title: ' ' }));

/** Card with the first few ways to start a cook, and a button that shows all. */
export const LandingCard = memo(function LandingCard({
  title,
  items,
  loading,
  hasFailed = false,
  onPress,
  onItemPress,
}: Props) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const { deviceInfo } = useTheme();
  const styles = useStyles({ isLarge: useHasLargeTexts() });
  const shown = (loading ? (hasFailed ? [] : placeholders) : items).slice(0, deviceInfo.isTablet ? 6 : 4);
  return (
    <PressableBox onPress={onPress} hasControls={true} style={styles.card}>
      <TitleHeader
        title={title}
        actionIcon={{ name: 'forward', color: 'borderPrimary' }}
        actionOnPress={onPress}
      />
      <AlertText variant="body" color="textSecondary">
        {hasFailed ? t('somethingWentWrong') : undefined}
      </AlertText>
      <View style={styles.row}>
        {shown.map(({ id, title: name, icon, image }) => (
          <View key={id} style={styles.tile}>
            <IconButton
              isInRow={true}
              title={name}
              loading={loading}
              icon={icon && { name: icon }}
              image={image ? { uri: image } : undefined}
              onPress={loading ? undefined : () => onItemPress(id)}
            />
          </View>
        ))}
      </View>
    </PressableBox>
  );
});

const useStyles = makeStyles((theme, { isLarge }: { isLarge: boolean }) => ({
  card: { ...getCardFrame(theme), gap: 0, paddingTop: 0 },
  row: { flexDirection: 'row', flexWrap: isLarge ? 'wrap' : 'nowrap', gap: theme.spacing.xs },
  // With large texts, only two tiles fit in a row.
  tile: isLarge ? { width: '48%' } : { flex: 1 },
}));
