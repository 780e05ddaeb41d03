import { useState } from 'react';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { useEndCook } from '@/cooking/setup/useEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceCategoryIdSelector } from '@/state/device/selectors';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';

interface Props {
  deviceId?: string;
  probeAddress?: string;
  open: boolean;
  onClosed: () => void;
  /** Called when the user agrees to end the cook. */
  onEnd: () => void;
}

/** Asks the user to end the current cook of the chosen appliance or probe. */
export function ProcessModal(props: Props) {
  const [isShown, setShown] = useState(false);
  if (props.open && !isShown) setShown(true);
  return isShown ? <EndCookModal {...props} onHidden={() => setShown(false)} /> : null;
}

function EndCookModal(props: Props & { onHidden: () => void }) {
  const { deviceId = '', probeAddress, open, onClosed, onEnd, onHidden } = props;
  const { t } = useTranslation('portal');
  const { title, name, text, warning, end } = useEndCook({ deviceId, probeAddress });
  const isReachable = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const shortCode = getShortCode(useAppSelector((state) => deviceCategoryIdSelector(state, { deviceId })));
  const notAvailable = {
    SC: t('processModal.cookerNotAvailable'),
    ST: t('processModal.probeNotAvailable'),
    SO: text,
  };

  function press() {
    // End the cook only if the appliance is connected. Otherwise the cook continues, and the user can end it when the
    // appliance is back online.
    if (isReachable) end?.();
    onEnd();
    onClosed();
  }
  return (
    <DeprecatedModal
      isOpen={open}
      onBackdropPress={onClosed}
      onModalHide={onHidden}
      size={warning ? 'medium' : 'small'}
      title={title}
      subTitle={name}
      description={end || !shortCode ? text : notAvailable[shortCode]}
      warning={warning}
      warningColor="textDestructiveSecondary"
      buttons={
        end
          ? [
              { text: t('endCookModal.button1'), onPress: onClosed },
              { text: t('endCookModal.button2'), color: 'danger', onPress: press },
            ]
          : [{ text: t('processModal.gotIt'), color: 'neutral', onPress: onClosed }]
      }
    />
  );
}
