import { View } from 'react-native';
import { ToolbarCard } from '@/cooking/guided/toolbar/ToolbarCard';
import ToolbarSwitch from '@/cooking/guided/toolbar/ToolbarSwitch';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface Props {
  icon: IconName;
  iconColor: ColorName;
  /** Short text for the appliance's state. Empty if the icon says enough. */
  statusText: string;
  isConnected: boolean;
  isCooking: boolean;
  isWaiting: boolean;
  isPaused: boolean;
  /** Whether to show a switch for the pan's heat instead of the status. */
  shouldShowSwitch: boolean;
  /** Whether the cooker hasn't confirmed the last press on the switch yet. */
  isSwitching?: boolean;
  onLinkDevice: () => void;
  onStatusPress: () => void;
  /** Called with whether the pan should heat. */
  onPauseResume: (isOn: boolean) => void;
}

const ICON_SIZE = 16;
const LINK_ICON_SIZE = 20;

/** Shows what the recipe's appliance is doing. If none is linked, this is a button to link one. */
export function ApplianceStatusCard({ icon, iconColor, statusText, isPaused, ...rest }: Props) {
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  if (rest.shouldShowSwitch) {
    return (
      <ToolbarSwitch
        accessibilityLabel={getAccessibleName('heat')}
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
        label={getAccessibleName('linkAppliance')}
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
      label={text ? `${text}, ${getAccessibleName('applianceStatus')}` : getAccessibleName('applianceStatus')}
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
