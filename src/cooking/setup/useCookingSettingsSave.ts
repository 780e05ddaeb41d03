import { useState } from 'react';
import { isDeepEqual } from '@/base/isDeepEqual';
import { useTranslation } from '@/i18n/useTranslation';
import { impactLight } from '@/platform/haptics';
import type { NavBarButtonProps } from '@/ui/design/navBar/NavBarButton';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

interface Options {
  deviceId: string;
  defaultName: string;
  /** URL of a picture. */
  defaultIcon?: string;
  settings: object;
  onSaveSuccess?: () => void;
}

/**
 * Returns a button that saves the screen's settings as a favourite. After that, the button removes the favourite, until
 * a setting changes.
 */
export function useCookingSettingsSave({
  deviceId,
  defaultName,
  defaultIcon,
  settings,
  onSaveSuccess,
}: Options): { button: NavBarButtonProps; isSaved: boolean } {
  const { t } = useTranslation();
  const [saved, setSaved] = useState<{ favoriteId: string; settings: object }>();
  // Ignore the ids of alert rules, because they are new each time the rules are created.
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
