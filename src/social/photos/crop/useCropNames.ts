import { useTranslation } from '@/i18n/useTranslation';

const en = {
  zoom: 'Zoom',
  rotateLeft: 'Rotate left',
  startOver: 'Start over',
  rotateRight: 'Rotate right',
};

const fr: typeof en = {
  zoom: 'Zoom',
  rotateLeft: 'Pivoter vers la gauche',
  startOver: 'Recommencer',
  rotateRight: 'Pivoter vers la droite',
};

/** What screen readers say for controls that show only a picture. */
export const useCropNames = (): typeof en => (useTranslation().i18n.language === 'fr-CA' ? fr : en);
