import { createAction } from '@reduxjs/toolkit';

/** The hints that are shown once in the life of an installation. */
export const TooltipIdEnum = {
  AddingNewAppliance: 'addingNewAppliance',
  Favorites: 'favorites',
  GuidedCookingToolBar: 'guidedCookingToolBar',
  SmartBar: 'smartBar',
  InternalTemperatureFunction: 'internalTemperatureFunction',
  TargetTemperatureFunction: 'targetTemperatureFunction',
  IndirectHeat: 'indirectHeat',
  CookAgain: 'cookAgain',
  LiveGraph: 'liveGraph',
  AmbientSettings: 'ambientSettings',
  ProbeOnlyPresets: 'probeOnlyPresets',
} as const;
export type TooltipId = (typeof TooltipIdEnum)[keyof typeof TooltipIdEnum];

/** What is counted to find the moment of some hints. */
export const TooltipCounterEnum = {
  TargetTemperatureAdjusted: 'targetTemperatureAdjusted',
  CookControlThermometerCooks: 'cookControlThermometerCooks',
  CookControlEnabledProbeViewed: 'cookControlEnabledProbeViewed',
  CookControlDisabledProbeViewed: 'cookControlDisabledProbeViewed',
} as const;
export type TooltipCounter = (typeof TooltipCounterEnum)[keyof typeof TooltipCounterEnum];

export const tooltipActionCreators = {
  /** Shows the hint, unless it was shown before or another one is showing. */
  setId: createAction<TooltipId>('TOOLTIP_SET_ID'),
  clearId: createAction('TOOLTIP_CLEAR_ID'),
  incrementCounter: createAction<TooltipCounter>('TOOLTIP_INCREMENT_COUNTER'),
  /** Asks the worker whether the hint is due. */
  triggerTooltip: createAction<TooltipId>('TOOLTIP_TRIGGER_TOOLTIP'),
  /** Retires a hint without showing it. */
  addShownTooltipId: createAction<TooltipId>('TOOLTIP_ADD_SHOWN_TOOLTIP_ID'),
};
