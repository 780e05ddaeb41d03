import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/design/controls/Icon';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';
import { Tag } from '@/ui/design/controls/Tag';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getCardFrame } from '@/ui/shared/cards/cardFrame';
import { useMoveActions } from '@/ui/shared/sortable/moveActions';

export interface ApplianceCardProps {
  overline: string;
  title: string;
  image: StyledImageProps['source'];
  isShared?: boolean;
  /** Called when the user presses the card. Undefined if the card isn't a button. */
  onPress?: () => void;
  /** Content below the appliance's name. Pressing a button in it doesn't press the card. */
  children?: ReactNode;
}

const IMAGE_SIZE = 80;

export const ApplianceCard = memo(function ApplianceCard({
  overline,
  title,
  image,
  isShared = false,
  onPress,
  children,
}: ApplianceCardProps) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceCard' });
  const styles = useStyles();
  const box = { onPress, hasControls: true };
  const accessibleName = [overline, title, isShared && t('sharedTag')].filter(Boolean).join(', ');
  return (
    <PressableBox {...box} style={styles.card}>
      <View style={styles.header}>
        <StyledImage source={image} width={IMAGE_SIZE} height={IMAGE_SIZE} resizeMode="contain" />
        <BoxCaption {...useMoveActions()} box={box} aria-label={accessibleName} style={styles.texts}>
          {isShared && (
            <View style={styles.tag}>
              <Tag
                size="small"
                color="surfaceTertiaryCard"
                contentColor="textSecondary"
                title={t('sharedTag')}
              />
            </View>
          )}
          <Typography variant="subheadline" color="textPrimary">
            {overline}
          </Typography>
          <Typography variant="body" mode="medium" color="textSecondary">
            {title}
          </Typography>
        </BoxCaption>
        {onPress && <Icon name="forward" size={20} color="surfaceLoading" />}
      </View>
      {children}
    </PressableBox>
  );
});

const useStyles = makeStyles((theme) => ({
  card: getCardFrame(theme),
  header: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.sm },
  texts: { flex: 1, gap: theme.spacing.xs },
  tag: { alignSelf: 'flex-start' },
}));
