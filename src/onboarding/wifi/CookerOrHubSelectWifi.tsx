import { ScrollView } from 'react-native';
import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { NetworkListRow, NetworkRow } from '@/devices/networks/NetworkRow';
import { SSID_MAX_LENGTH } from '@/devices/networks/networks';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useSliceActions } from '@/state/access/hooks';
import { Spinner } from '@/ui/design/controls/Spinner';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { OnboardingStepProps } from '../params';
import { getApplianceParams } from '../steps/getApplianceParams';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { EnableWifi } from './EnableWifi';
import { useWifiList } from './useWifiList';
import { WifiNavBar } from './WifiNavBar';

export function CookerOrHubSelectWifi({ route: { params = {} } }: OnboardingStepProps) {
  const {
    deviceId = '',
    deviceCategory = SMART_COOKER_CATEGORY,
    isReconnect,
    isChangeNetwork,
    analytics,
  } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'selectWifi' });
  const showInfo = (description: string, focusedText?: string) =>
    modalPortal.show('InfoModal', { isInfo: true, description, focusedText });
  const list = useWifiList(params, {
    onNameTooLong: () => showInfo(t('networkMaxLimit', { maxLimit: SSID_MAX_LENGTH })),
  });
  const navigation = useAppNavigation();
  const { stopWifiNetworkTimer } = useSliceActions('Bluetooth');
  const { primary } = useTheme().colors;
  const styles = useStyles();

  if (list.isWifiOff) {
    return <EnableWifi {...{ deviceId, deviceCategory }} modelNumber={analytics?.model_number} />;
  }

  function skip() {
    stopWifiNetworkTimer();
    if (isChangeNetwork) navigation.goBack();
    else
      openOnboardingStep(SCREENS.SKIP_WIFI, {
        isReconnect,
        ...getApplianceParams(params),
        isOnboarding: true,
      });
  }

  const canContinue = list.isListed && list.current && !isChangeNetwork;
  return (
    <ViewWrapper
      navBar={isChangeNetwork ? undefined : <WifiNavBar screen={SCREENS.SELECT_WIFI} params={params} />}
      title={{ label: t('title') }}
      error={list.error}
      errorPosition="bottom"
      isScrollable={false}
      footer={[
        ...(canContinue
          ? [{ children: t('continue'), loading: list.isRegistering, onPress: list.keepCurrent }]
          : []),
        { children: t('notNow'), variant: 'text', color: 'neutral', onPress: skip },
      ]}
    >
      <ScrollView>
        <Typography variant="subhead1" color="neutral" style={styles.text}>
          {t('legacySubTitle')}
        </Typography>
        {list.isListed ? (
          <>
            {list.current && (
              <>
                <NetworkListRow
                  title={t('connectedNetwork')}
                  titleVariant="overline"
                  color="primary"
                  hasTopBorder={false}
                />
                <NetworkRow network={list.current} />
                <NetworkListRow title={t('chooseOther')} titleVariant="overline" />
              </>
            )}
            {list.others.map((network, index) => (
              <NetworkRow
                // biome-ignore lint/suspicious/noArrayIndexKey: two routers may have the same name
                key={index}
                network={network}
                isJoining={network.ssid === list.joining}
                onPress={() => list.choose(network)}
              />
            ))}
            <NetworkListRow title={t('legacyOther')} color="primary" onPress={list.openOther} />
            <NetworkListRow
              title={t('legacyMacAddressButton')}
              actionElement={<DeprecatedIcon name="infoSquare" size={24} />}
              onPress={() =>
                showInfo(
                  t('legacyMacAddressDescription', { deviceName: DeviceCategoryInfo[deviceCategory]?.name }),
                  list.macAddress?.toUpperCase(),
                )
              }
            />
          </>
        ) : (
          !list.isBlocked && (
            <NetworkListRow title={t('subTitle')} actionElement={<Spinner size="small" color={primary} />} />
          )
        )}
      </ScrollView>
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  text: { marginBottom: spacing.sm },
}));
