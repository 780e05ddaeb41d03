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
  /** The cook makes way. */
  onEnd: () => void;
}

/** Asks before the cook of an appliance or a probe that was chosen makes way. */
export function ProcessModal(props: Props) {
  const [isShown, setShown] = useState(false);
  if (props.open && !isShown) setShown(true);
  return isShown ? <Question {...props} onHidden={() => setShown(false)} /> : null;
}

function Question(props: Props & { onHidden: () => void }) {
  const { deviceId = '', probeAddress, open, onClosed, onEnd, onHidden } = props;
  const { t } = useTranslation('portal');
  const { title, name, text, warning, end } = useEndCook({ deviceId, probeAddress });
  const isReachable = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const isCooker =
    getShortCode(useAppSelector((state) => deviceCategoryIdSelector(state, { deviceId }))) === 'SC';

  function press() {
    // Out of reach it cooks on, and the cook can be ended once it is back.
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
      description={end || !isCooker ? text : t('processModal.cookerNotAvailable')}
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
