import { memo, useEffect, useEffectEvent, useState } from 'react';
import { Platform, TextInput, View } from 'react-native';
import { hasEnoughBattery } from '@/base/catalogue/battery';
import { useTranslation } from '@/i18n/useTranslation';
import { StatusEnum } from '@/state/device/connectivity';
import { useProbeAssets } from '@/state/device/probeHooks';
import type { ProbeRecord } from '@/state/device/types';
import { useFieldFocus } from '@/ui/design/controls/useFieldFocus';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { MAX_TEXT_SCALE } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { isUsable } from './SelectedProbeCard';

interface Props {
  deviceId: string;
  probe: ProbeRecord;
  isSelected: boolean;
  nickname: string;
  singleSelect: boolean;
  probeStatus: StatusEnum;
  /** Name of the food for which the probe is already chosen. */
  assignedName?: string;
  /** Duration of the cook that is set up, in seconds. */
  cookingTime?: number;
  onSelect: (address: string, isSelected: boolean) => void;
  onNicknameChange: (address: string, nickname: string) => void;
}

/** Cards with these statuses are disabled, because the user can't solve the problem here. */
const disabledStatuses: readonly StatusEnum[] = [
  StatusEnum.Disconnected,
  StatusEnum.Updating,
  StatusEnum.Error,
];

type Reason = readonly [text: string, color: ColorName] | undefined;

/** Card of a hub's probe. If the probe can't be used, the card says why. */
export const ProbeSelectionCard = memo(function ProbeSelectionCard({
  deviceId,
  probe,
  isSelected,
  nickname,
  singleSelect,
  probeStatus,
  assignedName,
  cookingTime,
  onSelect,
  onNicknameChange,
}: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'selectProbesDrawer' });
  const { address = '', name = '', battery_level: batteryLevel } = probe;
  const { probeImage, batteryIcon } = useProbeAssets(address);
  const lasts = hasEnoughBattery({ batteryLevel, cookingTime, type: 'probe' });
  const canBeUsed = isUsable(probeStatus);
  const isLow = probeStatus === StatusEnum.LowBattery;

  const select = useEffectEvent((next: boolean) => onSelect(address, next));
  useEffect(() => {
    if (isSelected && !canBeUsed) select(false);
  }, [isSelected, canBeUsed]);
  // Whether the user has chosen this probe while its other cook is ending. The probe is selected when that cook has
  // ended.
  const [isSelectionPending, setSelectionPending] = useState(false);
  useEffect(() => {
    if (!isSelectionPending || !canBeUsed) return;
    setSelectionPending(false);
    select(true);
  }, [isSelectionPending, canBeUsed]);

  function warn(title: string, bodyText: string) {
    const selectProbe = () => onSelect(address, true);
    modalPortal.show('InfoDrawer', {
      title,
      bodyText,
      buttons: [
        {
          children: t('continueAnyway'),
          variant: 'destructivePrimary',
          closeOnPress: true,
          onPress: selectProbe,
        },
        { children: t('selectAnotherProbe'), variant: 'transparent', closeOnPress: true },
      ],
    });
  }
  function press() {
    if (probeStatus === StatusEnum.InUse) {
      const onEnd = () => setSelectionPending(true);
      modalPortal.show('EndCookDrawer', { deviceId, probeAddress: address, onEnd });
    } else if (isLow) warn(t('lowBatteryTitle'), t('lowBatteryDescription'));
    else if (probeStatus === StatusEnum.UpdateFirmware) {
      modalPortal.show('InfoDrawer', {
        title: t('updateRequiredTitle'),
        bodyText: t('updateRequiredDescription'),
        buttons: [{ children: t('gotIt'), variant: 'transparent', closeOnPress: true }],
      });
    } else if (!lasts) warn(t('notEnoughBatteryTitle'), t('notEnoughBatteryDescription'));
    else if (probeStatus === StatusEnum.Available) onSelect(address, !isSelected);
  }

  function getReason(): Reason {
    if (assignedName !== undefined) return [assignedName, 'textAccent'];
    const reasons: Partial<Record<StatusEnum, Reason>> = {
      [StatusEnum.InUse]: [t('cooking'), 'textSecondary'],
      [StatusEnum.Disconnected]: [t('disconnected'), 'textSecondary'],
      [StatusEnum.LowBattery]: [t('lowBattery'), 'textDestructionPrimary'],
      [StatusEnum.UpdateFirmware]: [t('updateRequired'), 'textDestructiveSecondary'],
      [StatusEnum.Updating]: [t('components:applianceCard.firmwareUpdating'), 'textSecondary'],
      [StatusEnum.Error]: [t('error'), 'textDestructionPrimary'],
    };
    const reason = reasons[probeStatus];
    return reason ?? (lasts ? undefined : [t('batteryMightNotLast'), 'textDestructiveSecondary']);
  }
  const [subtitle, subtitleColor] = getReason() ?? [];
  const isEdited = isSelected && canBeUsed;
  const hasOverline = isEdited || !!nickname;
  const batteryColor = lasts ? 'surfaceSecondary' : 'surfaceDestructiveSecondary';
  const battery = { ...batteryIcon, color: isLow ? 'surfaceDestructionPrimary' : batteryColor } as const;
  const isFaded = assignedName !== undefined || (isLow ? !isSelected : probeStatus !== StatusEnum.Available);

  return (
    <SelectionCard
      variant={isSelected ? 'highlighted' : 'regular'}
      image={probeImage}
      overline={hasOverline ? name : undefined}
      overlineIcon={hasOverline ? battery : undefined}
      title={nickname || name}
      titleIcon={hasOverline ? undefined : battery}
      titleComponent={
        isEdited ? (
          <NicknameInput value={nickname} onChangeText={(text) => onNicknameChange(address, text)} />
        ) : undefined
      }
      subtitle={subtitle}
      subtitleColor={subtitleColor}
      rightIcon={
        singleSelect
          ? undefined
          : isSelected
            ? { name: 'checkOnCircle', color: 'textAccent' }
            : { name: 'addCircle', color: 'textSecondary' }
      }
      lowOpacity={isFaded}
      disabled={disabledStatuses.includes(probeStatus)}
      onPress={press}
    />
  );
});

interface NicknameProps {
  value: string;
  onChangeText: (text: string) => void;
}

const MAX_NICKNAME = 14;

/** Stops presses on the text field. Browsers would pass them on to the card, which would deselect the probe. */
const clickBlockingProps: object =
  Platform.OS === 'web' ? { onClick: (event: Event) => event.stopPropagation() } : {};

function NicknameInput({ value, onChangeText }: NicknameProps) {
  const { t } = useTranslation('portal', { keyPrefix: 'selectProbesDrawer' });
  const { isFocused, handlers } = useFieldFocus({});
  const styles = useStyles({ isAccented: isFocused || !value });
  return (
    <View {...clickBlockingProps} style={styles.frame}>
      <TextInput
        value={value}
        onChangeText={onChangeText}
        placeholder={t('addNickname')}
        placeholderTextColor={styles.field.color}
        accessibilityLabel={t('addNickname')}
        maxLength={MAX_NICKNAME}
        maxFontSizeMultiplier={MAX_TEXT_SCALE}
        autoCapitalize="sentences"
        autoCorrect={false}
        style={styles.field}
        {...handlers}
      />
    </View>
  );
}

const useStyles = makeStyles(({ colors, typography }, { isAccented }: { isAccented: boolean }) => ({
  frame: { flex: 1 },
  field: {
    ...typography.title2.regular,
    width: '100%',
    padding: 0,
    color: isAccented ? colors.textAccent : colors.textPrimary,
  },
}));
