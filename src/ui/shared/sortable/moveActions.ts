import { createContext, useContext, useMemo } from 'react';
import { Platform, type ViewProps } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';

/** Function that moves the surrounding row by one place. -1 moves it up. */
export const MoveRowContext = createContext<((step: -1 | 1) => void) | undefined>(undefined);

/** Returns properties for the main control of a row in a `SortableList`. They let screen readers move the row. */
export function useMoveActions(): ViewProps {
  const move = useContext(MoveRowContext);
  const { t } = useTranslation('components', { keyPrefix: 'sortableList' });
  return useMemo(() => {
    if (!move) return {};
    // In browsers, only name the keys. The row itself handles them, wherever the focus is inside the row.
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
