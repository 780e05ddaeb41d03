/*
 * Draws the common body of the drawers about one shared appliance: the appliance, the other user,
 * an optional section about the role, and then the caller's children and buttons. Details come
 * from the share first, and the store fills in a missing model number or name. The role is either
 * plain text or a pair of radio buttons. No choice is stored here: a press goes to the caller, and
 * the drawer changes only when the new role comes back as a prop.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SharedDevicePermission } from '@/cloud/graphql/enums';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { deviceNameSelector, modelNumberSelector, modelVariantSelector } from '@/state/device/selectors';
import { DrawerBase, type DrawerBaseProps } from '@/ui/design/controls/drawer/DrawerBase';
import type { DrawerButton } from '@/ui/design/controls/drawer/DrawerFooter';
import { ListItem } from '@/ui/design/controls/ListItem';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getOtherParty, type Share } from '../shareRecord';
import { BaseComponent } from './BaseComponent';

interface Props extends Pick<DrawerBaseProps, 'backdropPressBehavior'> {
  deviceId: string;
  sharedDevice: Share | undefined;
  buttons: readonly DrawerButton[];
  /** Role that the drawer shows for the other user. If undefined, neither the role nor the user is shown. */
  permission?: SharedDevicePermission;
  /**
   * Called for every press of a radio button, including a press of the role that is already
   * chosen.
   */
  onRoleChange?: (permission: SharedDevicePermission) => void;
  /** Whether the role can be changed. The caller stores the choice and passes it as `permission`. */
  hasRadioButtons?: boolean;
  /** Shown below the role. */
  children?: ReactNode;
}

/** Drawer about one shared appliance: its owner, its users, and what they may do. */
export function SharedAccessDrawerBase({
  deviceId,
  sharedDevice,
  buttons,
  permission,
  onRoleChange,
  hasRadioButtons = false,
  children,
  backdropPressBehavior,
}: Props) {
  const { t } = useTranslation('common', { keyPrefix: 'shareDevicePermission' });
  const userId = useAppSelector(userIdSelector);
  // The model number and the name from the store are only fallbacks. They are used below with
  // `||`, so they also replace an empty string in the share. The variant is taken from the store
  // alone.
  const ownModel = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const modelVariant = useAppSelector((state) => modelVariantSelector(state, { deviceId }));
  const ownName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const styles = useStyles();
  // Without a role, `undefined` is passed instead of the share. That is how a drawer such as the
  // one for resending a request leaves out the other user.
  const { name, email } = getOtherParty(permission && sharedDevice, userId);

  return (
    <DrawerBase backgroundStyle={styles.background} backdropPressBehavior={backdropPressBehavior}>
      <BaseComponent
        modelNumber={sharedDevice?.device?.model_number || ownModel}
        modelVariant={modelVariant}
        deviceName={sharedDevice?.device?.name || ownName}
        name={name && t(hasRadioButtons ? 'sharedWith' : 'sharedBy', { name })}
        email={email === name ? undefined : email}
        buttons={buttons}
      >
        {hasRadioButtons || permission ? (
          <View>
            <Typography role="heading" variant="headline" color="textPrimary">
              {t('accessType')}
            </Typography>
            {hasRadioButtons ? (
              <RoleChoice role={permission} onChange={onRoleChange} />
            ) : (
              <ListItem {...getRoleTexts(t, permission)} hasBorder={false} hasPadding={false} />
            )}
          </View>
        ) : null}
        {children}
      </BaseComponent>
    </DrawerBase>
  );
}

/**
 * Type of `t` for this key prefix, so that the role texts below are checked against the
 * translations.
 */
type Translate = ReturnType<typeof useTranslation<'common', 'shareDevicePermission'>>['t'];

/**
 * Every value other than Control gets the texts for viewing. Plain text is only drawn when a role
 * is set, and the radio buttons pass a role from the list, so `undefined` doesn't get this far.
 */
const getRoleTexts = (t: Translate, role: SharedDevicePermission | undefined) =>
  role === SharedDevicePermission.Control
    ? { title: t('control'), description: t('controlDescription') }
    : { title: t('view'), description: t('viewDescription') };

/**
 * The radio buttons appear in this order.
 */
const roles = [SharedDevicePermission.Control, SharedDevicePermission.View];

interface RoleChoiceProps {
  role: SharedDevicePermission | undefined;
  onChange: Props['onRoleChange'];
}

/**
 * Keeps no state: the checked button follows from `role`, and with `undefined` neither is checked.
 */
function RoleChoice({ role, onChange }: RoleChoiceProps) {
  const { t } = useTranslation('common', { keyPrefix: 'shareDevicePermission' });
  return (
    <View role="radiogroup" aria-label={t('accessType')}>
      {roles.map((choice) => {
        // Title and description together form the accessible name of the radio button, so the name
        // starts with the title.
        const texts = getRoleTexts(t, choice);
        const isChosen = choice === role;
        return (
          <PressableOpacity
            key={choice}
            role="radio"
            aria-checked={isChosen}
            aria-label={`${texts.title}. ${texts.description}`}
            onPress={() => onChange?.(choice)}
          >
            <ListItem
              {...texts}
              icon={{
                name: isChosen ? 'radioOn' : 'radioOff',
                color: isChosen ? 'surfaceAccent' : 'surfaceSecondary',
              }}
              hasBorder={false}
              hasPadding={false}
            />
          </PressableOpacity>
        );
      })}
    </View>
  );
}

const useStyles = makeStyles(({ colors }) => ({
  background: { backgroundColor: colors.surfacePrimaryCard },
}));
