import AsyncStorage from '@react-native-async-storage/async-storage';
import type { LegacyStore } from './types';

export const legacyStore: LegacyStore = AsyncStorage;
