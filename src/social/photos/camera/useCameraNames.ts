/*
 * Provides the camera's spoken labels in English and French, as a hook that `makeSpokenNames`
 * builds from both tables.
 */
import { makeSpokenNames } from '@/i18n/makeSpokenNames';

const en = {
  title: 'Camera',
  photo: 'Your photo',
  flashOff: 'Flash off',
  flashOn: 'Flash on',
  flashAuto: 'Automatic flash',
  library: 'Photo library',
  shutter: 'Take a photo',
  toFront: 'Front camera',
  toBack: 'Back camera',
};

/**
 * `typeof en` makes a missing French key a type error.
 */
const fr: typeof en = {
  title: 'Appareil photo',
  photo: 'Votre photo',
  flashOff: 'Flash désactivé',
  flashOn: 'Flash activé',
  flashAuto: 'Flash automatique',
  library: 'Photothèque',
  shutter: 'Prendre une photo',
  toFront: 'Caméra avant',
  toBack: 'Caméra arrière',
};

export const useCameraNames = makeSpokenNames(en, fr);
