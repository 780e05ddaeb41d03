import { createAction } from '@reduxjs/toolkit';

/** Hints that are shown only once per installation. */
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

/** Events that are counted, because some hints appear only after a certain number of them. */
export const TooltipCounterEnum = {
  TargetTemperatureAdjusted: 'targetTemperatureAdjusted',
  CookControlThermometerCooks: 'cookControlThermometerCooks',
  CookControlEnabledProbeViewed: 'cookControlEnabledProbeViewed',
  CookControlDisabledProbeViewed: 'cookControlDisabledProbeViewed',
} as const;
export type TooltipCounter = (typeof TooltipCounterEnum)[keyof typeof TooltipCounterEnum];

export const tooltipActionCreators = {
  /** Shows the hint, unless it was shown before or another hint is visible. */
  setId: createAction<TooltipId>('TOOLTIP_SET_ID'),
  clearId: createAction('TOOLTIP_CLEAR_ID'),
  incrementCounter: createAction<TooltipCounter>('TOOLTIP_INCREMENT_COUNTER'),
  /** Asks a worker to show the hint if it is due. */
  triggerTooltip: createAction<TooltipId>('TOOLTIP_TRIGGER_TOOLTIP'),
  /** Marks a hint as shown, so that it doesn't appear. */
  addShownTooltipId: createAction<TooltipId>('TOOLTIP_ADD_SHOWN_TOOLTIP_ID'),
};
