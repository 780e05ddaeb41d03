/*
 * Provides the spoken labels for cropping a photo in English and French, as a hook built from two
 * tables with equal keys.
 */
import { makeSpokenNames } from '@/i18n/makeSpokenNames';

const en = {
  title: 'Crop photo',
  zoom: 'Zoom',
  rotateLeft: 'Rotate left',
  startOver: 'Start over',
  rotateRight: 'Rotate right',
};

const fr: typeof en = {
  title: 'Recadrer la photo',
  zoom: 'Zoom',
  rotateLeft: 'Pivoter vers la gauche',
  startOver: 'Recommencer',
  rotateRight: 'Pivoter vers la droite',
};

export const useCropNames = makeSpokenNames(en, fr);
