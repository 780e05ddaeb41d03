import { View } from 'react-native';
import { ToolbarCard } from '@/cooking/guided/toolbar/ToolbarCard';
import ToolbarSwitch from '@/cooking/guided/toolbar/ToolbarSwitch';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface Props {
  icon: IconName;
  iconColor: ColorName;
  /** May be empty. */
  statusText: string;
  isConnected: boolean;
  isCooking: boolean;
  isWaiting: boolean;
  isPaused: boolean;
  /** The pan's heat can be switched off and on. */
  shouldShowSwitch: boolean;
  /** The cooker was told to switch it, and hasn't answered. */
  isSwitching?: boolean;
  onLinkDevice: () => void;
  onStatusPress: () => void;
  /** Told whether the pan shall heat. */
  onPauseResume: (isOn: boolean) => void;
}

const ICON_SIZE = 16;
const LINK_ICON_SIZE = 20;

/** What the recipe's appliance does. Before there is one, it is the button that links it. */
export function ApplianceStatusCard({ icon, iconColor, statusText, isPaused, ...rest }: Props) {
  const speak = useSpokenNames();
  const styles = useStyles();
  if (rest.shouldShowSwitch) {
    return (
      <ToolbarSwitch
        accessibilityLabel={speak('heat')}
        value={!isPaused}
        isPending={rest.isSwitching}
        color="textDestructionPrimary"
        trackColor="bgMain"
        icon={isPaused ? 'cookSauteOff' : 'cookSaute'}
        onPress={rest.onPauseResume}
      />
    );
  }
  if (!rest.isConnected) {
    return (
      <ToolbarCard
        label={speak('linkAppliance')}
        isWide={true}
        isDashed={true}
        borderColor="primary"
        onPress={rest.onLinkDevice}
      >
        <Icon name="add" size={LINK_ICON_SIZE} color="primary" />
      </ToolbarCard>
    );
  }
  const isAtWork = rest.isCooking || isPaused;
  const text = isAtWork || rest.isWaiting ? statusText : '';
  return (
    <ToolbarCard
      label={text ? `${text}, ${speak('applianceStatus')}` : speak('applianceStatus')}
      isWide={true}
      backgroundColor="surfaceDestructionPrimary"
      onPress={isAtWork ? rest.onStatusPress : undefined}
    >
      <View style={styles.status}>
        <Icon name={icon} size={ICON_SIZE} color={isAtWork ? iconColor : 'textPrimary'} />
        {text ? (
          <Typography variant="caption2" color="textPrimary" maxFontSizeMultiplier={1.2} style={styles.text}>
            {text}
          </Typography>
        ) : null}
      </View>
    </ToolbarCard>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  status: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  text: { flexShrink: 1 },
}));
