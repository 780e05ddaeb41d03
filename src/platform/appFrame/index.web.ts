import { getAppWidth } from '../elements/appWidth';
import type { AppFrame } from './types';

export const appFrame: AppFrame = {
  getLeft() {
    const { clientWidth } = document.documentElement;
    return (clientWidth - getAppWidth(clientWidth)) / 2;
  },
};
