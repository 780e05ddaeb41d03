/*
 * Turns accessory and position codes into rows of text and pictures, through two lookup tables
 * keyed by those codes. A safety alert and a reminder come before the rows, and whatever is absent
 * or unknown is simply left out. The drawer has no callback for its result: a button press or the
 * end of the countdown just closes it, and showAccessoryTips reads that as permission to start the
 * cook. The button that turns off the tips also writes a storage flag.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { RackAccessory, RackPosition } from '@/base/catalogue/ovenCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { setStorageItem } from '@/state/access/storage';
import { Alert } from '@/ui/design/controls/Alert';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { IconName } from '@/ui/design/controls/Icon';
import { ListItemOverline } from '@/ui/design/controls/ListItemOverline';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useAutoPress } from '@/ui/shared/progress/useAutoPress';
import { ACCESSORY_TIPS_HIDDEN } from './accessoryTips';

/**
 * Time in ms until the drawer closes by itself. It counts only if closeAutomatically is set.
 */
const READING_MS = 5000;

/** Text key and picture of each accessory that the user puts into the oven. */
const accessories = {
  [RackAccessory.AirFryBasket]: ['airFryBasket', imageAssets.airFryBasket],
  [RackAccessory.CrumbTray]: ['crumbTray', imageAssets.crumbTray],
  [RackAccessory.DehydrateRack]: ['airFryBasket', imageAssets.airFryBasket],
  [RackAccessory.EggTray]: ['eggTray', imageAssets.eggTray],
  [RackAccessory.MiniRoundsTray]: ['miniRoundsTray', imageAssets.eggTray],
  [RackAccessory.GlideRail]: ['glideRack', imageAssets.glideRack],
  [RackAccessory.SheetTray]: ['bakingPan', imageAssets.bakingPan],
  [RackAccessory.WireRack]: ['wireRack', imageAssets.wireRack],
} as const satisfies Record<RackAccessory, readonly [name: string, picture: unknown]>;

/**
 * The Record type makes a new rack position without an icon a compile error. NoRack needs an entry
 * too, because the position row is shown only if an icon is found.
 */
const positionIcons: Readonly<Record<RackPosition, IconName>> = {
  [RackPosition.Bottom]: 'rackBottom',
  [RackPosition.Middle]: 'rackMiddle',
  [RackPosition.Top]: 'rackTop',
  [RackPosition.NoRack]: 'wide2',
};

/**
 * Shows which accessories to use and where, with a preset's tip or safety alert. Some cooks start only after the user
 * has closed this drawer.
 */
export const AccessoryTipsDrawer = memo(function AccessoryTipsDrawer({
  rackAccessories = [],
  rackPosition,
  closeAutomatically = false,
  hasDontShowAgainButton = false,
  reminder,
  safetyAlert,
  singleButtonVariant = 'transparent',
}: DialogProps['AccessoryTipsDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'accessoryTipsDrawer' });
  const styles = useStyles();
  const hide = useDialogHide();
  // The hook is called on every render, as hooks must be, and isRunning decides whether time
  // passes. When the time is up, the drawer closes without any data, so the waiting cook may start
  // just as after a press.
  const fill = useAutoPress({ durationMs: READING_MS, isRunning: closeAutomatically, onFull: hide });

  // Leave out accessories that this app doesn't know. Presets come from the cloud and may name some.
  const rows = rackAccessories.flatMap((accessory) =>
    accessory in accessories ? [accessories[accessory]] : [],
  );
  // Stays undefined without a position, and also for a code that isn't in the table. Either way
  // the position row is left out.
  const positionIcon = rackPosition && positionIcons[rackPosition];
  // With two buttons the first one becomes secondary and singleButtonVariant has no effect. The
  // countdown is drawn on the first button, and only if the drawer closes by itself; otherwise the
  // percentage is undefined.
  return (
    <DrawerComponent
      title={t('title')}
      buttons={[
        {
          children: t('button'),
          variant: hasDontShowAgainButton ? 'secondary' : singleButtonVariant,
          closeOnPress: true,
          loadingPercentage: closeAutomatically ? fill : undefined,
        },
        ...(hasDontShowAgainButton
          ? [
              {
                children: t('dontShowAgain'),
                variant: 'transparent',
                closeOnPress: true,
                // This button appears where Start was. With an `actionKey`, it ignores an accidental second press on
                // Start.
                actionKey: 'dontShowAgain',
                // Sets the flag that areAccessoryTipsHidden reads. Neither this drawer nor
                // showAccessoryTips looks at it, so a caller must check it before showing the
                // tips. The press also closes the drawer, which lets the current cook start.
                onPress: () => setStorageItem(ACCESSORY_TIPS_HIDDEN, true),
              } as const,
            ]
          : []),
      ]}
    >
      <View style={styles.rows}>
        {safetyAlert && (
          <Alert
            variant="warning"
            title={t('safetyAlertTitle')}
            image={safetyAlert.image}
            body={safetyAlert.text}
          />
        )}
        {reminder && <ListItemOverline title={reminder.text ?? ''} imageSource={reminder.image} />}
        {rows.map(([name, picture], index) => (
          <ListItemOverline
            // biome-ignore lint/suspicious/noArrayIndexKey: several functions can need the same accessory
            key={index}
            overline={t('rackAccessory')}
            title={t(name)}
            imageSource={picture}
          />
        ))}
        {positionIcon && (
          <ListItemOverline
            overline={t('rackPositionOverline')}
            title={
              rackPosition === RackPosition.NoRack
                ? t('noRack')
                : t('rackPositionTitle', { position: t(rackPosition) })
            }
            icon={positionIcon}
          />
        )}
      </View>
    </DrawerComponent>
  );
});

const useStyles = makeStyles(({ spacing }) => ({ rows: { gap: spacing.m, marginBottom: spacing.m } }));
