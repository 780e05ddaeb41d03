/*
 * Draws one row of the oven's details from a row definition and the shared details state. The
 * row's title, description, colours, action and disabled state are gathered in one object, which
 * goes either to a normal list item or to a stacked layout with the value below the title. Every
 * row starts as a list item, and a value that measures too wide switches it to the stacked layout.
 * Permissions, arrows and the progress of a reset come from the details state, so the row itself
 * stores no more than the layout choice.
 */
import { type ReactNode, useState } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { replaceStringValues } from '@/base/text';
import { OvenLightButton } from '@/devices/settings/OvenLightButton';
import {
  type ApplianceDetailsRow,
  ActionElementEnum as Element,
  EnabledListItems,
  ApplianceDetailsListEnum as Row,
} from '@/devices/sharing/applianceDetails';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/design/controls/Icon';
import { ListItem, type ListItemProps } from '@/ui/design/controls/ListItem';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { SelectableText } from '@/ui/design/legacy/SelectableText';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ApplianceDetailsState, DetailsRowProps } from '../useApplianceDetails';
import { useRowTitle } from '../useRowTitle';

/**
 * The order of the checks decides. Rows in EnabledListItems stay usable even during a removal,
 * reset or firmware update, and these three block every other row. The removal row is therefore
 * disabled during an update, although it ignores the connection. The Wi-Fi row depends on the
 * appliance's Wi-Fi connection, the remaining rows on whether the appliance is reachable.
 */
function isRowDisabled({ key }: ApplianceDetailsRow, { appliance, isBusy }: ApplianceDetailsState): boolean {
  if (EnabledListItems.includes(key)) return false;
  if (isBusy || appliance.isUpdating) return true;
  // Never disable this row: removing the oven from the account needs no connection.
  if (key === Row.RemoveFromMyAccount) return false;
  return key === Row.Wifi ? !appliance.isWifiConnected : !appliance.isConnected;
}

export function ApplianceDetailsListItem(props: DetailsRowProps) {
  const { item, stringParams, deviceId, details, handleItemOnPress } = props;
  const { colors, dimensions } = useTheme();
  const styles = useStyles();
  // Nothing sets this back to false. The stacked layout doesn't measure the value, so a row that
  // has switched keeps that layout until it is mounted again.
  const [isLong, setIsLong] = useState(false);
  const disabled = isRowDisabled(item, details);
  // Undefined if the user may not change this row or the row has no action type.
  const onPress = details.getPress(item, handleItemOnPress);
  // Don't dim a disabled row that only shows information: it must stay readable.
  const isFact = disabled && !onPress;
  // Whether the row has controls of its own. If not, screen readers read the value together with the row's name.
  const hasControls = Boolean(item.actionTitleSelectable) || item.actionElement === Element.OvenLight;
  // Both layouts spread this object, so a switch between them keeps the same texts, colours and
  // action.
  const row = {
    title: useRowTitle(item, details),
    titleColor: isFact ? 'textSecondary' : item.color,
    ...useRowDescription(item, details),
    hasArrow: details.hasArrow(item),
    disabled,
    onPress,
    hasControls,
  };

  const text = replaceStringValues(item.actionTitle ?? '', stringParams);
  // A row without text gets null, so neither layout shows a value. Selectable text receives the
  // row's action too, but not while the row is disabled.
  const value = text ? (
    <Value isSelectable={item.actionTitleSelectable} onPress={disabled ? undefined : onPress}>
      {text}
    </Value>
  ) : null;
  // On a screen 400 wide, a value of 201 switches the layout, while one of exactly 200 stays
  // beside the title.
  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    if (nativeEvent.layout.width > dimensions.deviceWidth / 2) setIsLong(true);
  };
  // The reset entry is false unless a reset is running. The || below then falls through to the
  // row's text value.
  const elements: Partial<Record<NonNullable<typeof item.actionElement>, ReactNode>> = {
    [Element.OvenLight]: <OvenLightButton deviceId={deviceId} disabled={disabled} />,
    [Element.FactoryReset]: details.isResetting && <Spinner color={colors.textSecondary} />,
  };
  // Only disabled rows that would otherwise have an action are dimmed.
  return (
    <View style={disabled && !isFact && styles.disabled}>
      {isLong ? (
        <StackedRow {...row}>{value}</StackedRow>
      ) : (
        <ListItem
          {...row}
          titleSize="small"
          size={item.key === Row.ShareAppliance ? 'medium' : 'small'}
          numberOfLines={1}
          rightIcon={item.actionElement === Element.ShareAppliance ? { name: 'addCircle' } : undefined}
          rightComponent={
            (item.actionElement && elements[item.actionElement]) ||
            (value && <View onLayout={measure}>{value}</View>)
          }
          hasBorder={false}
          hasPadding={false}
        />
      )}
    </View>
  );
}

/**
 * Undefined adds nothing when it is spread into the row, so rows other than the light and the
 * firmware version have no description.
 */
function useRowDescription({ key }: ApplianceDetailsRow, { appliance }: ApplianceDetailsState) {
  const { t } = useTranslation('components', { keyPrefix: 'applianceDetailList' });
  if (key === Row.OvenLight) return { description: t('ovenLightDescription') };
  if (key !== Row.FirmwareVersion) return undefined;
  const { isUpdating, hasNewUpdate } = appliance;
  // A running update wins over an available one: with both flags set, the row says that the
  // firmware is updating.
  const description = isUpdating ? t('firmwareUpdating') : hasNewUpdate ? t('updateAvailable') : undefined;
  return { description, descriptionColor: 'textAccent' } as const;
}

interface ValueProps {
  isSelectable: boolean | undefined;
  onPress: (() => void) | undefined;
  children: string;
}

/**
 * The press handler is used for selectable text only. Plain text leaves presses to the row around
 * it.
 */
function Value({ isSelectable, onPress, children }: ValueProps) {
  const lines = useLineLimit();
  const textProps = {
    variant: 'footnote',
    color: 'textSecondary',
    numberOfLines: lines(1),
    adjustsFontSizeToFit: true,
  } as const;
  if (!isSelectable) return <Typography {...textProps}>{children}</Typography>;
  return (
    <SelectableText {...textProps} onPress={onPress}>
      {children}
    </SelectableText>
  );
}

/**
 * Picked from the list item's props so that the same row object fits both layouts.
 */
type StackedRowProps = Pick<
  ListItemProps,
  | 'title'
  | 'titleColor'
  | 'description'
  | 'descriptionColor'
  | 'hasArrow'
  | 'disabled'
  | 'onPress'
  | 'hasControls'
> & { children: ReactNode };

function StackedRow({ title, titleColor, description, hasArrow, children, ...rest }: StackedRowProps) {
  const styles = useStyles();
  const lines = useLineLimit();
  // The box and its caption must get the same values, because the caption is told about the box it
  // belongs to.
  const box = { onPress: rest.onPress, disabled: rest.disabled, hasControls: rest.hasControls };
  return (
    <PressableBox {...box} style={styles.row}>
      <View style={styles.stack}>
        <BoxCaption box={box} style={styles.texts}>
          <Typography variant="subheadline" color={titleColor} numberOfLines={lines(1)}>
            {title}
          </Typography>
          {description ? (
            <Typography variant="caption2" color={rest.descriptionColor}>
              {description}
            </Typography>
          ) : null}
        </BoxCaption>
        {children}
      </View>
      {hasArrow && <Icon name="forward" size={16} color="borderNeutral" />}
    </PressableBox>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  disabled: { opacity: 0.5 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 64,
    paddingVertical: spacing.s,
  },
  stack: { flex: 1, gap: spacing.xs },
  texts: { gap: spacing.xs },
}));
