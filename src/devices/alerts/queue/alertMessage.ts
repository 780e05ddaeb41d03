/*
 * Turns a request for an alert and its row in the alert table into the message to display. Texts
 * are looked up by alert code and part, then filled with one shared set of parameters; the request
 * and the row supply button labels and the image where translations don't.
 */
import { imageAssets } from '@/assets/imageAssets';
import { getDeviceName } from '@/base/catalogue/appliances';
import { getNamedVariantValues } from '@/i18n/getNamedVariantValues';
import { i18n } from '@/i18n/i18n';
import type { GlobalErrorMessage, GlobalErrorRequest } from '@/state/globalError/types';
import { type AlertRow, getButtonActions } from './alertTable';

/**
 * Returns the id of an alert. The id contains the probe and the recipe, because several probes or recipes may have the
 * same problem.
 */
export const getMessageId = ({ code, deviceId = '', probeAddress, recipeId }: GlobalErrorRequest): string =>
  [code, deviceId, ...[probeAddress, recipeId].filter(Boolean)].join('_');

/**
 * Prefers the picture from the appliance's own group and falls back to the general one with the
 * same icon name.
 */
function findImage({ device_used = '', icon = '' }: AlertRow): GlobalErrorMessage['image'] {
  const pictures: Readonly<Record<string, unknown>> = imageAssets.error;
  const applianceImages = pictures[device_used] as Readonly<Record<string, unknown>> | undefined;
  return (applianceImages?.[icon] ?? pictures[icon]) as GlobalErrorMessage['image'];
}

/** Returns an alert in the user's language. */
export function createMessage(
  request: GlobalErrorRequest,
  row: AlertRow,
  names: { deviceName: string; distinctName: string | undefined; probeName: string | undefined },
): GlobalErrorMessage {
  const { code, deviceId = '', probeAddress } = request;
  // Later entries win: the request's parameters replace the name variants, but can't replace the
  // device or probe name.
  const params = {
    ...getNamedVariantValues(names.distinctName),
    ...request.params,
    recipeId: request.recipeId || request.params?.recipeId,
    deviceName: names.deviceName || getDeviceName(row.device_used),
    probeName: names.probeName || i18n.t('common:deviceShortName.ST'),
  };
  // Gives undefined for a part without a translation, so that optional texts stay unset and button
  // labels can fall back.
  const read = (part: string, values = params): string | undefined => {
    const key = `common:legacyGlobalError.${code}.${part}`;
    return i18n.exists(key) ? i18n.t(key, values) : undefined;
  };
  // Rendering a text with and without the device name shows whether it mentions the device.
  const nameless = { ...params, deviceName: '' };
  // The first list present sets how many buttons are tried, even if it is empty. Translations take
  // precedence over these labels: index 0 reads `button`, index 1 reads `button2`. Entries from
  // `getButtonActions` carry no label, so they depend on a translation.
  const labels: readonly (string | undefined)[] =
    request.buttons?.map(({ button_text }) => button_text) ??
    getButtonActions(code)?.map(() => undefined) ??
    row.button_defaults ??
    [];
  return {
    code,
    deviceId,
    probeAddress,
    title: read('title'),
    content: read('message'),
    subContent: read('message_secondary'),
    warningContent: read('message_warning'),
    isNamed: ['title', 'message', 'message_secondary'].some((part) => read(part) !== read(part, nameless)),
    buttons: labels
      .map((label, index) => read(index === 0 ? 'button' : `button${index + 1}`) ?? label ?? '')
      // Leave out buttons without a label. The alert of an overheated cooker has no buttons at all.
      .filter(Boolean)
      .map((text) => ({ text, color: 'neutral' })),
    image: findImage(row),
    params,
  };
}
