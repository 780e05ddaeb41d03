import { useTranslation } from '@/i18n/useTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useEndCook } from './useEndCook';

/** The question of the `EndCookDrawer` in the middle of the screen. */
export function EndCookModal(props: DialogProps['EndCookModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'endCookModal' });
  const hide = useDialogHide();
  const { title, name, text, warning, end } = useEndCook(props);
  const press = () => {
    hide();
    end?.();
  };
  return (
    <ModalComponent
      size={warning ? 'medium' : 'small'}
      title={title}
      subTitle={name}
      description={text}
      warning={warning}
      warningColor="textDestructiveSecondary"
      buttons={
        end
          ? [
              { text: t('button1'), onPress: hide },
              { text: t('button2'), color: 'danger', onPress: press },
            ]
          : [{ text: t('gotIt'), onPress: hide }]
      }
    />
  );
}
