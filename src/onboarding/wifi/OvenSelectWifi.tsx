/*
 * Shows the networks that the oven reports and lets the user keep the current one, join another or
 * type one in. `useWifiList` does the polling, joining and navigation, and this screen turns its
 * state into one of several views: a prompt to enable Wi-Fi, a search spinner, the list, or just
 * an error. Taps on rows go back to the hook, which decides whether a network is joined at once or
 * needs a password first.
 */
import { setStringAsync } from 'expo-clipboard';
import { ScrollView, View } from 'react-native';
import { systemLog } from '@/base/log';
import { getWifiIcon, isOpen, SSID_MAX_LENGTH } from '@/devices/networks/networks';
import { SecuredNetworkLabel } from '@/devices/networks/SecuredNetworkLabel';
import { useTranslation } from '@/i18n/useTranslation';
import type { ScannedNetwork } from '@/state/bluetooth/types';
import { Icon } from '@/ui/design/controls/Icon';
import { ListItem } from '@/ui/design/controls/ListItem';
import { Spinner } from '@/ui/design/controls/Spinner';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';
import { Stepper } from '@/ui/shared/steps/Stepper';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import type { OnboardingStepProps } from '../params';
import { SetupLaterButton } from '../steps/SetupLaterButton';
import { EnableWifi } from './EnableWifi';
import { ErrorLine } from './ErrorLine';
import { useWifiList } from './useWifiList';

interface ListItemRightProps {
  /**
   * Partial because the current network comes from the appliance's own record and not from its
   * scan.
   */
  network: Partial<ScannedNetwork>;
  /**
   * The spinner replaces the signal icon, while the lock of a secured network stays.
   */
  isLoading?: boolean;
}

/** Icons at the end of a network's row. */
export function ListItemRightComponent({ network, isLoading = false }: ListItemRightProps) {
  const { textAccent } = useTheme().colors;
  const styles = useStyles();
  return (
    <View style={styles.icons}>
      {!isOpen(network) && (
        <SecuredNetworkLabel>
          <Icon name="lock" />
        </SecuredNetworkLabel>
      )}
      {isLoading ? <Spinner size="small" color={textAccent} /> : <Icon name={getWifiIcon(network.rssi)} />}
    </View>
  );
}

/**
 * The address is undefined until the appliance has reported it, and then nothing is copied. A
 * failed copy is only logged, because nothing waits for the promise.
 */
const copy = (text = '') => {
  if (text) setStringAsync(text).catch((error) => systemLog.error('Failed to copy a text:', error));
};

export function OvenSelectWifi({ route: { params = {} } }: OnboardingStepProps) {
  const { deviceId = '', deviceCategory, analytics } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'selectWifi' });
  // The hook calls this before it starts a join or opens another step, so a network whose name is
  // too long leaves the list as it was.
  const list = useWifiList(params, {
    onNameTooLong: () =>
      modalPortal.show('InfoModal', {
        title: t('networkNameTooLong'),
        description: t('networkMaxLimit', { maxLimit: SSID_MAX_LENGTH }),
        buttons: [{ text: t('gotIt'), closeOnPress: true }],
      }),
  });
  const { textAccent } = useTheme().colors;
  const styles = useStyles();

  // Keep this return below the hooks: `isWifiOff` can change between renders, and React needs the
  // same hooks in each of them. It is true only after the oven has responded, so a slow oven shows
  // the search spinner and not this prompt. When the oven reports that its Wi-Fi is on, the list
  // replaces the prompt without any navigation.
  if (list.isWifiOff) {
    return <EnableWifi {...{ deviceId, deviceCategory }} modelNumber={analytics?.model_number} />;
  }

  // The text and the copy button use the same `list`, so the user copies exactly the address that
  // the modal shows.
  const showMacAddress = () =>
    modalPortal.show('InfoModal', {
      title: t('macAddress'),
      description: t('macAddressDescription', { shortCode: 'SO', macAddress: list.macAddress }),
      buttons: [{ text: t('copyMacAddress'), closeOnPress: true, onPress: () => copy(list.macAddress) }],
    });
  // `isRegistering` is also true while another network is being joined, so the current network's
  // row shows a spinner only if `joining` is undefined. For example, while the open network "Cafe"
  // is being joined, the spinner belongs to the "Cafe" row alone. The current row isn't disabled
  // meanwhile, but `keepCurrent` ignores presses during a registration or a join.
  const { current, isRegistering } = list;
  // Without a list there are two cases: the search spinner, or nothing but the error in the footer
  // if `isBlocked` is set. Once there is a list, an error appears below it and the rows stay
  // usable.
  return (
    <OnboardingLayout.Root isScrollable={false}>
      <OnboardingLayout.Main style={styles.main}>
        <Stepper totalSteps={3} currentStep={2} currentStepState="current" />
        <ScrollView contentContainerStyle={styles.list}>
          <OnboardingLayout.Header header={t('title')} />
          {list.isListed ? (
            <View>
              {current && (
                <>
                  <Typography color="textPrimary">{t('connectedNetworkTitle')}</Typography>
                  <ListItem
                    title={current.ssid}
                    hasBorder={false}
                    hasPadding={false}
                    rightComponent={
                      <ListItemRightComponent network={current} isLoading={isRegistering && !list.joining} />
                    }
                    onPress={list.keepCurrent}
                  />
                  <Typography color="textPrimary">{t('otherNetworks')}</Typography>
                </>
              )}
              {list.others.map((network, index) => (
                <ListItem
                  // biome-ignore lint/suspicious/noArrayIndexKey: two routers may have the same name
                  key={index}
                  title={network.ssid}
                  hasBorder={index > 0}
                  hasPadding={false}
                  rightComponent={
                    <ListItemRightComponent network={network} isLoading={network.ssid === list.joining} />
                  }
                  disabled={isRegistering}
                  onPress={() => list.choose(network)}
                />
              ))}
              <ListItem
                title={t('other')}
                hasPadding={false}
                hasArrow={true}
                disabled={isRegistering}
                onPress={list.openOther}
              />
            </View>
          ) : (
            !list.isBlocked && (
              <TitleHeader
                title={t('subTitle')}
                rightComponent={<Spinner size="small" color={textAccent} />}
              />
            )
          )}
        </ScrollView>
      </OnboardingLayout.Main>
      <OnboardingLayout.Footer style={styles.footer}>
        <ErrorLine text={list.error} />
        {list.isListed && (
          <OnboardingLayout.TextButton
            infoText={t('macAddressInfoText')}
            buttonText={t('macAddress')}
            onPress={showMacAddress}
          />
        )}
        <SetupLaterButton deviceId={deviceId} disabled={isRegistering}>
          {t('setupLaterButton')}
        </SetupLaterButton>
      </OnboardingLayout.Footer>
    </OnboardingLayout.Root>
  );
}

/**
 * The root doesn't scroll, so `main` needs `flex: 1` to give the `ScrollView` a limited height. A
 * long list then scrolls while the footer stays in view.
 */
const useStyles = makeStyles(({ spacing }) => ({
  main: { flex: 1 },
  list: { gap: spacing.s },
  footer: { paddingTop: spacing.sm },
  icons: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
}));
