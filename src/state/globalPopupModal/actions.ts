import { createAction } from '@reduxjs/toolkit';

/** Pop-ups that open automatically over any screen. */
export const GlobalPopupModalEnum = { RegisterProbe: 'registerProbe' } as const;
export type GlobalPopupModal = (typeof GlobalPopupModalEnum)[keyof typeof GlobalPopupModalEnum];

export const GlobalPopupCounterEnum = { IgnoreRegisterProbeModal: 'ignoreRegisterProbeModal' } as const;
export type GlobalPopupCounter = (typeof GlobalPopupCounterEnum)[keyof typeof GlobalPopupCounterEnum];

export const globalPopupModalActionCreators = {
  incrementCounter: createAction<GlobalPopupCounter>('GLOBAL_POPUP_INCREMENT_COUNTER'),
  resetCounter: createAction<GlobalPopupCounter>('GLOBAL_POPUP_RESET_COUNTER'),
  setGlobalModal: createAction<GlobalPopupModal | null | undefined>('GLOBAL_POPUP_SET_MODAL'),
  setBatteryOptimizationOpened: createAction('GLOBAL_POPUP_SET_BATTER_OPTIMIZATION_OPENED'),
};
