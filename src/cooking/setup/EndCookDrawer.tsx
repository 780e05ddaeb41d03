import { useTranslation } from '@/i18n/useTranslation';
import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useEndCook } from './useEndCook';

/** Asks before the cook of an appliance or a probe makes way for another one. */
export function EndCookDrawer(props: DialogProps['EndCookDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'endCookModal' });
  const { title, name, text, warning, end } = useEndCook(props);
  return (
    <InfoDrawer
      title={title}
      subtitle={name}
      bodyText={text}
      subBodyText={warning}
      buttons={
        end
          ? [
              {
                children: t('button2'),
                variant: 'destructivePrimary',
                textTransform: 'none',
                closeOnPress: true,
                onPress: end,
              },
              { children: t('button1'), variant: 'transparent', closeOnPress: true },
            ]
          : [{ children: t('gotIt'), variant: 'transparent', closeOnPress: true }]
      }
    />
  );
}
