/*
 * Picks the banner for a firmware update or a connection problem, with its icon and translated
 * texts. The checks run from top to bottom and the first match wins, so their order is the
 * priority: update first, then a running connection attempt, missing internet, an outdated app and
 * finally a lost connection. Cooker and hub both call it with their own category, whose short code
 * goes into the texts.
 */
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { hasOtaFailed, OtaStatus } from '@/base/catalogue/statusCodes';
import type { StatusProps } from '@/devices/statusColors';
import { getNamedVariantValues } from '@/i18n/getNamedVariantValues';
import { i18n } from '@/i18n/i18n';
import { ClientStatus } from '@/state/wifi/types';
import type { StatusBannerContent, StatusInput } from './statusBannerContent';

/**
 * Returns the first problem that keeps the app from reaching an appliance. Undefined if there is none. A firmware
 * update takes precedence over the disconnection that it causes.
 */
export function getConnectionStatus(
  {
    clientStatus,
    isInternetReachable,
    otaStatus,
    appUpdateNeeded,
    name,
  }: StatusProps & Pick<StatusInput, 'name'>,
  categoryId: string,
): StatusBannerContent | undefined {
  const t = i18n.bind('components', 'applianceStatus');
  const shortCode = getShortCode(categoryId);
  const context = shortCode;
  if (otaStatus === OtaStatus.LOADING) {
    return {
      icon: 'refresh',
      title: t('updateFirmware'),
      subtitle: t('updateFirmwareDescription', { context }),
      loading: true,
    };
  }
  if (otaStatus === OtaStatus.SUCCESS) {
    return {
      icon: 'check',
      title: t('firmwareUpdated'),
      subtitle: t('firmwareUpdatedDescription', { shortCode, ...getNamedVariantValues(name) }),
    };
  }
  // The failure code itself becomes the translation context, so the subtitle can differ by code,
  // for example for -4.
  if (hasOtaFailed(otaStatus)) {
    return {
      icon: 'refresh',
      title: t('firmwareUpdateFailed'),
      subtitle: t('otaError', { context: otaStatus }),
    };
  }
  // A running attempt returns here, so neither missing internet nor an outdated app is reported
  // until it ends.
  if (clientStatus === ClientStatus.CONNECTING) return getConnectingStatus(categoryId);
  if (!isInternetReachable) {
    return { title: t('noInternet'), subtitle: t('noInternetDescription', { context }) };
  }
  if (appUpdateNeeded) {
    return {
      icon: 'wifi3',
      title: t('appUpdateRequired'),
      subtitle: t('appUpdateRequiredDescription', { shortCode, ...getNamedVariantValues(name) }),
    };
  }
  // Checked last, so that missing internet or an outdated app is named as the cause instead of a
  // plain disconnection.
  if (clientStatus === ClientStatus.DISCONNECTED) {
    return {
      icon: 'refresh',
      title: t('disconnected', { context }),
      subtitle: t('disconnectedDescription', { context }),
    };
  }
}

/** Status of an appliance that hasn't reported yet. */
export const getConnectingStatus = (categoryId: string): StatusBannerContent => {
  const t = i18n.bind('components', 'applianceStatus');
  return {
    icon: 'refresh',
    title: t('connecting'),
    subtitle: t('connectingDescription', { context: getShortCode(categoryId) }),
    loading: true,
  };
};
