import { useState } from 'react';
import { isDeepEqual } from '@/base/isDeepEqual';
import { useTranslation } from '@/i18n/useTranslation';
import { impactLight } from '@/platform/haptics';
import type { NavBarButtonProps } from '@/ui/design/navBar/NavBarButton';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

interface Options {
  deviceId: string;
  defaultName: string;
  /** The address of a picture. */
  defaultIcon?: string;
  settings: object;
  onSaveSuccess?: () => void;
}

/** The button that saves the settings on the screen as a favourite, and removes it as long as they are the same. */
export function useCookingSettingsSave({
  deviceId,
  defaultName,
  defaultIcon,
  settings,
  onSaveSuccess,
}: Options): { button: NavBarButtonProps; isSaved: boolean } {
  const { t } = useTranslation();
  const [saved, setSaved] = useState<{ favoriteId: string; settings: object }>();
  // Alert rules get new ids whenever they are made.
  const isSaved = !!saved && isDeepEqual(saved.settings, settings, 'notification_id');

  const save = () =>
    modalPortal.show('SaveCookingSettingsDrawer', {
      deviceId,
      defaultName,
      defaultIcon,
      favoriteData: settings,
      onSaveSuccess(favoriteId) {
        setSaved({ favoriteId, settings });
        onSaveSuccess?.();
        impactLight();
      },
    });
  const remove = ({ favoriteId }: { favoriteId: string }) =>
    modalPortal.show('RemoveFavoriteDrawer', { favoriteId, onRemoveSuccess: () => setSaved(undefined) });

  const backgroundColor = 'surfacePrimaryCard';
  const button: NavBarButtonProps = isSaved
    ? {
        icon: 'favoriteOn',
        accessibilityLabel: t('portal:removeFavoriteDrawer.removeButton'),
        backgroundColor,
        color: 'surfaceAccent',
        onPress: () => remove(saved),
      }
    : {
        icon: 'favoriteOff',
        accessibilityLabel: t('components:setupCookFooter.saveToFavorites'),
        backgroundColor,
        color: 'surfaceSecondary',
        onPress: save,
      };
  return { button, isSaved };
}
