import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getNamedVariantValues } from '@/i18n/getNamedVariantValues';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { cookingMethodSelector, distinctNameSelector } from '@/state/device/selectors';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import type { ModalButtonRecord } from '@/ui/design/legacy/ModalButton';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { type SentCook, SetDeviceModalVariantEnum, useSentCook } from './useSentCook';

/**
 * Follows a cook that was sent to a cooker: asks the user to press Start on the cooker, reports a failure, and adds the
 * cook to the history once it runs. Render this component for as long as the cook is being sent.
 */
export function SetDeviceModal(props: SentCook) {
  const { t } = useTranslation('portal', { keyPrefix: 'setDeviceModal' });
  const { variant, canRetry, giveUp, handleOnClose, handleRetry } = useSentCook(props);
  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId: props.deviceId }));
  // Keep the text while the dialog closes.
  const [shown, setShown] = useState(variant);
  if (variant && variant !== shown) setShown(variant);

  const close: ModalButtonRecord = { text: t('cancel'), onPress: giveUp };
  const retry: ModalButtonRecord = { text: t('tryAgain'), color: 'primary', onPress: handleRetry };
  const getModalData = () =>
    shown === SetDeviceModalVariantEnum.NoResponse
      ? ({ title: t('errorTitle'), size: 'small', buttons: canRetry ? [close, retry] : [close] } as const)
      : ({ title: t('title'), size: 'large' } as const);

  return (
    <DeprecatedModal
      {...getModalData()}
      subTitle={name}
      isOpen={!!variant}
      isAutoOpened={true}
      onBackdropPress={handleOnClose}
    >
      {shown === SetDeviceModalVariantEnum.NoResponse ? (
        <Typography variant="body2" color="text" textAlign="center">
          {t('errorDescription')}
        </Typography>
      ) : (
        <Request deviceId={props.deviceId ?? ''} onDecline={handleOnClose} />
      )}
    </DeprecatedModal>
  );
}

function Request({ deviceId, onDecline }: { deviceId: string; onDecline: () => void }) {
  const { t } = useTranslation('portal', { keyPrefix: 'setDeviceModal' });
  const styles = useStyles();
  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId }));
  const cookingMethod = useAppSelector((state) => cookingMethodSelector(state, { deviceId })) ?? 0;
  return (
    <View style={styles.request}>
      <ScrollView alwaysBounceVertical={false} style={styles.scroll} contentContainerStyle={styles.texts}>
        <DeprecatedIllustration name="startStop" size="small" fixedSize={true} />
        <Typography variant="body2" color="text" textAlign="center">
          {t('description', { cookingMethod, ...getNamedVariantValues(name) })}
        </Typography>
        {cookingMethod === COOKING_METHOD.PRESSURE && (
          <Typography variant="caption" color="error" textAlign="center">
            {t('caution')}
          </Typography>
        )}
      </ScrollView>
      <DeprecatedButton variant="text" color="neutral" actionKey="cancel" onPress={onDecline}>
        {t('notNow')}
      </DeprecatedButton>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  request: { flex: 1, justifyContent: 'space-between' },
  // Leaves room for the button when texts are large.
  scroll: { flexGrow: 0, flexShrink: 1 },
  texts: { alignItems: 'center', gap: spacing.sm },
}));
