import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { SharedDevicePermission } from '@/cloud/graphql/enums';
import { DEVICE_SHARING_LIMIT } from '@/devices/sharing/permissions';
import { useSharedDevice } from '@/devices/sharing/useSharedDevice';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { emailInputProps } from '@/ui/shared/forms/emailInputProps';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useInviteForm } from './useInviteForm';

/** Time that the confirmation is shown before the screen closes. */
const SENT_MS = 1000;

const roles = [
  { permission: SharedDevicePermission.Control, text: 'fullAccess' },
  { permission: SharedDevicePermission.View, text: 'limitedAccess' },
] as const;

const useTexts = () => useTranslation('screens', { keyPrefix: 'applianceInvite' }).t;

/** Lets the owner invite users to an appliance by email. All of them get the same permission. */
export function ApplianceInvite({ route }: { route: { params: { deviceId: string } } }) {
  const t = useTexts();
  const { deviceId } = route.params;
  const navigation = useAppNavigation();
  const styles = useStyles();
  const [permission, setPermission] = useState<SharedDevicePermission>(SharedDevicePermission.Control);
  const { sharedDevices, error: listError } = useSharedDevice(deviceId);
  const invitations = useInviteForm({ deviceId, permission });
  const { fields, status } = invitations;
  const isSent = status === 'sent';
  const isLimitReached = fields.length + sharedDevices.length >= DEVICE_SHARING_LIMIT;

  // If a notification has opened another screen, wait until the user comes back and can see the confirmation.
  const isClosing = useIsFocused() && isSent;
  const close = useEffectEvent(() => navigation.goBack());
  useEffect(() => {
    if (!isClosing) return;
    const timer = setTimeout(close, SENT_MS);
    return () => clearTimeout(timer);
  }, [isClosing]);

  const limitText =
    isLimitReached && !isSent ? t('limitExceeded', { limit: DEVICE_SHARING_LIMIT }) : undefined;
  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      error={invitations.error || getServiceErrorText(listError) || limitText}
      errorPosition="bottom"
      footer={[
        {
          children: t(isSent ? 'emailInviteSent' : 'sendInvite'),
          icon: isSent ? 'check' : undefined,
          loading: status === 'sending',
          disabled:
            status === 'sending' || fields.every(({ text }) => !text) || fields.some(({ error }) => error),
          onPress: invitations.send,
        },
      ]}
    >
      <Heading text={t('selectAccessType')} />
      <RoleList selected={permission} onSelect={setPermission} />
      <Heading text={t('inviteUsers')} />
      {fields.map(({ text, error }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the fields are never reordered
        <View key={index} style={styles.field}>
          <DeprecatedTextInput
            {...emailInputProps}
            placeholder={t('emailPlaceholder')}
            accessibilityLabel={fields.length > 1 ? `${t('emailPlaceholder')} ${index + 1}` : undefined}
            hasCaption={true}
            error={error && t(error)}
            value={text}
            onChangeText={(next) => invitations.write(index, next)}
            onFocus={() => invitations.enter(index)}
            onBlur={() => invitations.leave(index)}
          />
        </View>
      ))}
      <DeprecatedListItem
        description={t('addEmail')}
        meta={<DeprecatedIcon name="addCircle" color="text" />}
        disabled={isLimitReached}
        onPress={invitations.addField}
      />
    </ViewWrapper>
  );
}

function Heading({ text }: { text: string }) {
  const styles = useStyles();
  return (
    <Typography role="heading" aria-level={2} variant="overline" color="text" style={styles.heading}>
      {text}
    </Typography>
  );
}

interface RoleListProps {
  selected: SharedDevicePermission;
  onSelect: (permission: SharedDevicePermission) => void;
}

function RoleList({ selected, onSelect }: RoleListProps) {
  const t = useTexts();
  return (
    <View role="radiogroup" aria-label={t('selectAccessType')}>
      {roles.map(({ permission, text }) => {
        const isSelected = permission === selected;
        return (
          <DeprecatedListItem
            key={permission}
            role="radio"
            aria-checked={isSelected}
            title={t(text)}
            description={t(`${text}Description`)}
            numberOfLines={2}
            actionElement={
              <DeprecatedIcon
                name={isSelected ? 'radioOn' : 'radioOff'}
                color={isSelected ? 'primary' : 'text'}
              />
            }
            onPress={() => onSelect(permission)}
          />
        );
      })}
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  heading: { marginVertical: spacing.sm },
  field: { marginVertical: spacing.xs },
}));
