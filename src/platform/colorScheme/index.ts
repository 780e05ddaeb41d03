import { Appearance } from 'react-native';
import type { AppColorScheme } from './types';

export const setColorScheme: AppColorScheme['setColorScheme'] = (scheme) => Appearance.setColorScheme(scheme);
