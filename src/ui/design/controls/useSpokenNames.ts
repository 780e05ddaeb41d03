import { makeSpokenNames } from '@/i18n/makeSpokenNames';

const en = {
  less: 'Less',
  more: 'More',
  changePicture: 'Change picture',
  details: 'Details',
  back: 'Back',
  next: 'Next',
  previous: 'Previous',
  close: 'Close',
  play: 'Play',
  pause: 'Pause',
  mute: 'Mute',
  unmute: 'Unmute',
  position: 'Position',
  step: 'Step',
  information: 'More information',
  erase: 'Erase',
};

const fr: typeof en = {
  less: 'Moins',
  more: 'Plus',
  changePicture: 'Changer la photo',
  details: 'Détails',
  back: 'Retour',
  next: 'Suivant',
  previous: 'Précédent',
  close: 'Fermer',
  play: 'Lire',
  pause: 'Mettre en pause',
  mute: 'Couper le son',
  unmute: 'Rétablir le son',
  position: 'Position',
  step: 'Étape',
  information: 'Plus d’information',
  erase: 'Effacer',
};

export const useSpokenNames = makeSpokenNames(en, fr);
