// Written by scripts/pictures/make.ts.
import _probeError from './heroes/probeError.svg';
import _sentSuccess from './heroes/sentSuccess.svg';
import _userNegative from './heroes/userNegative.svg';
import _userPosition from './heroes/userPosition.svg';

export const heroes = {
  'probeError': _probeError,
  'sentSuccess': _sentSuccess,
  'userNegative': _userNegative,
  'userPosition': _userPosition,
} as const;
