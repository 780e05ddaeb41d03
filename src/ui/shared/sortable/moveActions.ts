import { createContext, useContext, useMemo } from 'react';
import { Platform, type ViewProps } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';

/** Moves the row around it by one place: -1 is up. */
export const MoveRow = createContext<((step: -1 | 1) => void) | undefined>(undefined);

/** For the main control of a row in a `SortableList`: a screen reader offers there to move the row. */
export function useMoveActions(): ViewProps {
  const move = useContext(MoveRow);
  const { t } = useTranslation('components', { keyPrefix: 'sortableList' });
  return useMemo(() => {
    if (!move) return {};
    // In browsers the keys do it, wherever the focus is in the row.
    if (Platform.OS === 'web') return { 'aria-keyshortcuts': 'Alt+ArrowUp Alt+ArrowDown' } as ViewProps;
    return {
      accessibilityActions: [
        { name: 'moveUp', label: t('moveUp') },
        { name: 'moveDown', label: t('moveDown') },
      ],
      onAccessibilityAction: ({ nativeEvent: { actionName } }) => {
        if (actionName === 'moveUp') move(-1);
        if (actionName === 'moveDown') move(1);
      },
    };
  }, [move, t]);
}
